using System.Text;
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Tests.Portable;

/// <summary>Model files of every age, sound and damaged.</summary>
public sealed class ModelStreamTests
{
    [Fact]
    public void AnEmptyModelIsItsHeaderAndSixCounts() =>
        Assert.Equal(
            "03706D6F" + "0C000000" + "7F000000" + "18000000" + new string('0', 48),
            Convert.ToHexString(Write(new PortableModel()))
        );

    [Theory]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(9)]
    [InlineData(10)]
    [InlineData(12)]
    [InlineData(40)]
    public void AnOldFileLeavesWhatItDidNotKnowAtItsDefault(int version)
    {
        var model = Read(HandMade(version));

        Assert.Equal(version, model.DeserialziedVersion);
        var mesh = Assert.Single(model.Meshes);
        Assert.Equal([new(1, 2, 3), new(4, 5, 6)], mesh.Vertices);
        Assert.Equal([new(0.1f, 0.2f), new(0.3f, 0.4f)], mesh.UV);
        Assert.Equal([0, 1, 1], mesh.Indices);
        Assert.Equal([new Submesh(1, 2, 5)], mesh.Submeshes);
        Assert.Equal(version > 3 ? 2 : 0, mesh.WeightsCount);
        Assert.Equal(version > 3 ? [Matrix.CreateTranslation(7, 8, 9)] : [], mesh.BindPoses);
        Assert.Equal(version > 6 ? [-1] : [], mesh.Bones);
        Assert.Equal(version > 6 ? 3 : 0, mesh.RootBone);

        var material = Assert.Single(model.Materials);
        Assert.Equal((1, 2, 3, 4), (material.ColorR, material.ColorG, material.ColorB, material.ColorA));
        Assert.Equal([10, 20, 30, 40], material.TextureData);
        Assert.Equal("Soft", material.ShaderName);
        Assert.Equal(version > 7 ? "лист" : "", material.BaseTextureAsset);

        if (version < 5)
            Assert.Empty(model.Animations);
        else
        {
            var key = Assert.Single(Assert.Single(Assert.Single(model.Animations).Channels).Keys);
            var plain = new Key { Time = 0.5f, Value = 2 };
            Assert.Equal(version > 8 ? WithTangents(plain) : plain, key);
        }

        Assert.Equal(version > 5 ? ["дом", "дверь"] : [], model.Nodes.Select(node => node.Name));
        Assert.All(model.Nodes, node => Assert.Equal(version <= 9 || node.ID == 0, node.Active));
        Assert.Equal(version > 11 ? ["Sounds/bark"] : [], model.Audio.Select(sound => sound.BuiltInSoundPath));
        if (version == 12)
            Assert.Equal(HandMade(version), Write(model));
    }

    [Fact]
    public void AnEffectKeepsEachValueInItsPlace()
    {
        var effect = FullEffect();
        var model = new PortableModel { Effects = [new(), effect] };

        var written = Write(model);
        var (empty, back) = (Read(written).Effects[0], Read(written).Effects[1]);

        Assert.Equal(written, Write(Read(written)));
        Assert.Equal(1409, PortableModelSerialization.DataToBytes(empty).Length);
        Assert.Equal(effect.RandomSeed, back.RandomSeed);
        Assert.Equal(effect.Main.StartLifetime, back.Main.StartLifetime);
        Assert.Equal(new Vector4(1, 127 / 255f, 0, 1), back.Main.StartColor.ColorMax); // a byte for each
        Assert.Equal(effect.SizeOverLifetime.Size.CurveMax!.Keys, back.SizeOverLifetime.Size.CurveMax!.Keys);
        Assert.Equal(CurveWrapMode.PingPong, back.SizeOverLifetime.Size.CurveMax.PostWrapMode);
        Assert.Null(back.SizeOverLifetime.Size.CurveMin);
        Assert.Equal((2, 7), (back.Emission.Bursts![0].MinCount, back.Emission.Bursts[0].MaxCount));
        Assert.Equal(effect.VelocityOverLifetime.OrbitalOffsetZ, back.VelocityOverLifetime.OrbitalOffsetZ);
        Assert.Equal(effect.Shape.BoxThickness, back.Shape.BoxThickness);
        Assert.Equal("Glow", back.Material!.ShaderName);
        Assert.Null(back.Mesh);
        Assert.Equal(effect.VelocityScale, back.VelocityScale);
    }

    [Fact]
    public void DamagedFilesEndQuicklyInAModelOrInAnError()
    {
        var sound = Write(Full());
        int[] numbers = [-1, int.MinValue, int.MaxValue, 1_000_000, 0, 1, 255];
        var random = new Random(5);
        var before = GC.GetAllocatedBytesForCurrentThread();

        const int files = 100_000;
        var refused = 0;
        for (var i = 0; i < files; i++)
        {
            var file = sound.ToArray();
            for (var changes = random.Next(1, 4); changes > 0; changes--)
                BitConverter.TryWriteBytes(file.AsSpan(random.Next(file.Length)), numbers[random.Next(numbers.Length)]);
            if (i % 3 == 0)
                file = file[..random.Next(file.Length)];
            try
            {
                Read(file);
            }
            catch (InvalidDataException)
            {
                refused++;
            }
        }

        Assert.InRange(refused, files / 10, files);
        var each = (GC.GetAllocatedBytesForCurrentThread() - before) / files;
        Assert.InRange(each, 0, 20 * sound.Length);
    }

    [Fact]
    public void ARecordHoldsAModelAsItsBytes()
    {
        var kind = new Kind { Model = Full(), Preview = Full().Materials[0] };
        var codec = new RecordCodec(new RecordClasses(typeof(PortableModel).Assembly, typeof(Kind).Assembly));

        var graph = GraphReader.Read(codec.WritePlain(kind));
        var back = codec.ReadPlain<Kind>(codec.WritePlain(kind));

        Assert.Equal(["bytes"], ((GraphObject)graph["Model"]!).Members.Select(member => member.Name));
        Assert.Equal(["version", "bytes"], ((GraphObject)graph["Preview"]!).Members.Select(member => member.Name));
        Assert.Equal(Write(kind.Model), Write(back.Model!));
        Assert.Equal(kind.Preview.TextureData, back.Preview!.TextureData);

        ((GraphObject)graph["Model"]!)["bytes"] = Write(Full())[..90];
        Assert.Throws<GraphFormatException>(() => codec.ReadPlain<Kind>(GraphWriter.ToBytes(graph)));
    }

    [StoredAs("Tests.Kind")]
    public sealed class Kind
    {
        public PortableModel? Model;
        public PortableMaterial? Preview;
    }

    private static PortableModel Full()
    {
        var model = Read(HandMade(12));
        model.Effects = [FullEffect()];
        return model;
    }

    private static PortableVFX FullEffect()
    {
        var keys = new EffectCurveKey[]
        {
            new() { Value = 1, OutTangent = 2 },
            new()
            {
                Time = 1,
                Value = 3,
                WeightedMode = CurveWeightedMode.Out,
                InWeight = 4,
                OutWeight = 5,
                InTangent = 6,
            },
        };
        return new PortableVFX
        {
            RandomSeed = 3_000_000_000,
            Main = { StartLifetime = 2.5f, StartColor = new Vector4(1, 0.5f, 0, 1) },
            Emission =
            {
                Bursts =
                [
                    new()
                    {
                        MinCount = 2,
                        MaxCount = 7,
                        RepeatInterval = 0.1f,
                    },
                ],
            },
            VelocityOverLifetime = { OrbitalOffsetZ = 4 },
            Shape = { BoxThickness = new(1, 2, 3) },
            SizeOverLifetime =
            {
                Size = new()
                {
                    Mode = CurveMode.Curve,
                    CurveMax = new() { PostWrapMode = CurveWrapMode.PingPong, Keys = keys },
                },
            },
            HasMaterial = true,
            Material = new() { ShaderName = "Glow" },
            VelocityScale = 8,
        };
    }

    private static PortableModel Read(byte[] file)
    {
        var model = new PortableModel();
        PortableModelSerialization.Deserialize(model, new MemoryStream(file));
        return model;
    }

    private static byte[] Write(PortableModel model)
    {
        using var file = new MemoryStream();
        PortableModelSerialization.Serialize(model, file);
        return file.ToArray();
    }

    private static Key WithTangents(Key key) =>
        key with
        {
            InTangent = 11,
            InWeight = 12,
            OutTangent = 13,
            OutWeight = 14,
            WeightedMode = 3,
        };

    /// <summary>A file as a program of that time wrote it, byte by byte.</summary>
    private static byte[] HandMade(int version)
    {
        using var body = new MemoryStream();
        var w = new BinaryWriter(body, Encoding.UTF8);
        Write(1, 1); // meshes, materials
        Since(5, 1); // clips
        Since(6, 2); // nodes
        Since(11, 0); // effects
        Since(12, 1); // sounds

        Write(2, 3, 1); // vertices, indices, submeshes
        Since(4, 2, 1); // weights, bind poses
        Since(7, 1); // bones
        Write(1f, 2f, 3f, 4f, 5f, 6f, 0.1f, 0.2f, 0.3f, 0.4f);
        Write((ushort)0, (ushort)1, (ushort)1);
        Write(1, 2, 5);
        for (var vertex = 0; vertex < 2; vertex++)
            Since(4, 1f, 0f, 0f, 0f, 0, 0, 0, 0);
        Since(4, 1f, 0f, 0f, 7f, 0f, 1f, 0f, 8f, 0f, 0f, 1f, 9f, 0f, 0f, 0f, 1f);
        Since(7, -1, 3);
        Since(8, "стол");

        Write((byte)1, (byte)2, (byte)3, (byte)4);
        Since(3, 99);
        Write(true, 1, 1, 4, 4, (byte)10, (byte)20, (byte)30, (byte)40, "Soft");
        Since(8, "дерево", "лист");

        Since(5, "лает", 30f, 1f, 1, "дверь", "x", 1, 0.5f, 2f);
        Since(9, 11f, 12f, 13f, 14f, (byte)3);
        Since(8, "клип");

        for (var id = 0; id < 2; id++)
        {
            Since(6, id, id == 0 ? "дом" : "дверь", id == 1, 0, id == 0, 0, 1, 0, 1, 0);
            Since(11, 0);
            Since(12, 1, 0);
            Since(6, 1f, 2f, 3f, 0f, 0f, 0f, 1f, 1f, 1f, 1f);
            Since(10, id == 0);
        }
        Since(12, "лай", true, "Sounds/bark");

        using var file = new MemoryStream();
        using var header = new BinaryWriter(file);
        header.Write("pmo");
        header.Write(version);
        header.Write(127);
        header.Write((int)body.Length);
        header.Write(body.ToArray());
        return file.ToArray();

        void Since(int first, params object[] values)
        {
            if (version >= first)
                Write(values);
        }

        void Write(params object[] values)
        {
            foreach (dynamic value in values)
                w.Write(value);
        }
    }
}
