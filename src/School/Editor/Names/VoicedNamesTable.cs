using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The names that the narrator can say, as the server keeps them. What it refuses is thrown.</summary>
public sealed class VoicedNamesTable(ApiService api, ContentDataRepository content)
{
    private readonly List<string> _allNames = new(4000);
    private NameByNames? _selected;
    private HashSet<string> _saves = [];

    /// <summary>Each name and each of its other forms; of the last list that could be loaded.</summary>
    public IReadOnlyList<string> AllTableNames => _allNames;

    /// <summary>How the server knows the record that is edited.</summary>
    public string SelectedName { get; private set; } = "";

    public IReadOnlyList<string> SelectedNamesToMatch { get; private set; } = [];

    /// <summary>The server doesn't know the record that is edited.</summary>
    public bool IsNew => SelectedName.Length == 0;

    /// <summary>The columns are the id and the name.</summary>
    public async Task<Table<NameByNames>> LoadNames(CancellationToken cancel = default)
    {
        var records = await api.GetAllPupils(cancel);
        var table = new Table<NameByNames>(record => record.ID, record => record.Name);
        _allNames.Clear();
        foreach (var record in records)
        {
            _allNames.AddRange([record.Name!, .. record.NamesToMatch]);
            table.AddRow(record);
        }
        return table;
    }

    /// <summary>The recordings of a name that will be edited.</summary>
    /// <exception cref="IOException">One of them can't be had.</exception>
    public async Task<VoicedName> LoadFullName(NameByNames record)
    {
        var name = new VoicedName { mainName = record.Name };
        var tones = Enum.GetValues<NameVariants>().Where(tone => record.SoundsIDs.ElementAtOrDefault((int)tone) > 0);
        await Task.WhenAll(tones.Select(Load));
        Select(record, record.Name, record.NamesToMatch);
        _saves = [record.SaveId];
        return name;

        async Task Load(NameVariants tone)
        {
            var id = record.SoundsIDs[(int)tone];
            name.Sounds[tone] =
                await content.GetByID<VoiceItem>(id)
                ?? throw new StaffException($"Записи {id} больше нет, или сервер не отвечает.");
        }
    }

    public void SelectNew(NameByNames record)
    {
        Select(record, name: "", forms: []);
        _saves = [record.SaveId];
    }

    public async Task Save(NameByNames record)
    {
        record.Name = NameSearcher.ConvertToLowerAndTurnE(record.Name);
        record.NamesToMatch = [.. record.NamesToMatch.Select(form => form.Replace('ё', 'е'))];
        // what is typed while the request is under way is not stored by it
        var (name, forms) = (record.Name, record.NamesToMatch);
        if (IsNew)
        {
            await api.CreatePupil(name, record.SoundsIDs, forms, _saves);
        }
        else
        {
            var (before, formsBefore) = (SelectedName, SelectedNamesToMatch);
            await api.UpdatePupil(name, before, record.SoundsIDs, forms, _saves);
            foreach (var old in formsBefore.Prepend(before))
                _allNames.Remove(old);
        }
        _allNames.AddRange([name, .. forms]);
        if (_selected == record)
            Select(record, name, forms);
    }

    /// <summary>The name first: without it nobody looks for its recordings.</summary>
    public async Task Delete(NameByNames record)
    {
        Logger.Log($"Delete  {record.Name}");
        await api.DeletePupil(SelectedName);
        await Task.WhenAll(record.SoundsIDs.Where(id => id > 0).Distinct().Select(content.Delete));
    }

    private void Select(NameByNames record, string? name, IReadOnlyList<string> forms) =>
        (_selected, SelectedName, SelectedNamesToMatch) = (record, name ?? "", [.. forms]);
}
