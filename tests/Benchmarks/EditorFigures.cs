using System.Diagnostics;
using Autofac;
using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School;
using Zorvishek.School.Editor;

namespace Zorvishek.Benchmarks;

/// <summary>Whether long tables follow the hand.</summary>
internal static class EditorFigures
{
    private const int Frames = 600;
    private const double Longest = 1000 / 30.0; // the editor makes 30 frames a second

    public static void Print()
    {
        var run = TestWindow.Open(services => services.RegisterScene<TableInstaller>("Table"), "Table");
        ProgramLog.Output = (_, _) => { };
        TestWindow.Window.Resize(new(1600, 900));
        var page = run.Scenes.All[0].Get<TryOutTable>();
        page.Open();
        TestWindow.Step(60);

        var view = page.Content.GetChildren(recursive: true).OfType<TableView>().Single();
        var rows = view.GetChildren(recursive: true).OfType<RowList>().Single();
        var times = new List<double>();
        for (var i = 0; i < Frames; i++)
        {
            times.Add(
                Time(() =>
                {
                    rows.Down = (float)i / Frames; // more than a screen of new rows in each frame
                    TestWindow.Step(1);
                })
            );
        }
        Console.WriteLine(
            $"{rows.Count} rows scrolled to the end in {Frames} frames: {times.Average():0.0} ms each, at most {times.Max():0.0}, {times.Count(time => time > Longest)} missed"
        );

        string[] filters = ["ёж", "", "ПТИЦЫ 8", "1", "нет такого", ""];
        var filtering = filters.Select(filter =>
            Time(() =>
            {
                view.MyTable!.SetFilter(1, filter);
                view.SetTable(view.MyTable);
                TestWindow.Step(1);
            })
        );
        Console.WriteLine($"a filter over them is answered in {filtering.Max():0.0} ms, drawing included");
    }

    private static double Time(Action action)
    {
        var time = Stopwatch.StartNew();
        action();
        return time.Elapsed.TotalMilliseconds;
    }

    private sealed class TableInstaller : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            Layout.AddWidgets(typeof(TableView));
            builder.RegisterType<TryOutTable>().SingleInstance();
        }
    }
}
