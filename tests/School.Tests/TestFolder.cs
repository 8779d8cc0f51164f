namespace Zorvishek.School.Tests;

internal static class TestFolder
{
    /// <summary>Deletes what a program left behind. Its workers may still be writing their last file.</summary>
    public static void Delete(string path)
    {
        for (var tries = 50; ; tries--)
        {
            try
            {
                Directory.Delete(path, recursive: true);
                return;
            }
            catch (DirectoryNotFoundException)
            {
                return;
            }
            catch (IOException) when (tries > 0)
            {
                Thread.Sleep(100);
            }
        }
    }
}
