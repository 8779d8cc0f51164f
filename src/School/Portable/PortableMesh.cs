using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Portable;

/// <summary>The triangles of one thing, or of a part of it that moves by itself.</summary>
[StoredAs("MiniGames.Room.Graphics.PortableMesh")]
public sealed class PortableMesh : IPortablePart, IStoredMembers
{
    public Vector3[] Vertices = [];

    /// <summary>One for each vertex, v counted from the picture's lower edge.</summary>
    public Vector2[] UV = [];

    public ushort[] Indices = [];
    public Submesh[] Submeshes = [];

    /// <summary>One for each vertex of a skin; none otherwise.</summary>
    public BoneWeight[] Weights = [];

    /// <summary>From the mesh to each bone as it was when the skin was put on, for row vectors.</summary>
    public Matrix[] BindPoses = [];

    /// <summary>Places in the model's list of nodes; -1 for a bone that is no node.</summary>
    public int[] Bones = [];

    public int RootBone;

    /// <summary>What it was made from. It is only carried.</summary>
    public string? BaseAsset = "";

    /// <summary>On the graphics card, between <see cref="Build"/> and <see cref="Free"/>.</summary>
    public Mesh? BuiltMesh { get; private set; }

    public int VertexCount => Vertices.Length;
    public int IndexCount => Indices.Length;
    public int SubmeshCount => Submeshes.Length;
    public int WeightsCount => Weights.Length;
    public int BindPosesCount => BindPoses.Length;
    public int BonesCount => Bones.Length;

    public void Build()
    {
        RoomUtility.HardAssert(BuiltMesh is null, "Portable Mesh is already builded!");
        BuiltMesh = new Mesh(Vertices, UV, Array.ConvertAll(Submeshes, IndicesOf))
        {
            Name = BaseAsset ?? "",
            Weights = Weights,
            BindPoses = BindPoses,
        };

        int[] IndicesOf(Submesh run) =>
            PortableModelUtil.u16toi32(Indices.AsSpan((int)run.IndexOffset, (int)run.IndexCount).ToArray());
    }

    public void Free()
    {
        BuiltMesh?.Dispose();
        BuiltMesh = null;
        (Vertices, UV, Indices, Weights) = ([], [], [], []);
    }

    public void Exchange(ModelBytes bytes)
    {
        if (UV.Length != Vertices.Length)
            throw new InvalidOperationException($"{VertexCount} vertices have {UV.Length} places in the picture.");

        var vertices = bytes.Count(VertexCount, smallestEntry: 20);
        var indices = bytes.Count(IndexCount, smallestEntry: 2);
        var submeshes = bytes.Count(SubmeshCount, smallestEntry: 12);
        var weights = bytes.Version > 3 ? bytes.Count(WeightsCount, smallestEntry: 32) : 0;
        var bindPoses = bytes.Version > 3 ? bytes.Count(BindPosesCount, smallestEntry: 64) : 0;
        var bones = bytes.Version > 6 ? bytes.Count(BonesCount, smallestEntry: 4) : 0;

        bytes.Values(ref Vertices, vertices);
        bytes.Values(ref UV, vertices);
        bytes.Values(ref Indices, indices);
        bytes.Values(ref Submeshes, submeshes);
        bytes.Values(ref Weights, weights);
        var columns = Array.ConvertAll(BindPoses, Matrix.Transpose); // the stream's matrices are for column vectors
        bytes.Values(ref columns, bindPoses);
        BindPoses = Array.ConvertAll(columns, Matrix.Transpose);
        bytes.Values(ref Bones, bones);
        if (bytes.Version > 6)
            bytes.Value(ref RootBone);
        if (bytes.Version > 7)
            bytes.Text(ref BaseAsset);
    }

    void IStoredMembers.GetObjectData(GraphObject stored) => StoredPart.Write(this, stored);

    void IStoredMembers.SetObjectData(GraphObject stored) => StoredPart.Read(this, stored);
}

/// <summary>A run of the mesh's indices that shows one of the model's materials.</summary>
public record struct Submesh(uint IndexOffset, uint IndexCount, int MaterialId);
