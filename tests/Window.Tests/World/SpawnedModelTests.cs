using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.Window.Tests.World;

/// <summary>Models whose parts move: by clips, as skins, as sparks.</summary>
public sealed class SpawnedModelTests
{
    [Fact]
    public void AClipMovesWhatIsBelowItsNode() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var model = WorldScene.Box(new(1, 1, 1), Color.Red);
                model.Nodes =
                [
                    new() { Name = "pet", Animations = [0, 1] },
                    new()
                    {
                        ID = 1,
                        Name = "head",
                        HasParent = true,
                        HasMesh = true,
                        MaterialIDs = [0],
                        LocalPosition = new(0, 5, 0),
                    },
                ];
                model.Animations = [Slide("idle", 0, 0), Slide("Jump1", 0, 4)];
                var renderer = new RoomObjectRenderer();
                var root = screen.Get<WorldView>().Root;
                model.BuildResources();
                renderer.Make(RoomObjectVisualType.AnimateIfAnimations, model, root);
                var head = root.Find("pet/head")!;

                Assert.Equal("idle", renderer.Animation!.Default!.Name);
                screen.Step(0.5);
                Assert.InRange(head.LocalPosition.X, 1.9f, 2.1f); // the last clip plays, and y is as it was
                Assert.Equal(5, head.LocalPosition.Y);

                renderer.PlayAnimationWithTag("IDLE");
                screen.Step(0.07);
                Assert.InRange(head.LocalPosition.X, 0.8f, 1.8f); // half way from one to the other
                screen.Step(0.2);
                Assert.Equal(0, head.LocalPosition.X);
                renderer.PlayAnimationWithTag("unknown");
                Assert.Equal("idle", renderer.Animation.Current!.Name);
            }
        );

    [Fact]
    public void ASkinFollowsItsBones() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var model = WorldScene.Box(new(1, 2, 1), Color.Red);
                var mesh = model.Meshes[0];
                mesh.Weights = Array.ConvertAll(
                    mesh.Vertices,
                    v => new BoneWeight(Vector4.UnitX, v.Y > 1 ? 1 : 0, 0, 0, 0)
                );
                mesh.BindPoses = [Matrix.Identity, Matrix.CreateTranslation(0, -2, 0)];
                (mesh.Bones, mesh.RootBone) = ([1, 2], 1);
                model.Nodes =
                [
                    new()
                    {
                        HasMesh = true,
                        MaterialIDs = [0],
                        LocalPosition = new(9, 9, 9),
                    },
                    new() { ID = 1, Name = "foot" },
                    new()
                    {
                        ID = 2,
                        Name = "top",
                        LocalPosition = new(0, 2, 0),
                    },
                ];
                var view = screen.Get<WorldView>();
                model.Spawn(view.Root);
                var above = view.Camera.ToScreen(new Vector3(0, 3.5f, 0)).ToPoint();
                above.Y = 800 - above.Y;
                Assert.Equal(Color.White, WorldScene.Look(screen)[above.X, above.Y]);

                view.Root.Find("top")!.LocalPosition = new(0, 4, 0);
                Assert.InRange(WorldScene.Look(screen)[above.X, above.Y].G, 0, 10);

                mesh.RootBone = 3;
                var fault = Assert.Throws<InvalidOperationException>(() => model.Spawn(view.Root));
                Assert.Equal("Root bone 3 is out of the range of bones (3)", fault.Message);
            }
        );

    [Fact]
    public void AnEffectIsSeenUntilItsSparksAreGone() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var model = WorldScene.Box(new(1, 1, 1), Color.Red);
                model.Nodes[0].HasMesh = false;
                model.Nodes[0].Effects = [0];
                model.Effects = [Sparks()];
                var view = screen.Get<WorldView>();
                var root = view.Root.Add(new Node());
                var renderer = new RoomObjectRenderer();
                model.BuildResources();
                renderer.Make(RoomObjectVisualType.Inanimate, model, root); // effects need a tree all the same

                var effect = root.Find("box")!.Effects[0];
                screen.Step(0.1);
                Assert.Equal(5, effect.ParticleCount);
                Assert.Contains(WorldScene.Look(screen).Data, pixel => pixel is { R: > 200, G: < 100 });

                screen.Step(1.1);
                Assert.False(effect.IsPlaying);
                Assert.All(WorldScene.Look(screen).Data, pixel => Assert.Equal(Color.White, pixel));

                var back = WorldScene.Stored(PortableModelUtil.PortableFromTransform(root));
                Assert.Equal(1, back.Effects[0].Shape.Scale.X);
                Assert.Equal(model.Effects[0].Main, back.Effects[0].Main);
            }
        );

    private static PortableAnimation Slide(string name, float from, float to) =>
        new()
        {
            Name = name,
            Channels =
            [
                new()
                {
                    Path = "head",
                    Name = nameof(NodeNumber.PositionX),
                    Keys =
                    [
                        new() { Value = from, OutTangent = to - from },
                        new()
                        {
                            Time = 1,
                            Value = to,
                            InTangent = to - from,
                        },
                    ],
                },
            ],
        };

    private static PortableVFX Sparks() =>
        new()
        {
            Main =
            {
                Duration = 0.5f,
                SimulationSpeed = 1,
                MaxParticles = 100,
                StartLifetime = 1,
                StartLifetimeMultiplier = 1,
                StartSize = 1,
                StartSizeMultiplier = 1,
                StartColor = Vector4.One,
            },
            Emission =
            {
                Enabled = true,
                Bursts =
                [
                    new()
                    {
                        Count = 5,
                        CycleCount = 1,
                        RepeatInterval = 1,
                        Probability = 1,
                    },
                ],
            },
            HasMaterial = true,
            Material = new()
            {
                ShaderName = "Room/Veil",
                ColorR = 255,
                ColorA = 255,
            },
        };
}
