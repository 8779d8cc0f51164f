using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Brings a whole folder of recorded names.</summary>
public sealed class MultiNamesEditor(
    NamesCreator creator,
    MultiNameResultPopup resultPopup,
    MultiNamesProgressPopup progressPopup,
    SaveErrorPopup errorsPopup
)
{
    /// <summary>Ends when staff think better of it, when all is done, or with the first name that can't be stored.</summary>
    public async Task CreateNames(string folder, IReadOnlyCollection<string> existingNames, CancellationToken ended)
    {
        var found = await Task.Run(() => NamesFolder.Read(folder, existingNames), ended);
        if (!await resultPopup.ShowResult(found))
            return;
        var names = found.NewNames;
        if (names.Count == 0)
        {
            errorsPopup.Show("Создание имен прервано!", "Количество имен = 0! Добавьте имена и попробуйте еще раз!");
            return;
        }

        var name = "";
        progressPopup.AllowExit(false);
        progressPopup.SetActive(true);
        try
        {
            await creator.Create(
                names,
                i =>
                {
                    name = names[i].Name;
                    progressPopup.Show($"{name} {i + 1}/{names.Count}", (i + 1f) / names.Count);
                },
                ended
            );
            progressPopup.SetActive(false);
        }
        catch (Exception failure) when (failure is RequestException or IOException or UnauthorizedAccessException)
        {
            Logger.LogError($"CreatePupil() Failed: {failure.Message}");
            errorsPopup.Show($"Имя не сохранилось: {name}", failure);
            progressPopup.AllowExit(true);
        }
    }
}
