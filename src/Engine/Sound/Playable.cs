using System.Runtime.InteropServices;

namespace Zorvishek.Engine.Sound;

/// <summary>Brings recordings of an unusual form to one that sound devices take.</summary>
internal static class Playable
{
    private const int Lowest = 8000;
    private const int Highest = 48000;

    public static bool Fits(SoundForm form) => form is { Channels: <= 2, Frequency: >= Lowest and <= Highest };

    public static (byte[] Samples, SoundForm Form) From(byte[] samples, SoundForm form)
    {
        if (Fits(form))
            return (samples, form);

        var frequency = Math.Clamp(form.Frequency, Lowest, Highest);
        var changed = new SoundForm((int)((long)form.SamplesLength * frequency / form.Frequency), 1, frequency);
        var from = MemoryMarshal.Cast<byte, short>(samples);
        var to = new short[changed.SamplesLength];
        for (var i = 0; i < to.Length; i++)
        {
            var moment = (int)((long)i * form.Frequency / frequency) * form.Channels;
            var sum = 0;
            foreach (var channel in from.Slice(moment, form.Channels))
                sum += channel;
            to[i] = (short)(sum / form.Channels);
        }
        return (MemoryMarshal.AsBytes(to.AsSpan()).ToArray(), changed);
    }
}
