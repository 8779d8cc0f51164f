using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.World;

/// <summary>Gives all that a view sees another mood, an evening for instance.</summary>
public sealed class GameLUT(WorldView view)
{
    internal const string Shader = """
        vec3 square(vec2 colour, float blue) {
            float side = _Sides.y;
            return texture2D(_LookUpTex, vec2(blue * side + 0.5 + colour.x * (side - 1.0), 0.5 + colour.y * (side - 1.0)) / _Sides.xy).rgb;
        }
        vec4 graded(vec4 seen) {
            vec3 colour = clamp(seen.rgb / max(seen.a, 0.001), 0.0, 1.0); // colours are multiplied by alpha
            float blue = colour.b * (_Sides.y - 1.0);
            return vec4(mix(square(colour.rg, floor(blue)), square(colour.rg, ceil(blue)), fract(blue)) * seen.a, seen.a);
        }
        """;

    /// <summary>
    /// A strip of squares, as many as each has pixels a side: red runs across a square, green upwards, blue from one to
    /// the next. Nothing leaves the colours as they are.
    /// </summary>
    public Pixels? LutTexture
    {
        get;
        set
        {
            field = value;
            view.LookUp?.Dispose();
            view.LookUp = null;
            if (value is not null)
            {
                view.LookUp = new Texture2D(Myra.MyraEnvironment.GraphicsDevice, value.Width, value.Height);
                view.LookUp.SetData(value.Data);
            }
            view.Redraw();
        }
    }
}
