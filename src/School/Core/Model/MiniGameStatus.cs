using System.Runtime.InteropServices;
using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>What one child has done in one game: four bytes that travel and are stored as one number.</summary>
[StoredAs("Core.MiniGameStatus")]
[StructLayout(LayoutKind.Explicit)]
public struct MiniGameStatus
{
    [FieldOffset(0)]
    public uint Field;

    /// <summary>Results handed in; wraps after 255.</summary>
    [FieldOffset(0)]
    public byte TimesPlayed;

    [FieldOffset(1)]
    public byte WasOpened;

    /// <summary>A result that did not solve the game was handed in, and no win since.</summary>
    [FieldOffset(2)]
    public byte WasSkipped;

    [FieldOffset(3)]
    public byte WasCompleted;

    public readonly bool IsCompleted => (Field & 1u << 24) != 0;

    /// <summary>Solved or given up: counts towards the lesson and opens the next game.</summary>
    public readonly bool IsDone => (Field & (1u << 24 | 1u << 16)) != 0;

    public static implicit operator MiniGameStatus(uint field) => new() { Field = field };

    public static implicit operator uint(MiniGameStatus status) => status.Field;
}
