using System.ComponentModel;

namespace Zorvishek.School.Core;

/// <summary>Each value is also the id of its main course.</summary>
public enum AgeGroup
{
    [Description("2-3 года")]
    age2_3 = 1,

    [Description("3-4 года")]
    age3_4 = 2,

    [Description("4-5 лет")]
    age4_5 = 3,

    [Description("5-7 лет")]
    age5_7 = 4,
}

/// <summary>The subject of a lesson. The names are tags of stored lessons.</summary>
public enum LessonType
{
    [Description("Доп программа")]
    None = 0,

    [Description("Окружающий мир")]
    Environment = 1,

    [Description("Творчество к окружающему миру")]
    ArtToEnviroment = 2,

    [Description("Сенсорика")]
    Sensory = 3,

    [Description("Творчество к сенсорике")]
    ArtToSensory = 4,

    [Description("Развитие речи")]
    SpeechDevelopment = 5,

    [Description("Сказка")]
    Story = 6,

    [Description("Эрудит")]
    Erudit = 7,

    [Description("Сенсорное развитие")]
    SensoryPerception = 8,

    [Description("Математика")]
    Math = 9,

    [Description("Письмо и чтение")]
    WritingAndReading = 10,
}

public enum StudyMode
{
    /// <summary>Every game of a lesson is open.</summary>
    Easy = 1,

    /// <summary>A game opens when the one before it is done.</summary>
    Serial = 2,
}

public enum AvatarType
{
    wolf = 1,
    tiger = 2,
    york = 3,
    squirrel = 4,
    rabbit = 5,
    lion = 6,
    fox = 7,
    fish = 8,
    chik = 9,
    cat = 10,
    bear = 11,
    elephant = 12,
}

public enum ChildStatus
{
    Noob,
    Clever,
    VeryClever,
    LittleGenius,
    Wunderkind,
}

/// <summary>The kind of a mini-game. The names are tags of stored games.</summary>
public enum GameType
{
    Blank = 0,
    Game1 = 1,
    Game2 = 2,
    Game3 = 3,
    Game4 = 4,
    Game5 = 5,
    Game6 = 6,
    Game7 = 7,
    Game8 = 8,
    Game9 = 9,
    Game10 = 10,
    Game11 = 11,
    Game12 = 12,
    Game13 = 13,
    Game14 = 14,
    Game15 = 15,
    Room = 99,
}

public enum GamePlayMode
{
    /// <summary>From a lesson.</summary>
    Normal,

    /// <summary>As the content editor's preview.</summary>
    Admin,

    /// <summary>A game scene opened without a lesson.</summary>
    Standalone,
}

public enum SceneNames
{
    SplashScene = 1,
    MainMenu = 2,
    ZazoDuvaZado = 3,
    GameSettings = 4,
    MyRoom = 5,
    AdminPanel = 6,
}
