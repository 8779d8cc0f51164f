using Zorvishek.Records;
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Portable;

/// <summary>A 3D model as plain data: a tree of nodes with meshes, materials, clips, particle effects and sounds.</summary>
[StoredAs("MiniGames.Room.Graphics.PortableModel")]
public sealed partial class PortableModel : IPortableModel, IPortablePart, IStoredMembers
{
    public const string Magic = "pmo";
    public const int Version = 12;

    public PortableMesh[] Meshes = [];
    public PortableMaterial[] Materials = [];
    public PortableAnimation[] Animations = [];
    public PortableNode[] Nodes = [];
    public PortableVFX[] Effects = [];
    public PortableAudio[] Audio = [];

    private bool _isBuilt;

    /// <summary>Of the stream it was read from; 0 for a model made in memory.</summary>
    public int DeserialziedVersion { get; internal set; }

    public int MeshCount => Meshes.Length;
    public int MaterialCount => Materials.Length;
    public int AnimationsCount => Animations.Length;
    public int NodesCount => Nodes.Length;
    public int EffectsCount => Effects.Length;
    public int AudioCount => Audio.Length;

    /// <summary>Makes everything ready to be shown, once for all things of this kind.</summary>
    /// <exception cref="InvalidOperationException">A part refers to something that the model does not have.</exception>
    public void BuildResources()
    {
        if (_isBuilt)
            return;
        ModelCheck.Run(this);
        foreach (var mesh in Meshes)
            mesh.Build();
        foreach (var material in Materials)
            material.Build();
        foreach (var animation in Animations)
            animation.Build();
        foreach (var effect in Effects)
            effect.Build();
        foreach (var sound in Audio)
            sound.Build();
        _isBuilt = true;
    }

    /// <summary>The end of the model: it can't be built again.</summary>
    public void FreeResources()
    {
        if (!_isBuilt)
            return;
        foreach (var mesh in Meshes)
            mesh.Free();
        foreach (var material in Materials)
            material.Free();
        foreach (var animation in Animations)
            animation.Free();
        foreach (var effect in Effects)
            effect.Free();
        foreach (var sound in Audio)
            sound.Free();
        Nodes = [];
        _isBuilt = false;
    }

    void IPortablePart.Exchange(ModelBytes bytes)
    {
        var meshes = bytes.Count(MeshCount, smallestEntry: 12);
        var materials = bytes.Count(MaterialCount, smallestEntry: 22);
        var animations = bytes.Version > 4 ? bytes.Count(AnimationsCount, smallestEntry: 13) : 0;
        var nodes = bytes.Version > 5 ? bytes.Count(NodesCount, smallestEntry: 63) : 0;
        var effects = bytes.Version > 10 ? bytes.Count(EffectsCount, PortableVFX.SmallestSize) : 0;
        var audio = bytes.Version > 11 ? bytes.Count(AudioCount, smallestEntry: 3) : 0;

        bytes.Parts(ref Meshes, meshes);
        bytes.Parts(ref Materials, materials);
        bytes.Parts(ref Animations, animations);
        bytes.Parts(ref Nodes, nodes);
        bytes.Parts(ref Effects, effects);
        bytes.Parts(ref Audio, audio);
    }

    void IStoredMembers.GetObjectData(GraphObject stored)
    {
        using var bytes = new MemoryStream();
        PortableModelSerialization.Serialize(this, bytes);
        stored.Add("bytes", bytes.ToArray());
    }

    void IStoredMembers.SetObjectData(GraphObject stored) =>
        StoredPart.Read(stored, bytes => PortableModelSerialization.Deserialize(this, bytes));
}
