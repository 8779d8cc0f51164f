/*
 * Answers the questions of IPortableModel straight from the model's lists, where an id outside a
 * list throws. Arrays are handed out as the model's own, apart from the copy that
 * GetRawSubmeshIndices makes, so whoever writes into them changes the model. The built things are
 * null until BuildResources has run. FreeResources empties the nodes and the meshes' arrays, so
 * what is needed from them has to be fetched before.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

public sealed partial class PortableModel
{
    public int GetMeshCount() => MeshCount;

    /// <summary>
    /// Adds up the submeshes alone: meshes with one and three of them give 4.
    /// </summary>
    public int GetMeshAndSubmeshCount() => Meshes.Sum(mesh => mesh.SubmeshCount);

    public int GetMaterialCount() => MaterialCount;

    public int GetNodesCount() => NodesCount;

    public int GetAnimationsCount() => AnimationsCount;

    public int GetEffectsCount() => EffectsCount;

    public int GetAudioCount() => AudioCount;

    public Vector3[] GetVertices(int mesh) => Meshes[mesh].Vertices;

    public Vector2[] GetUV(int mesh) => Meshes[mesh].UV;

    public ushort[] GetIndices(int mesh) => Meshes[mesh].Indices;

    public int GetSubmeshCount(int mesh) => Meshes[mesh].SubmeshCount;

    /// <summary>
    /// The out parameters stand in another order than the fields of Submesh, which come apart as
    /// offset, count, material.
    /// </summary>
    public void GetSubmesh(int mesh, int submesh, out int material, out uint indexOffset, out uint indexCount) =>
        (indexOffset, indexCount, material) = Meshes[mesh].Submeshes[submesh];

    /// <summary>
    /// Stays true after the pixels have been let go, so it does not tell whether GetTexture still
    /// gives data.
    /// </summary>
    public bool HasTexture(int material) => Materials[material].HasTexture;

    /// <summary>
    /// Once the material is built, data is null, while the sizes and the format still hold what
    /// they held before.
    /// </summary>
    public void GetTexture(int material, out int width, out int height, out int size, out int format, out byte[]? data)
    {
        var texture = Materials[material];
        (width, height, size) = (texture.TextureWidth, texture.TextureHeight, texture.TextureSize);
        (format, data) = (texture.TextureFormat, texture.TextureData);
    }

    public Texture2D? GetBuiltTexture(int material) => Materials[material].BuiltTexture;

    public void GetColor(int material, out byte r, out byte g, out byte b, out byte a)
    {
        var colour = Materials[material];
        (r, g, b, a) = (colour.ColorR, colour.ColorG, colour.ColorB, colour.ColorA);
    }

    public string? GetShader(int material) => Materials[material].ShaderName;

    public Shader? GetBuiltShader(int material) => Materials[material].BuiltShader;

    public Mesh? GetBuiltMesh(int meshIndex) => Meshes[meshIndex].BuiltMesh;

    /// <summary>
    /// Also null after building when the sound is not a built-in one, lies outside the program's
    /// assets or has no file.
    /// </summary>
    public SoundClip? GetBuiltAudio(int audioIndex) => Audio[audioIndex].BuiltAudio;

    public ushort[] GetRawSubmeshIndices(int meshIndex, int submeshIndex)
    {
        var mesh = Meshes[meshIndex];
        var (offset, count, _) = mesh.Submeshes[submeshIndex];
        // Offset 6 and count 3 give the indices at places 6, 7 and 8. Once the mesh is freed its
        // indices are gone but its submeshes remain, so a run that isn't empty throws.
        return mesh.Indices.AsSpan((int)offset, (int)count).ToArray();
    }

    /// <summary>
    /// The same as the index in a model that has passed ModelCheck.
    /// </summary>
    public int GetNodeID(int index) => Nodes[index].ID;

    public string? GetNodeName(int index) => Nodes[index].Name;

    public Vector3 GetNodeLocalPosition(int index) => Nodes[index].LocalPosition;

    public Quaternion GetNodeLocalRotation(int index) => Nodes[index].LocalRotation;

    public Vector3 GetNodeLocalScale(int index) => Nodes[index].LocalScale;

    public bool NodeHasParent(int index) => Nodes[index].HasParent;

    /// <summary>
    /// Means something only where NodeHasParent is true; models made from a tree have -1 here
    /// otherwise.
    /// </summary>
    public int GetNodeParentID(int index) => Nodes[index].ParentID;

    public bool NodeHasMesh(int index) => Nodes[index].HasMesh;

    /// <summary>
    /// Ask NodeHasMesh first: models made from a tree have 0 here for a node without a mesh, which
    /// is also the place of the first mesh.
    /// </summary>
    public int GetNodeMeshID(int index) => Nodes[index].MeshID;

    public int GetNodeMaterialsCount(int index) => Nodes[index].MaterialsCount;

    /// <summary>
    /// The index counts within the node's own list; the result is a place in the model's list of
    /// materials.
    /// </summary>
    public int GetNodeMaterialID(int node, int index) => Nodes[node].MaterialIDs[index];

    public int GetNodeAnimationsCount(int index) => Nodes[index].AnimationsCount;

    public int GetNodeAnimationID(int node, int index) => Nodes[node].Animations[index];

    public int GetNodeAudioCount(int index) => Nodes[index].AudioCount;

    public int GetNodeAudioID(int node, int index) => Nodes[node].Audio[index];

    public Matrix GetNodeTransform(int nodeIndex)
    {
        var node = Nodes[nodeIndex];
        // With row vectors the leftmost matrix works first. At scale 2, unturned and at position
        // (1, 0, 0), the point (3, 0, 0) goes to 6 and then to 7; moving first would give 8.
        return Matrix.CreateScale(node.LocalScale)
            * Matrix.CreateFromQuaternion(node.LocalRotation)
            * Matrix.CreateTranslation(node.LocalPosition);
    }

    public void Spawn(Node parent) => PortableModelUtil.ToSceneObject(this, parent);
}
