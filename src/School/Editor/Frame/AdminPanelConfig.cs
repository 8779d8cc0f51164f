using System.Text.Json;
using System.Text.Json.Serialization;
using Zorvishek.Engine;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Editor;

/// <summary>What staff work on. Some stand in the menu, some on the page of another one.</summary>
public enum AdminMenuCategoryType
{
    Games = 0,
    MainProgram = 1,
    AdditionalProgram = 2,
    Tests = 3,
    ElementsOfRoom = 4,
    NamesOfPlayers = 5,
    ContentAdd = 6,
    ContentAddImages = 7,
    ContentAddSounds = 8,
    ContentAddTutorials = 9,
    ContentSettings = 10,
}

public sealed record AdminMenuCategory(string Name, AdminMenuCategoryType Type);

/// <summary>The menu in its order.</summary>
public sealed record AdminPanelConfig(IReadOnlyList<AdminMenuCategory> Items)
{
    private static readonly JsonSerializerOptions s_format = new() { Converters = { new JsonStringEnumConverter() } };

    public static AdminPanelConfig Load() =>
        JsonFile.Require<AdminPanelConfig>(Assets.At("settings", "editor.json"), s_format);
}
