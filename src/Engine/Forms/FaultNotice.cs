using Autofac.Core;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>What stands in the window where a screen should: an empty one would not tell anybody what is missing.</summary>
internal static class FaultNotice
{
    public static Layer Show(Layers layers, string text, Exception fault)
    {
        var notice = layers.Add("Fault", layers.SceneOrder);
        notice.Widgets.Add(
            new TextLabel("calm-error")
            {
                Text = $"{text}\n{Cause(fault).Message}",
                Wrap = true,
                Width = 1400,
                HorizontalAlignment = HorizontalAlignment.Center,
                VerticalAlignment = VerticalAlignment.Center,
            }
        );
        return notice;
    }

    /// <summary>The container only tells on its way to whom it happened; further in, the file would not be named.</summary>
    private static Exception Cause(Exception fault)
    {
        while (fault is DependencyResolutionException or AggregateException && fault.InnerException is { } inner)
            fault = inner;
        return fault;
    }
}
