using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.School;

namespace Zorvishek.Window.Tests;

public class StageTests
{
    [Theory]
    [InlineData(1280, 800, false)]
    [InlineData(1920, 1080, false)]
    [InlineData(1280, 800, true)] // as in the editor's preview
    public void ABoardPlaysAlikeAtEverySize(int width, int height, bool inAThird) =>
        ScreenTest.Run(
            new TryOutBoardInstaller(),
            screen =>
            {
                screen.Resize(new Point(width, height));
                if (inAThird)
                    screen.Get<Layer>().Area = new Rectangle(900, 300, 640, 360);
                screen.Step(seconds: 0.5);
                var star = screen.FindNode<Node>("star-full");
                var start = star.WorldPlace;

                screen.Drag("star-full", "ticket shadow");
                screen.Step(seconds: 1);
                AssertNear(start, star.WorldPlace); // not its shadow: back it goes

                screen.Drag("star-full", "star-full shadow");
                screen.Step(seconds: 1);
                AssertNear(screen.FindNode<Node>("star-full shadow").WorldPlace, star.WorldPlace);
            }
        );

    [Fact]
    public void PatchesOfAPageLookLikeAllOfItDrawnAnew()
    {
        var (moved, motion) = (false, new object());
        PictureNode ball = null!;
        Node star = null!;
        var gift = new MovingPicture
        {
            Source = "doors/gift",
            Left = 1500,
            Top = 200,
        };
        ScreenTest.Run(
            new StageScene(stage =>
            {
                ball = stage.Root.Add(
                    new PictureNode(new Sprite(Picture.White)) { Size = new(200), Tint = new Color(Color.Red, 100) }
                );
                ball.Add(new IconNode("star-full") { Place = new(150, 60), Rotation = 20 });
                ball.RepeatSlightly(
                    2,
                    t =>
                    {
                        moved = true;
                        ball.Nudge = new(40 * t, 60 * t);
                        (gift.Turn, gift.Swell) = (gift.Turn + 20, 1.1f);
                    },
                    motion
                );
                star = stage.Root.Add(new IconNode("star-full") { Place = new(-700, -400) });
                star.RepeatSlightly(2, t => star.Nudge = new(60 * t, 0), motion);
            }),
            screen =>
            {
                screen.Get<Layers>().Add("Gift", 1).Widgets.Add(gift);
                for (var frame = 0; frame < 60; frame++)
                    screen.Step(); // a new window draws everything for a while
                var (patched, whole) = (Path.GetTempFileName(), Path.GetTempFileName());
                for (moved = false; !moved; )
                    screen.Picture(patched);

                ball.EndMotion(motion);
                star.EndMotion(motion);
                WidgetFrames.Redraw();
                screen.Picture(whole);
                Assert.Equal(File.ReadAllBytes(whole), File.ReadAllBytes(patched));
                File.Delete(patched);
                File.Delete(whole);
            }
        );
    }

    [Theory]
    [InlineData(150)]
    [InlineData(255)] // nothing shines through
    public void WhatBobsRestsBehindAWindowAndIsSeenAsItIsWhenThatCloses(int alpha)
    {
        Node star = null!;
        ScreenTest.Run(
            new StageScene(stage =>
            {
                star = stage.Root.Add(new IconNode("star-full"));
                star.Bob();
            }),
            screen =>
            {
                var gift = new MovingPicture { Source = "doors/gift" }; // needs the window
                var layers = screen.Get<Layers>();
                layers.Add("Gift", 1).Widgets.Add(gift);
                _ = screen.Get<WidgetMotions>().Bob(gift, CancellationToken.None);
                Assert.NotEqual(Picture(), Later());

                var window = new Panel { Background = new SolidBrush(new Color(0, 0, 0, alpha)) };
                layers.Add("Window", 2).Widgets.Add(window);
                screen.Step();
                Assert.Equal(Picture(), Later());

                star.Place = new(300, 0);
                window.Visible = false;
                screen.Frame = 0; // nothing bobs on meanwhile
                var opened = Picture();
                WidgetFrames.Redraw();
                Assert.Equal(Picture(), opened);
                screen.Frame = 1 / 60.0;
                Assert.NotEqual(opened, Later());

                byte[] Later()
                {
                    screen.Step(seconds: 0.4);
                    WidgetFrames.Redraw();
                    return Picture();
                }

                byte[] Picture()
                {
                    var file = Path.GetTempFileName();
                    screen.Picture(file);
                    var picture = File.ReadAllBytes(file);
                    File.Delete(file);
                    return picture;
                }
            }
        );
    }

    [Fact]
    public void WhatLiesBelowADraggedThingIsLeftBeforeTheNextIsEntered()
    {
        var log = new List<string>();
        ScreenTest.Run(
            new StageScene(stage =>
            {
                foreach (var (name, x) in new[] { ("A", -300), ("B", 0) })
                {
                    // the box listens, its picture is touched
                    var box = stage.Root.Add(new Node { Place = new(x, 0) });
                    box.Add(new PictureNode { Name = name, Size = new(300) });
                    box.PointerEntered += _ => log.Add("into " + name);
                    box.PointerExited += _ => log.Add("out of " + name);
                }
                var item = stage.Root.Add(
                    new PictureNode
                    {
                        Name = "item",
                        Place = new(-300, 0),
                        Size = new(50),
                    }
                );
                item.DragBegan += _ => item.CatchesPointer = false;
                item.Dragged += e => item.WorldPlace = e.Place;
                item.DragEnded += _ => log.Add("dropped");
                item.Clicked += _ => log.Add("clicked");
            }),
            screen => screen.Drag("item", "B")
        );

        Assert.Equal(["into A", "out of A", "into B", "dropped"], log);
    }

    [Fact]
    public void ATouchReachesWhatIsSeenAndEntersBeforeItPresses()
    {
        var log = new List<string>();
        ScreenTest.Run(
            new StageScene(stage =>
            {
                var below = stage.Root.Add(new PictureNode { Name = "below", Size = new(400) });
                below.Clicked += _ => log.Add("below");

                // opaque only in its upper right quarter, and tinted away: that must not matter
                var pixels = new Pixels(2, 2);
                pixels[1, 1] = Color.Red;
                var corner = stage.Root.Add(
                    new PictureNode(new Sprite(new Picture(pixels)))
                    {
                        Name = "corner",
                        Size = new(400),
                        AlphaHit = 0.5f,
                        Tint = Color.Transparent,
                    }
                );
                corner.PointerEntered += _ => log.Add("enter");
                corner.PointerDown += _ => log.Add("down");
                corner.PointerUp += _ => log.Add("up");
                corner.Clicked += _ => log.Add("click");
            }),
            screen =>
            {
                var corner = screen.FindNode<Node>("corner");
                screen.Click(corner.Stage!.ToScreen(new(-100, 100)).ToPoint());
                screen.Click(corner.Stage.ToScreen(new(100, 100)).ToPoint());
            }
        );

        Assert.Equal(["below", "enter", "down", "up", "click"], log);
    }

    [Fact]
    public void AHiddenStageHearsNothing()
    {
        var log = new List<string>();
        ScreenTest.Run(
            new StageScene(stage =>
            {
                var button = stage.Root.Add(new PictureNode { Name = "button", Size = new(400) });
                button.PointerDown += _ => log.Add("down");
                button.Clicked += _ => log.Add("click");
            }),
            screen =>
            {
                // hidden right under the pointer, as the desk is when a game begins
                var button = screen.FindNode<Node>("button");
                var place = button.Stage!.ToScreen(button.WorldPlace).ToPoint();
                screen.Move(place);
                screen.Get<Layer>().Visible = false;
                screen.Click(place);
                screen.Click(place + new Point(5, 5));
                Assert.Empty(log);
            }
        );
    }

    [Fact]
    public void AShakyTapIsATapAndAStrokeIsNone()
    {
        var log = new List<string>();
        ScreenTest.Run(
            new StageScene(stage =>
            {
                var item = stage.Root.Add(new PictureNode { Name = "item", Size = new(300) });
                item.Clicked += _ => log.Add("click");
                item.DragBegan += e => log.Add($"from {e.Place.X:0}");
            }),
            screen =>
            {
                var centre = screen.PlaceOf("item");
                screen.Drag(centre, centre + new Point(5, 0));
                screen.Drag(centre, centre + new Point(40, 0));
            }
        );

        Assert.Equal(["click", "from 0"], log);
    }

    [Fact]
    public void ALongPaletteIsPulledAlongAndItsColoursCanBeTapped()
    {
        var tapped = new List<string>();
        ScreenTest.Run(
            new StageScene(stage =>
            {
                var palette = new ColumnNode();
                for (var i = 0; i < 6; i++)
                {
                    var colour = palette.Add(new PictureNode { Name = $"colour {i}", Size = new(100) });
                    colour.Clicked += _ => tapped.Add(colour.Name);
                }
                stage.Root.Add(new ScrollNode(palette) { Name = "palette", Size = new(100, 300) });
            }),
            screen =>
            {
                Assert.Equal(300, screen.FindNode<ScrollNode>("palette").Hidden);
                screen.Drag("colour 2", "colour 0");
                screen.Click("colour 4");
                screen.Drag("colour 4", "colour 3"); // there is more below
                screen.Drag("colour 4", "colour 3"); // and here it ends
                screen.Drag("colour 4", "colour 3");
                Assert.Equal(300, screen.FindNode<ScrollNode>("palette").Position);
            }
        );

        Assert.Equal(["colour 4"], tapped);
    }

    [Fact]
    public void AFailingTapEndsNeitherTheProgramNorTheNextTap()
    {
        var taps = 0;
        ScreenTest.Run(
            new StageScene(stage =>
                stage.Root.Add(new PictureNode { Name = "trap", Size = new(300) }).Clicked += _ =>
                {
                    if (++taps == 1)
                        throw new InvalidOperationException("the first tap fails");
                }
            ),
            screen =>
            {
                screen.Click("trap");
                screen.Click("trap");
                ScreenTest.ExpectFault("the first tap fails");
            }
        );

        Assert.Equal(2, taps);
    }

    [Fact]
    public void AMotionEndsWithItsNodeAndAnotherOneTakesOver() =>
        ScreenTest.Run(
            new StageScene(stage => stage.Root.Add(new Node { Name = "ticket" })),
            screen =>
            {
                var ticket = screen.FindNode<Node>("ticket");
                var first = ticket.FlyTo(new(500, 0), speed: 500);
                screen.Step(seconds: 0.5);
                Assert.InRange(ticket.Place.X, 230, 270);

                var second = ticket.MoveTo(Vector2.Zero, seconds: 1);
                screen.Step(seconds: 0.1);
                Assert.False(Finished(first));

                ticket.Destroy();
                screen.Step();
                Assert.False(Finished(second));
            }
        );

    [Theory]
    [InlineData(960, 1040)] // the stage is smaller than the canvas
    [InlineData(800, 1280)]
    [InlineData(1280, 800)]
    public void ATextKeepsItsLinesAtEverySize(int width, int height)
    {
        TextNode text = null!;
        ScreenTest.Run(
            new StageScene(stage =>
                text = stage.Root.Add(new TextNode("Творчество к окружающему миру") { LineGap = -8, WrapWidth = 288 })
            ),
            screen =>
            {
                screen.Resize(new Point(width, height));
                text.Fit(height: 72, 28, 24);
                screen.Step();
                var photo = text.Stage!.Photograph(width, height);
                var inked = Enumerable.Range(0, height).Where(y => Inked(photo, y)).ToList();
                Assert.InRange(inked[^1] - inked[0], 20, text.Size.Y * text.Stage.Resolution);
            }
        );

        static bool Inked(Pixels photo, int y) => Enumerable.Range(0, photo.Width).Any(x => photo[x, y].A > 0);
    }

    [Fact]
    public void AStageOverWidgetsTakesOnlyWhatTouchesItsThings() =>
        ScreenTest.Run(
            new TryOutPartyInstaller(),
            screen =>
            {
                screen.Click("PartyButton");
                screen.Step(seconds: 2);
                Assert.Equal("5", screen.Find<Label>("_tickets").Text); // they flew to the widget

                var balloon = screen.FindNode<IconNode>("balloon-coral");
                screen.Click("balloon-coral");
                screen.Step(seconds: 0.2);
                Assert.True(balloon.IsDestroyed);
            }
        );

    [Fact]
    public void AShaderReadsItsValues() =>
        ScreenTest.Run(
            new StageScene(_ => { }),
            screen =>
            {
                var painter = new TargetPainter(screen.Run.Get<GraphicsDevice>());
                using var sheet = new RenderTarget2D(painter.Device, 1, 1);
                using var effect = painter.MakeEffect(
                    "void main() { gl_FragColor = vec4(light, 0.0) * turn + last; }",
                    [new("light", Columns: 3), new("turn", Rows: 4), new("last")],
                    textures: []
                );
                effect.Parameters["light"].SetValue(Vector3.UnitX);
                effect.Parameters["turn"].SetValue(new Matrix(0, 1, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0, 0, 0, 0, 1));
                effect.Parameters["last"].SetValue(Vector4.UnitW);

                painter.On([sheet], () => painter.Paint(effect, new Area(0, 0, 1, 1)));

                var colours = new Color[1];
                sheet.GetData(colours);
                Assert.Equal([new Color(0, 255, 0)], colours);
            }
        );

    [Fact]
    public void PicturesStandUprightAndMasksCutThem() =>
        ScreenTest.Run(
            new StageScene(stage =>
            {
                var picture = new Picture(new Pixels(2, 2, [Color.Red, Color.Lime, Color.Blue, Color.White]))
                {
                    Smooth = false,
                };
                var mask = new Picture(new Pixels(2, 1, [Color.White, Color.Transparent])) { Smooth = false };
                stage.Root.Add(new PictureNode(new Sprite(picture)) { Place = new(-400, 0), Size = new(400) });
                stage.Root.Add(
                    new PictureNode(new Sprite(picture))
                    {
                        Place = new(400, 0),
                        Size = new(400),
                        Material = Material.MaskedBy(mask),
                        Name = "masked",
                    }
                );
            }),
            screen =>
            {
                var photo = screen.FindNode<Node>("masked").Stage!.Photograph(1920, 1200);

                Assert.Equal(
                    [Color.Red, Color.Lime, Color.Blue, Color.White],
                    [photo[460, 500], photo[660, 500], photo[460, 700], photo[660, 700]]
                );
                Assert.Equal([Color.Red, Color.Transparent], [photo[1210, 500], photo[1510, 500]]);
            }
        );

    private static bool Finished(Task<bool> motion)
    {
        Assert.True(motion.IsCompleted);
        return motion.GetAwaiter().GetResult();
    }

    private static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.5f, $"expected {expected}, got {actual}");
}
