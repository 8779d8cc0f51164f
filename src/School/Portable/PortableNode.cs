using Microsoft.Xna.Framework;

namespace Zorvishek.School.Portable;

/// <summary>A joint of the model's tree and what hangs on it. All ids are places in the model's lists.</summary>
public sealed class PortableNode : IPortablePart
{
    /// <summary>Its own place in the list of nodes, where parents stand before their children.</summary>
    public int ID;

    public string? Name = "";
    public Vector3 LocalPosition;
    public Quaternion LocalRotation = Quaternion.Identity;
    public Vector3 LocalScale = Vector3.One;
    public bool HasParent;
    public int ParentID;
    public bool HasMesh;
    public int MeshID;

    /// <summary>One for each submesh of its mesh.</summary>
    public int[] MaterialIDs = [];

    public int[] Animations = [];
    public int[] Effects = [];
    public int[] Audio = [];
    public bool Active = true;

    public int MaterialsCount => MaterialIDs.Length;
    public int AnimationsCount => Animations.Length;
    public int EffectsCount => Effects.Length;
    public int AudioCount => Audio.Length;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref ID);
        bytes.Text(ref Name);
        bytes.Value(ref HasParent);
        bytes.Value(ref ParentID);
        bytes.Value(ref HasMesh);
        bytes.Value(ref MeshID);
        bytes.Values(ref MaterialIDs);
        bytes.Values(ref Animations);
        if (bytes.Version > 10)
            bytes.Values(ref Effects);
        if (bytes.Version > 11)
            bytes.Values(ref Audio);
        bytes.Value(ref LocalPosition);
        bytes.Value(ref LocalRotation);
        bytes.Value(ref LocalScale);
        if (bytes.Version > 9)
            bytes.Value(ref Active);
    }
}
