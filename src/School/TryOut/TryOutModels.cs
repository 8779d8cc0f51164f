/*
 * Stands several models on one turntable and lets their clips, outline, colour mood and particle
 * effects be tried. The constructor sets the camera, loads or makes the models and passes each
 * through Stand, which builds its resources and nodes. It also notes the dog's animated nodes,
 * which PlayNext then steps through clip by clip. OnFrame draws the outline while it is switched
 * on. Models gather in one list, from which Dispose frees them.
 */
using Autofac;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School;

/// <summary>All that a model can do: the dog's clips, a poster that must not be mirrored, a skin, sparks, the line.</summary>
public sealed class TryOutModels : IHasContent, IFrameStep, IDisposable
{
    private readonly MeshOutliner _outliner;
    private readonly Label _clipName;
    private readonly Node _turntable;
    private readonly List<PortableModel> _models = [];
    /// <summary>
    /// IsShown is whether the node was active when loaded. It has to be noted before the first
    /// PlayNext, which changes Active.
    /// </summary>
    private readonly List<(Node Node, bool IsShown)> _players;
    private readonly string[] _clips;
    /// <summary>
    /// Counts the clips begun so far and is not wrapped itself; PlayNext takes the remainder.
    /// </summary>
    private int _clip;
    private bool _isChosen;

    public TryOutModels(WorldView view, MeshOutliner outliner, GameLUT mood, RecordCodec codec)
    {
        _outliner = outliner;
        var layout = Layout.Load("TryOutModels");
        Content = layout.Root;
        layout.Find<Panel>("_world").Widgets.Add(view);
        _clipName = layout.Find<Label>("_clip");
        layout.Find<Button>("ClipButton").Click += (_, _) => PlayNext();
        layout.Find<Button>("TurnButton").Click += (_, _) => Turn();
        layout.Find<Button>("ChooseButton").Click += (_, _) => _isChosen = !_isChosen;

        // Switches between no table and the evening one, which is computed anew each time it is
        // put on.
        layout.Find<Button>("EveningButton").Click += (_, _) =>
            mood.LutTexture = mood.LutTexture is null ? Evening() : null;

        (view.Camera.Place, view.Camera.Yaw, view.Camera.Pitch) = (new(0, 1, 0), 225, 35);
        (view.Camera.Near, view.Camera.Far, view.Camera.Size) = (-50, 50, 4);
        // All models stand beneath this node, so turning it turns them together.
        _turntable = view.Root.Add(new Node("turntable"));
        _players =
        [
            .. Stand(Thing("dog_1"), new(0, 0, 0))
                .Tree()
                .Where(node => node.Animation is not null)
                .Select(node => (node, node.Active)),
        ];
        // Several nodes may have a clip of the same name, which is listed once, at its first
        // appearance. This is also the order in which the button goes through them.
        _clips = [.. _players.SelectMany(player => player.Node.Animation!.Clips).Select(clip => clip.Name).Distinct()];
        Stand(Thing("poster_1"), new(-3, -2, 0));
        Stand(Worm(), new(-2, 0, 2));
        Stand(Sparks(), new(2, 0, -2));

        // Takes for granted that the stored prototype has a model, so a name given here must
        // belong to one that does.
        PortableModel Thing(string name) =>
            RoomObjectPrototypeUtility.LoadFromDisk(codec, Assets.At("room", "things", name + ".bytes")).Model!;
        // Needs _players and _clips filled. It starts the first clip, so the page doesn't open
        // with the dog still.
        PlayNext();
    }

    public Widget Content { get; }

    public void OnFrame()
    {
        if (!_isChosen)
            return;
        // Inactive nodes are passed over, so things hidden for the present clip get no outline.
        foreach (var node in _turntable.Tree(onlyActive: true))
        {
            // Skinned renderers are left out. For the others the first material's texture is the
            // one handed on, even if the mesh has more materials.
            if (node.Renderer is { } shown and not Skin)
                _outliner.DrawMesh(node.LocalToWorld, shown.Mesh, shown.Materials[0].MainTexture, 0);
        }
    }

    public void Dispose() => _models.ForEach(model => model.FreeResources());

    /// <summary>What the dog eats and plays with is there only for the clip that needs it.</summary>
    private void PlayNext()
    {
        // With three clips the index goes 0, 1, 2 and then 0 again. An empty list would make this
        // a division by zero.
        var name = _clips[_clip++ % _clips.Length];
        _clipName.Text = name;
        foreach (var (node, isShown) in _players)
        {
            var clip = node.Animation!.Clips.FirstOrDefault(clip => clip.Name == name);
            // Nodes shown from the start stay so. The others appear when they have a clip of this
            // name and vanish when they don't.
            node.Active = isShown || clip is not null;
            if (clip is not null)
                node.Animation.CrossFade(clip, 0.15f);
        }
    }

    /// <summary>
    /// An eighth of a full turn about the vertical axis, added to the present rotation, so eight
    /// presses come round to the start.
    /// </summary>
    private void Turn() => _turntable.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Up, MathHelper.PiOver4);

    private static PortableModel Worm()
    {
        var model = new PortableModel();
        PortableModelSerialization.LoadFromFile(model, Assets.At("models", "worm.pmo"));
        return model;
    }

    /// <summary>
    /// Places a model at a point relative to the turntable and returns its root node. It also takes
    /// charge of the model: being in _models is what gets its resources freed in Dispose.
    /// </summary>
    private Node Stand(PortableModel model, Vector3 place)
    {
        _models.Add(model);
        model.BuildResources();
        var root = _turntable.Add(new Node { LocalPosition = place });
        new RoomObjectRenderer().Make(RoomObjectVisualType.Animate, model, root);
        return root;
    }

    private static Pixels Evening()
    {
        // Lays a colour cube of 16 steps a side out as a strip, 256 wide and 16 high. Red runs
        // within each block of 16 columns, green down the rows, and blue grows from block to
        // block. Column 35, row 8 means red 3, green 8, blue 2 and gives about 0.14, 0.3 and
        // 0.175. Blue is lowered least and starts at a sixteenth, so darks turn bluish.
        const int side = 16;
        var colours = new Pixels(side * side, side);
        for (var x = 0; x < colours.Width; x++)
        for (var green = 0; green < side; green++)
            colours[x, green] = new Color(new Vector3(x % side * 0.75f, green * 0.6f, x / side * 0.9f + 1) / side);
        return colours;
    }

    /// <summary>There is no other tool for effects: one is set here, made a model, written and read.</summary>
    private static PortableModel Sparks()
    {
        // An outer node to hold the fountain, since the conversion below takes a whole tree from
        // its root.
        var made = new Node();
        var fountain = made.Add(new Node("fountain"));
        fountain.Effects.Add(
            new ParticleSystem(fountain)
            {
                Main =
                {
                    Duration = 1,
                    Loop = true,
                    SimulationSpeed = 1,
                    MaxParticles = 200,
                    StartLifetime = 1.4f,
                    StartLifetimeMultiplier = 1,
                    StartSpeed = new()
                    {
                        Mode = CurveMode.TwoConstants,
                        ConstantMin = 3,
                        ConstantMax = 4.5f,
                    },
                    StartSpeedMultiplier = 1,
                    StartSize = 0.18f,
                    StartSizeMultiplier = 1,
                    GravityModifier = 0.5f,
                    GravityModifierMultiplier = 1,
                    StartColor = new()
                    {
                        Mode = GradientColours.TwoColors,
                        ColorMin = new(1, 0.8f, 0.24f, 1),
                        ColorMax = new(0.55f, 0.42f, 0.93f, 1),
                    },
                },
                Emission =
                {
                    Enabled = true,
                    RateOverTime = 40,
                    RateOverTimeMultiplier = 1,
                },
                Shape =
                {
                    Enabled = true,
                    ShapeType = ShapeType.Cone,
                    Angle = 18,
                    Radius = 0.1f,
                    Rotation = new(-90, 0, 0),
                    Scale = Vector3.One,
                },
                Look = { Material = new Material(Shader.Find("Room/Spark")!) },
            }
        );

        // Writing and reading back gives a model that has gone through the same format as one from
        // a file. The bytes are copied to a second stream because the first stands at its end
        // after writing.
        using var file = new MemoryStream();
        PortableModelSerialization.Serialize(PortableModelUtil.PortableFromTransform(made), file);
        var model = new PortableModel();
        PortableModelSerialization.Deserialize(model, new MemoryStream(file.ToArray()));
        return model;
    }
}

public sealed class TryOutModelsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Single instances, so the view, outliner and mood that TryOutModels changes are the same
        // objects that others in this container receive.
        builder.RegisterType<WorldView>().SingleInstance();
        builder.RegisterType<MeshOutliner>().SingleInstance();
        builder.RegisterType<GameLUT>().SingleInstance();
        builder.RegisterType<TryOutModels>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}
