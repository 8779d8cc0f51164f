using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

public static class NetworkMessages
{
    /// <summary>For what can't be done while nobody answers.</summary>
    public static void ShowNoNetwork(this IPopUp popUp) =>
        popUp.Show(
            new("Недоступно", "Для работы этого раздела требуется интернет-соединение.")
            {
                Phrase = AudioDictors.Modal_25,
            }
        );
}
