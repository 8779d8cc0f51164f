namespace Zorvishek.School.Portable;

/// <summary>A part of a model that tells once how it lies in the stream, for writing and for reading.</summary>
public interface IPortablePart
{
    void Exchange(ModelBytes bytes);
}
