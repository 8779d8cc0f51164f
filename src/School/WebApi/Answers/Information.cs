using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>The newest version of the program on one platform.</summary>
public sealed record VersionResponse
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Value { get; init; } = "";
}

public sealed record CountryResponse
{
    /// <summary>Two letters.</summary>
    public string Country { get; init; } = "";
}

public sealed record InstructionData
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Video { get; init; } = "";
    public string Body { get; init; } = "";
    public bool Active { get; init; }
}

public sealed record AskAndAnswerData
{
    public int Id { get; init; }
    public string Question { get; init; } = "";
    public string Answer { get; init; } = "";
    public string ParagraphName { get; init; } = "";
    public int ParagraphId { get; init; }
    public Paragraph? FaqParagraphs { get; init; }

    public sealed record Paragraph
    {
        public int Id { get; init; }
        public string Title { get; init; } = "";
    }
}

/// <summary>The bonus days stand in "data", the flag beside it.</summary>
public sealed record DataDayBonus : BaseResponse
{
    public IReadOnlyList<DayBonuse> Data { get; init; } = [];

    /// <summary>The account's first visit today: a bonus may be offered.</summary>
    [JsonPropertyName("firstLoginToday")]
    public bool FirstLoginToday { get; init; }
}

public sealed record DayBonuse
{
    public int Id { get; init; }

    /// <summary>Its number in the series.</summary>
    public int Day { get; init; }

    /// <summary>Tickets.</summary>
    public int Reward { get; init; }
    public bool Taked { get; init; }
    public bool Canttake { get; init; }
}
