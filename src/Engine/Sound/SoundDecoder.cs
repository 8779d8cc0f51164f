using System.Runtime.InteropServices;
using NVorbis;

namespace Zorvishek.Engine.Sound;

/// <summary>Reads the samples of a file from its start to its end. From a damaged place on, it gives silence.</summary>
internal sealed class SoundDecoder(string name, byte[] file, SoundForm form) : IDisposable
{
    private StreamDecoder? _vorbis;
    private int _done;
    private bool _isDamaged;

    /// <param name="length">Samples of each channel.</param>
    public byte[] Next(int length)
    {
        var part = new byte[length * form.Channels * sizeof(short)];
        if (!_isDamaged)
            Fill(MemoryMarshal.Cast<byte, short>(part.AsSpan()));
        _done += length;
        return part;
    }

    public void Dispose() => _vorbis?.Dispose();

    private void Fill(Span<short> samples)
    {
        try
        {
            if (SoundClip.IsWave(file))
                Wave.Read(file, _done * form.Channels, samples);
            else
                Vorbis.Read(_vorbis ??= new StreamDecoder(new VorbisPackets(file)), samples);
        }
        catch (Exception e)
        {
            _isDamaged = true;
            ProgramLog.Write(LogKind.Error, $"The sound \"{name}\" is damaged: {e.Message}");
        }
    }
}
