namespace Zorvishek.School.Programme;

/// <summary>What a child may call itself after a test.</summary>
public static class TestTitles
{
    public static string Of(int percent) =>
        percent switch
        {
            < 20 => "Новичок",
            < 40 => "Умница",
            < 60 => "Знайка",
            < 80 => "Маленький гений",
            < 100 => "Гений",
            100 => "Вундеркинд",
            _ => "",
        };
}
