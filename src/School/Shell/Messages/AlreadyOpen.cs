using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Window;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>What a second start does: the window that is open comes to the front. One that can't is told of here.</summary>
public static class AlreadyOpen
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan s_nextTry = TimeSpan.FromSeconds(0.1);

    /// <param name="link">With which the system has started the program, or empty.</param>
    /// <returns>Whether this start has nothing more to do.</returns>
    public static bool EndsHere(DataFolder folder, string link)
    {
        if (folder.TryClaim())
            return false;

        using var end = new CancellationTokenSource(s_patience);
        // on a worker: a window needs this very thread
        var handingOver = Task.Run(() => DeepLinks.HandOver(folder, link, end.Token));
        while (!handingOver.Wait(s_nextTry))
        {
            if (!folder.TryClaim())
                continue;
            end.Cancel(); // it was just closing
            return false;
        }
        if (!handingOver.Result)
            Show();
        return true;
    }

    private static void Show()
    {
        using var window = new ProgramWindow(new WindowOptions { Size = new(960, 600) });
        window.Run(
            _ => { },
            run =>
            {
                window.Layers.Add("Background", window.Layers.SceneOrder).Widgets.Add(Layout.Load("AlreadyOpen").Root);
                var view = new PopUpView(window.Layers, run.Get<WidgetMotions>());
                view.Answered += window.Exit;
                view.Closed += window.Exit;
                view.Fill(
                    new PopUpMessage(
                        "Школа уже открыта",
                        "Её окно сейчас не отвечает. Подождите немного и попробуйте ещё раз."
                    )
                    {
                        Veil = false,
                    }
                );
                view.Show(run.Get<SceneLife>().Ended);
            }
        );
    }
}
