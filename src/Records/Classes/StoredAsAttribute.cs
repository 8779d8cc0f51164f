namespace Zorvishek.Records;

/// <summary>
/// The full name under which a class, structure or enumeration stands in stored graphs. Only what carries it can be
/// stored or read. It never changes, whatever becomes of the class.
/// </summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface,
    Inherited = false
)]
public sealed class StoredAsAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>The member lives only while the program runs. A class that overrides it can store it nevertheless.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event, Inherited = false)]
public sealed class NotStoredAttribute : Attribute;

/// <summary>The property is kept in the device's own files, yet is no part of the content record.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NotInRecordAttribute : Attribute;

/// <summary>The property is read back although it has a body of its own. Without this mark it is only written.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class SerializeThrowAttribute : Attribute;
