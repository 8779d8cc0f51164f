using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Models;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Tests.Portable;

public sealed class GltfFileTests
{
    private static readonly PortableModel s_worm = GltfFile.Read(
        Path.Combine(Assets.Folder, "..", "art", "models", "worm.glb")
    );

    [Fact]
    public void AFileIsTurnedIntoTheRoomsLeftHandedSpace()
    {
        var mesh = Assert.Single(s_worm.Meshes);
        for (var i = 0; i < mesh.IndexCount; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            var outwards = (a + b + c) * new Vector3(1, 0, 1);
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), outwards) >= 0);
        }

        // it leans towards +x first, which is -x in the file
        var clip = Assert.Single(s_worm.Animations);
        Assert.Equal("wave", clip.Name);
        var turn = Assert.Single(clip.Channels, channel => channel is { Path: "bone0", Name: "RotationZ" });
        Assert.InRange(turn.Keys[2].Value, -0.21f, -0.2f);
        Assert.Equal(turn.Keys[2].Value - turn.Keys[1].Value, turn.Keys[2].InTangent * 0.25f, 0.0001f);

        Vector3 Corner(int index) => mesh.Vertices[mesh.Indices[index]];
    }

    [Fact]
    public void ASkinHangsOnTheNodesOfItsBones()
    {
        Assert.Equal(["worm", "skin", "bone0", "bone1", "bone2"], s_worm.Nodes.Select(node => node.Name));
        Assert.Equal([0], s_worm.Nodes[0].Animations);
        var mesh = s_worm.Meshes[0];
        Assert.Equal([2, 3, 4], mesh.Bones);
        Assert.Equal(2, mesh.RootBone);
        Assert.Equal(new Vector3(0, -1.2f, 0), mesh.BindPoses[1].Translation);
        Assert.Equal(mesh.VertexCount, mesh.WeightsCount);
    }
}
