namespace Zorvishek.School.Room;

/// <summary>The shop's sections and their tabs, as the kinds' categories number them.</summary>
public static class ShopSections
{
    public const int Repeairs = 0;
    public const int Furniture = 1;
    public const int Pets = 6;
    public const int Feed = 7;
    public const int Various = 8;

    /// <summary>Picture and tabs. A tab without a name is not shown: more room is sold at the room's edges.</summary>
    public static readonly (string Picture, string[] Tabs)[] All =
    [
        ("repairs", ["Полы", "Стены", "Двери", "Окна", ""]),
        ("furniture", ["Кровати", "Столы", "Табуретки", "Буфеты", "Полки", "Стулья", "Диваны", "Шкафы"]),
        ("paintings", ["Картины", "Плакаты"]),
        ("games", ["Игрушки", "Качалки", "Мячи", "Друзья"]),
        ("flowers", ["На стену", "В вазах", "В горшках"]),
        ("lamps", ["На стену", "На стол", "На пол"]),
        ("pets", ["Щенки", "Котята", "Попугаи", "Рыбки"]),
        ("feed", ["Щенкам", "Котятам", "Попугаям", "Рыбкам"]),
        ("various", ["Телевизоры", "Зеркала", "Ковры", "Часы", "Фрукты", "Занавески"]),
    ];

    /// <summary>Their cheapest neighbours are as white or as violet as a tab, or a basket among shelves.</summary>
    private static readonly string[] s_examples = ["lamp_floor_3", "curtain_2", "storage_2"];

    /// <summary>What a tab shows of its things.</summary>
    public static ShopItem? ExampleOf(IReadOnlyList<ShopItem> tab) =>
        tab.FirstOrDefault(item => s_examples.Contains(item.InnerName)) ?? tab.FirstOrDefault();

    /// <summary>By the tabs of the pets.</summary>
    public static int FeedTabOf(RoomLifeType eater) =>
        eater switch
        {
            RoomLifeType.Cat => 1,
            RoomLifeType.Bird => 2,
            RoomLifeType.Fish => 3,
            _ => 0,
        };
}
