/*
 * Measures a form of 300 widgets, once with all of it redrawn and once at rest, and then what
 * repeated scene changes leave in memory. Print runs both parts in test windows and writes the
 * figures to the console. For the scene changes, State is read before and after, and the
 * difference between the two readings is what counts.
 */
using System.Collections;
using System.Reflection;
using Autofac;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School;

namespace Zorvishek.Benchmarks;

/// <summary>How fast a full form is drawn, what a resting one costs, and that scenes leave nothing behind.</summary>
internal static class FormFigures
{
    public static void Print()
    {
        TestWindow.Open(services => services.RegisterScene<FormInstaller>("Form"), "Form");
        var (frames, _) = TestWindow.Measure(300, WidgetFrames.Redraw);
        Console.WriteLine($"form of {FormInstaller.Widgets} widgets: {frames:0} frames a second, all drawn");
        (frames, var bytes) = TestWindow.Measure(2000);
        // Frames a second are turned into time for one frame: 500 a second would give 2000 µs.
        Console.WriteLine($"the same at rest: {1_000_000 / frames:0} µs and {bytes} bytes a frame");

        ChangeScenes(100);
    }

    private static void ChangeScenes(int times)
    {
        var run = TestWindow.Open(services => services.RegisterScene<TryOutInstaller>("TryOut"), "TryOut");
        // Changes made before the first reading, so that what is loaded just once does not look
        // like a leak.
        Change(20);
        var (before, textures) = State();
        Change(times);
        var (after, texturesAfter) = State();
        Console.WriteLine(
            $"{times} scene changes: memory {before / 1e6:0.0} -> {after / 1e6:0.0} MB, textures {textures} -> {texturesAfter}"
        );

        void Change(int count)
        {
            for (var i = 0; i < count; i++)
            {
                run.Scenes.Load("TryOut");
                TestWindow.Step(3);
            }
        }

        static (long Bytes, int Textures) State()
        {
            // Textures that nothing refers to are found here, and their finalizers must have run
            // before the step below can free them.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            TestWindow.Step(2); // dropped textures are freed between frames
            var device = TestWindow.Window.GraphicsDevice;
            // MonoGame keeps this list in a private field, so it is reached by name through
            // reflection; under another field name this would throw.
            var list = typeof(GraphicsDevice).GetField("_resources", BindingFlags.NonPublic | BindingFlags.Instance)!;
            var resources = (IEnumerable)list.GetValue(device)!;
            // The list holds weak references. Those whose target is gone give null and are not
            // counted, nor are disposed textures.
            var textures = resources.Cast<WeakReference>().Count(r => r.Target is Texture { IsDisposed: false });
            return (GC.GetTotalMemory(forceFullCollection: true), textures);
        }
    }

    private sealed class FormInstaller : Autofac.Module
    {
        public const int Widgets = 300;

        protected override void Load(ContainerBuilder builder) => builder.RegisterType<Form>().SingleInstance();
    }

    private sealed class Form : IHasContent
    {
        public Form()
        {
            var page = new Grid { ColumnSpacing = 8, RowSpacing = 4 };
            for (var i = 0; i < FormInstaller.Widgets; i++)
            {
                // The three kinds take turns, which makes 100 of each.
                Widget widget = (i % 3) switch
                {
                    0 => new TextLabel("staff-second") { Text = $"Поле {i}" },
                    1 => new InputBox("staff-field") { Text = $"Значение {i}", Width = 150 },
                    _ => new PressButton("staff-white") { Text = $"{i}" },
                };
                // Fills rows of 15, so 300 widgets make 20 rows: widget 17 is a button in column 2
                // of row 1.
                Grid.SetColumn(widget, i % 15);
                Grid.SetRow(widget, i / 15);
                page.Widgets.Add(widget);
            }
            Content = page;
        }

        public Widget Content { get; }
    }
}
