using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The parent's data by the field in which they stand.</summary>
public static class ProfileFields
{
    public static string TextOf(this ProfileInfo profile, FieldTypeEnum field) =>
        field switch
        {
            FieldTypeEnum.name => profile.Name,
            FieldTypeEnum.surname => profile.Surname,
            FieldTypeEnum.patronymic => profile.Patronymic,
            FieldTypeEnum.email => profile.EMail,
            FieldTypeEnum.phone => profile.Phone,
            FieldTypeEnum.region => profile.Region,
            _ => throw new ArgumentOutOfRangeException(nameof(field), field, "A profile has no such field."),
        };

    public static ProfileInfo With(this ProfileInfo profile, FieldTypeEnum field, string text) =>
        field switch
        {
            FieldTypeEnum.name => profile with { Name = text },
            FieldTypeEnum.surname => profile with { Surname = text },
            FieldTypeEnum.patronymic => profile with { Patronymic = text },
            FieldTypeEnum.email => profile with { EMail = text },
            FieldTypeEnum.phone => profile with { Phone = text },
            FieldTypeEnum.region => profile with { Region = text },
            _ => throw new ArgumentOutOfRangeException(nameof(field), field, "A profile has no such field."),
        };

    /// <summary>The clock of the region, or the device's own where the school knows no such region.</summary>
    public static ProfileInfo InTimeOf(this ProfileInfo profile, IEnumerable<Region> regions, TimeProvider time) =>
        profile with
        {
            TimeZone = regions.FirstOrDefault(region => region.Name == profile.Region)?.TimeZone is { Length: > 0 } zone
                ? zone
                : DateTimeConverter.TimeZoneText(time.GetLocalNow().Offset),
        };
}
