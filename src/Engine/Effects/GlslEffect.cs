using System.Text;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.Effects;

/// <summary>A value that a shader takes: one row is a vector, several are a matrix.</summary>
public sealed record ShaderValue(string Name, int Rows = 1, int Columns = 4)
{
    // values of a shader share one array of vec4: a matrix takes an entry for each column
    internal int Registers => Rows > 1 ? Columns : 1;
}

/// <summary>What a vertex shader reads of each vertex.</summary>
public sealed record ShaderInput(string Name, VertexElementUsage Usage, int Index = 0);

/// <summary>
/// Effects made from GLSL text. MonoGame's OpenGL effects are GLSL in a small binary container; its own compiler, which
/// writes that container, needs Wine, so we write it here.
/// <para>A shader uses its values and textures by the names given here. A vertex shader's <c>main</c> ends with
/// <c>turnForTarget();</c>, since windows and render targets are filled from opposite ends. To draw on two targets at
/// once a pixel shader writes <c>gl_FragData[0]</c> and <c>gl_FragData[1]</c>.</para>
/// </summary>
public static class GlslEffect
{
    private const string Signature = "MGFX";
    private const byte Version = 10;
    private const byte OpenGl = 0;

    private const string Language = "#version 120\n";

    private const string TurnForTarget = """
        uniform vec4 posFixup;
        void turnForTarget() {
            gl_Position.y *= posFixup.y;
            gl_Position.xy += posFixup.zw * gl_Position.ww;
            gl_Position.z = gl_Position.z * 2.0 - gl_Position.w;
        }

        """;

    // MonoGame takes effects with equal keys for the same one, and keeps one of each key for good
    private static readonly Dictionary<string, int> s_keys = [];

    public static Effect Create(
        GraphicsDevice device,
        string vertexShader,
        string pixelShader,
        ShaderInput[] inputs,
        ShaderValue[] vertexValues,
        ShaderValue[] pixelValues,
        string[] textures
    )
    {
        vertexShader = Language + Declare("vs_uniforms_vec4", vertexValues) + TurnForTarget + vertexShader;
        var samplers = string.Concat(textures.Select(t => $"uniform sampler2D {t};\n"));
        pixelShader = Language + Declare("ps_uniforms_vec4", pixelValues) + samplers + pixelShader;

        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        ShaderValue[] values = [.. vertexValues, .. pixelValues];

        WriteText(Signature);
        writer.Write(Version);
        writer.Write(OpenGl);
        var everything = string.Join('\n', [vertexShader, pixelShader, .. inputs.Select(i => i.ToString())]);
        s_keys.TryAdd(everything, 0x5A000000 + s_keys.Count);
        writer.Write(s_keys[everything]);

        writer.Write(2);
        WriteBuffer("vs_uniforms_vec4", vertexValues, firstValue: 0);
        WriteBuffer("ps_uniforms_vec4", pixelValues, firstValue: vertexValues.Length);

        writer.Write(2);
        WriteShader(vertexShader, isVertex: true, [], buffer: 0, inputs);
        WriteShader(pixelShader, isVertex: false, textures, buffer: 1, []);

        writer.Write(values.Length + textures.Length);
        foreach (var value in values)
        {
            var kind = value.Rows > 1 ? EffectParameterClass.Matrix : EffectParameterClass.Vector;
            WriteParameter(value.Name, kind, EffectParameterType.Single, value.Rows, value.Columns);
        }
        foreach (var texture in textures)
            WriteParameter(texture, EffectParameterClass.Object, EffectParameterType.Texture2D, 0, 0);

        writer.Write(1); // one technique of one pass
        WriteNamed("Technique");
        writer.Write(1);
        WriteNamed("Pass");
        writer.Write(0); // its vertex shader
        writer.Write(1); // its pixel shader
        writer.Write(new byte[3]); // no blend, depth or raster state of its own
        WriteText(Signature);

        writer.Flush();
        return new Effect(device, stream.ToArray());

        void WriteText(string text) => writer.Write(Encoding.ASCII.GetBytes(text));

        void WriteNamed(string name)
        {
            writer.Write(name);
            writer.Write(0); // no annotations
        }

        void WriteBuffer(string name, ShaderValue[] members, int firstValue)
        {
            writer.Write(name);
            writer.Write((short)(members.Sum(m => m.Registers) * 16));
            writer.Write(members.Length);
            var offset = 0;
            for (var i = 0; i < members.Length; i++)
            {
                writer.Write(firstValue + i);
                writer.Write((ushort)offset);
                offset += members[i].Registers * 16;
            }
        }

        void WriteShader(string source, bool isVertex, string[] samplers, byte buffer, ShaderInput[] vertexInputs)
        {
            writer.Write(isVertex);
            writer.Write(source.Length);
            WriteText(source);

            writer.Write((byte)samplers.Length);
            for (var i = 0; i < samplers.Length; i++)
            {
                writer.Write((byte)0); // a flat texture
                writer.Write((byte)i); // texture slot
                writer.Write((byte)i); // sampler slot
                writer.Write(false); // no sampler state of its own
                writer.Write(samplers[i]);
                writer.Write((byte)(values.Length + i));
            }

            writer.Write((byte)1);
            writer.Write(buffer);

            writer.Write((byte)vertexInputs.Length);
            foreach (var input in vertexInputs)
            {
                writer.Write(input.Name);
                writer.Write((byte)input.Usage);
                writer.Write((byte)input.Index);
                writer.Write((short)0);
            }
        }

        void WriteParameter(string name, EffectParameterClass kind, EffectParameterType type, int rows, int columns)
        {
            writer.Write((byte)kind);
            writer.Write((byte)type);
            writer.Write(name);
            WriteNamed(""); // semantic
            writer.Write((byte)rows);
            writer.Write((byte)columns);
            writer.Write(0); // no array
            writer.Write(0); // no members
            writer.Write(new byte[rows * columns * sizeof(float)]);
        }
    }

    /// <summary>Lets a shader say <c>brushColour</c> where the graphics card knows only an entry of an array.</summary>
    private static string Declare(string array, ShaderValue[] values)
    {
        var text = new StringBuilder();
        var entry = 0;
        foreach (var value in values)
        {
            string[] columns = [.. Enumerable.Range(entry, value.Registers).Select(column => $"{array}[{column}]")];
            var name = value.Rows > 1 ? $"mat4({string.Join(", ", columns)})" : columns[0] + Swizzle(value.Columns);
            text.Append($"#define {value.Name} {name}\n");
            entry += value.Registers;
        }
        return entry == 0 ? "" : $"uniform vec4 {array}[{entry}];\n{text}";
    }

    private static string Swizzle(int columns) => columns == 4 ? "" : "." + "xyzw"[..columns];
}
