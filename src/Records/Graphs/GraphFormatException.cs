namespace Zorvishek.Records.Graphs;

/// <summary>What was read is no graph of ours: cut, altered, or made of classes that a record can't hold.</summary>
public sealed class GraphFormatException(string message, Exception? cause = null) : Exception(message, cause);
