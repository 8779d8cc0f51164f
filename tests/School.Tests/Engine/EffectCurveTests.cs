using Xunit;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Tests.Engine;

public sealed class EffectCurveTests
{
    private const float Jump = float.PositiveInfinity;

    [Theory]
    [InlineData(0.25f, 10, 10, 2.5f)] // the tangents of a straight line
    [InlineData(0.25f, 0, 0, 1.5625f)] // comes and goes flat
    [InlineData(0.99f, Jump, Jump, 0)] // waits for the next key
    [InlineData(-1, 10, 10, 0)]
    [InlineData(1.25f, 10, 10, 2.5f)] // then it begins anew
    [InlineData(float.NaN, 10, 10, 0)]
    public void ACurveGoesThroughItsKeys(float time, float outTangent, float inTangent, float expected)
    {
        var curve = new EffectCurve
        {
            PostWrapMode = CurveWrapMode.Loop,
            Keys =
            [
                new() { OutTangent = outTangent },
                new()
                {
                    Time = 1,
                    Value = 10,
                    InTangent = inTangent,
                },
            ],
        };

        Assert.Equal(expected, curve.Evaluate(time), 0.001f);
    }

    [Fact]
    public void AHeavyTangentHoldsTheCurveLonger()
    {
        var curve = new EffectCurve
        {
            Keys = [new() { WeightedMode = CurveWeightedMode.Out, OutWeight = 1 }, new() { Time = 1, Value = 1 }],
        };

        Assert.InRange(curve.Evaluate(0.5f), 0.1f, 0.4f); // a plain one is half way
    }
}
