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

    /// <summary>Of the stream it was read from; 0 for a model made in memory.</summary>
    public int DeserialziedVersion { get; internal set; }

    public int MeshCount => Meshes.Length;
    public int MaterialCount => Materials.Length;
    public int AnimationsCount => Animations.Length;
    public int NodesCount => Nodes.Length;
    public int EffectsCount => Effects.Length;
    public int AudioCount => Audio.Length;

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
        StoredPart.Read(stored, bytes => PortableModelSerialization.Deserialize(this, new MemoryStream(bytes)));
}
