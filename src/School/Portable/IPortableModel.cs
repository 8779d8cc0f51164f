using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>A model as those see it who only show it. Ids are places in its lists.</summary>
public interface IPortableModel
{
    int GetMeshCount();

    int GetMeshAndSubmeshCount();

    int GetMaterialCount();

    int GetNodesCount();

    int GetAnimationsCount();

    int GetEffectsCount();

    int GetAudioCount();

    /// <summary>The mesh's own array, as the next two give theirs.</summary>
    Vector3[] GetVertices(int mesh);

    Vector2[] GetUV(int mesh);

    ushort[] GetIndices(int mesh);

    int GetSubmeshCount(int mesh);

    void GetSubmesh(int mesh, int submesh, out int material, out uint indexOffset, out uint indexCount);

    bool HasTexture(int material);

    void GetTexture(int material, out int width, out int height, out int size, out int format, out byte[]? data);

    /// <summary>This and the other built ones are there between building and freeing the model.</summary>
    Texture2D? GetBuiltTexture(int material);

    void GetColor(int material, out byte r, out byte g, out byte b, out byte a);

    string? GetShader(int material);

    Shader? GetBuiltShader(int material);

    Mesh? GetBuiltMesh(int meshIndex);

    SoundClip? GetBuiltAudio(int audioIndex);

    /// <summary>A copy of those that the submesh shows.</summary>
    ushort[] GetRawSubmeshIndices(int meshIndex, int submeshIndex);

    int GetNodeID(int index);

    string? GetNodeName(int index);

    Vector3 GetNodeLocalPosition(int index);

    Quaternion GetNodeLocalRotation(int index);

    Vector3 GetNodeLocalScale(int index);

    bool NodeHasParent(int index);

    int GetNodeParentID(int index);

    bool NodeHasMesh(int index);

    int GetNodeMeshID(int index);

    int GetNodeMaterialsCount(int index);

    int GetNodeMaterialID(int node, int index);

    int GetNodeAnimationsCount(int index);

    int GetNodeAnimationID(int node, int index);

    int GetNodeAudioCount(int index);

    int GetNodeAudioID(int node, int index);

    /// <summary>The node's own matrix, for row vectors; its parents are not in it.</summary>
    Matrix GetNodeTransform(int nodeIndex);

    /// <summary>Puts the model's nodes below the parent, with all that moves and shines on them.</summary>
    void Spawn(Node parent);
}
