/*
 * Holds the texts and spoken phrases for shop purchases that fail, are refused or are already
 * paid. The caller picks the method that fits the outcome; Refuse alone looks at the item to
 * choose among several reasons. Every message ends in Say, which hands title, text and phrase to
 * the pop-up together. Nothing is remembered between calls.
 */
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>Says kindly, and aloud, why something can't be bought.</summary>
public sealed class ShopMessages(IPopUp popUp, IChannelUI_Effects effects)
{
    private const string Wrong = "Ошибка";
    private const string Failed = "Ошибка!";

    /// <summary>
    /// Word forms in the Russian order for 1, 2 and 5 tickets. GetCase takes the whole array with
    /// the price, so the order matters.
    /// </summary>
    private static readonly string[] s_tickets = ["билетик", "билетика", "билетиков"];

    /// <summary>
    /// Indexed by the item's Tab in the pets section, so the rows must keep the order of those tabs
    /// in ShopSections: puppies, kittens, parrots, fish. A further pet tab needs a row here, or
    /// Refuse would run past the end.
    /// </summary>
    private static readonly (string Text, AudioDictors Phrase)[] s_onePet =
    [
        (
            "В комнате можно держать только одну пару щенков. Если хочешь заменить щенков, то сначала удали их из комнаты, а потом купи новых.",
            AudioDictors.Modal_14
        ),
        (
            "В комнате можно держать только одну пару котят. Если хочешь заменить котят, то сначала удали их из комнаты, а потом купи новых.",
            AudioDictors.Modal_15
        ),
        (
            "В комнате можно держать только одного попугая. Если хочешь заменить попугая, то сначала удали его из комнаты, а потом купи нового.",
            AudioDictors.Modal_16
        ),
        (
            "В комнате можно держать только один аквариум. Если хочешь заменить аквариум, то сначала удали его из комнаты, а потом купи новый.",
            AudioDictors.Modal_17
        ),
    ];

    /// <summary>
    /// Indexed by the tab that ShopSections.FeedTabOf gives the eater. Feed for a bird has tab 2
    /// and so gets the parrot's text with Modal_23.
    /// </summary>
    private static readonly (string Text, AudioDictors Phrase)[] s_nobodyEats =
    [
        ("Чтобы купить корм для щенят, сначала нужно разместить их в комнате.", AudioDictors.Modal_21),
        ("Чтобы купить корм для котят, сначала нужно разместить их в комнате.", AudioDictors.Modal_22),
        ("Чтобы купить корм для попугая, сначала нужно разместить его в комнате.", AudioDictors.Modal_23),
        ("Чтобы купить корм для рыбок, сначала нужно разместить в комнате аквариум.", AudioDictors.Modal_24),
    ];

    /// <summary>Why nothing is offered of this thing.</summary>
    public void Refuse(ShopItem item)
    {
        // The branches mirror the reasons for which ShopShelves.OfferOf answers Nothing: a second
        // bed, door or pet of the same tab, feed with no such pet in the room, and last, a thing
        // already bought that is not sold again. A new reason there needs a branch here, or the
        // child hears that the thing is already bought.
        if (item.Is(RoomObjectSubCategory.FurnitureBed))
            Say(
                "Покупка второй кровати",
                "В комнате можно установить только одну кровать. Если хочешь её заменить, то сначала удали кровать из комнаты.",
                AudioDictors.Modal_5
            );
        else if (item.Is(RoomObjectSubCategory.RepairsDoor))
            Say(
                "Покупка второй двери",
                "В комнате можно установить только одну дверь. Если хочешь её заменить, то сначала удали дверь из комнаты.",
                AudioDictors.Modal_11
            );
        else if (item.Section == ShopSections.Pets)
            Say(Wrong, s_onePet[item.Tab].Text, s_onePet[item.Tab].Phrase);
        else if (item.Feed is not null)
            Say(Wrong, s_nobodyEats[item.Tab].Text, s_nobodyEats[item.Tab].Phrase);
        else
            Say(Wrong, "Такой предмет уже куплен.", AudioDictors.Modal_6);
    }

    public void TooFewTickets()
    {
        effects.Play(UI_Effects.General_13_14);
        Say("Недостаточно билетиков", "Недостаточно билетиков для покупки этого предмета.", AudioDictors.Modal_19);
    }

    public void TooFewTicketsForSpace()
    {
        // Widening is not a ShopItem but has its own cost in ShopShelves, hence a separate message
        // with the same sound.
        effects.Play(UI_Effects.General_13_14);
        Say(
            "Недостаточно билетиков",
            "Недостаточно билетиков для расширения комнаты.",
            AudioDictors.Modal_Less_Tickets
        );
    }

    public void NotSold() =>
        Say(
            Failed,
            "Не удалось купить предмет, попробуйте ещё раз или обратитесь в техническую поддержку!",
            AudioDictors.Modal_1
        );

    /// <summary>Nobody pays a price that was not seen.</summary>
    public void NewPrice(string name, int price) =>
        Say(
            "Новая цена",
            $"«{name}» теперь стоит {price} {NumericalCaseDefinition.GetCase(price, s_tickets)}. Если хочешь, выбери ещё раз.",
            AudioDictors.Modal_1
        );

    /// <summary>
    /// This text says outright that the purchase failed. Where the tickets may already be spent,
    /// NoAnswer leaves the outcome open.
    /// </summary>
    public void NoNetwork() =>
        Say(
            Failed,
            "Не удалось купить предмет. Проверьте интернет-соединение и попробуйте ещё раз.",
            AudioDictors.Modal_25
        );

    /// <summary>The server may have sold it all the same.</summary>
    public void NoAnswer() =>
        Say(
            "Магазин не ответил",
            "Если билетики уже потрачены, покупка не пропадёт. Загляни в магазин чуть позже: там всё выяснится.",
            AudioDictors.Shop_Silent
        );

    /// <summary>It was paid some time ago, and the child thinks that it was not.</summary>
    /// <param name="tabs">Where it waits. A whole room has too many to name.</param>
    public void Waits(IReadOnlyCollection<string> tabs)
    {
        // Up to three tabs are named, so "Полы" and "Окна" are listed as «Полы», «Окна»; four or
        // more get the general text. An empty collection would leave nothing after the colon, so
        // at least one tab is expected.
        if (tabs.Count > 3)
            Say(
                Wrong,
                "Произошёл сбой. Мы восстановили все покупки, но нужно их повторно расставить в комнате.",
                AudioDictors.Things_Wait
            );
        else
            Say(
                "Твоя покупка",
                $"Такой предмет уже куплен. Он ждёт тебя в магазине: {string.Join(", ", tabs.Select(tab => $"«{tab}»"))}.",
                AudioDictors.Purchase_Waits
            );
    }

    public void SpaceNotSold() =>
        Say(
            Failed,
            "Не удалось увеличить размер комнаты, попробуйте ещё раз или обратитесь в поддержку!",
            AudioDictors.Modal_1
        );

    private void Say(string title, string text, AudioDictors phrase) =>
        popUp.Show(new(title, text) { Phrase = phrase });
}
