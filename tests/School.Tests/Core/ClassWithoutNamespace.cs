/// <summary>
/// Gives LoggerTests a method whose class has no namespace; it is found by name.
/// </summary>
internal static class ClassWithoutNamespace
{
    public static void Start() { }
}
