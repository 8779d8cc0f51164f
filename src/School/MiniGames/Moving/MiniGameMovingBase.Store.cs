using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// The board as it is stored: box after box in falling order, the start area last, and their pictures in lists of
/// records. Lists of records can't hold blank ones, so the places of these are noted beside them.
/// </summary>
public abstract partial class MiniGameMovingBase : IStoredHooks
{
    public virtual List<TextureData?> BoxesFront { get; set; } = [];
    public virtual List<TextureData?> BoxesBack { get; set; } = [];

    /// <summary>For each stored box the places of its pictures in <see cref="BoxesItems"/>.</summary>
    public virtual Dictionary<int, List<int>> BoxesItemsRef { get; set; } = [];
    public virtual List<TextureData?> BoxesItems { get; set; } = [];
    public virtual List<Vector2store> BoxPlaces { get; set; } = [];
    public virtual List<int>? BoxFrontSkip { get; set; } = [];
    public virtual List<int>? BoxBackSkip { get; set; } = [];

    /// <summary>Where the pictures lie at the start, counted from the middle of the screen.</summary>
    public virtual List<Vector2store> ItemPlaces { get; set; } = [];

    /// <summary>The start places lie on both sides instead of in a row.</summary>
    public virtual bool IsVerticalPlaced { get; set; }

    public override Task<bool> Run(bool isStandalone, bool isAdmin, bool isTest)
    {
        if (!IsRunning)
            BoxesFromStore();
        return base.Run(isStandalone, isAdmin, isTest);
    }

    public override void Exit()
    {
        if (IsPlaying())
            BoxesToStore();
        base.Exit();
    }

    public override void ExitEndClear()
    {
        base.ExitEndClear();
        foreach (var picture in Boxes.SelectMany(box => box.Items))
            picture.TryDestroyTexture();
    }

    public void BoxesToStore()
    {
        BoxesFront = [];
        BoxesBack = [];
        BoxesItemsRef = [];
        BoxesItems = [];
        BoxPlaces = [];
        foreach (var (index, box) in Boxes.AsEnumerable().Reverse().Index())
        {
            BoxesBack.Add(box.BackImage);
            BoxesFront.Add(box.FrontImage);
            BoxPlaces.Add(box.Place);
            BoxesItemsRef.Add(index, [.. Enumerable.Range(BoxesItems.Count, box.Items.Count)]);
            BoxesItems.AddRange(box.Items);
        }
        BoxFrontSkip = TakeOutBlanks(BoxesFront);
        BoxBackSkip = TakeOutBlanks(BoxesBack);
    }

    /// <summary>What is damaged costs itself alone: the game is played with the rest.</summary>
    public void BoxesFromStore()
    {
        if (BoxesItemsRef is not { Count: > 0 } itemsOf)
            return; // a new game has only its board

        Logger.Log("Boxes unstore...");
        PutBackBlanks(BoxFrontSkip, BoxesFront);
        PutBackBlanks(BoxBackSkip, BoxesBack);
        (BoxFrontSkip, BoxBackSkip) = ([], []); // or the next run would put them back once more

        Boxes = [];
        try
        {
            // older records keep the start area first, and without a place
            var startIsFirst = BoxPlaces.Count < itemsOf.Count;
            var startIsLast = BoxPlaces.Count == itemsOf.Count;
            if (startIsFirst)
                Boxes.Add(new() { Items = ItemsOf(0) });
            var boxes = itemsOf.Count - Boxes.Count;
            for (var i = 0; i < boxes; i++)
            {
                var items = ItemsOf(i + itemsOf.Count - boxes);
                Boxes.Add(
                    startIsLast && i == boxes - 1
                        ? new() { Items = items }
                        : new()
                        {
                            Items = items,
                            BackImage = BoxesBack.ElementAtOrDefault(i) ?? new(),
                            FrontImage = BoxesFront.ElementAtOrDefault(i) ?? new(),
                            Place = BoxPlaces.ElementAtOrDefault(i) ?? new(),
                        }
                );
            }
            if (startIsLast)
                Boxes.Reverse();
        }
        catch (Exception e) when (e is KeyNotFoundException or ArgumentException or NullReferenceException)
        {
            Logger.LogException(e);
        }
        Logger.Log("Boxes unstored");

        List<TextureData> ItemsOf(int box) =>
            BoxesItems.Count == 0 ? [] : [.. itemsOf[box].Select(place => BoxesItems[place] ??= new())];
    }

    /// <summary>Nothing of the copy is the original's, except what the pictures show.</summary>
    public override object Clone()
    {
        var copy = (MiniGameMovingBase)base.Clone();
        copy._allItems = [];
        copy.BoxesFront = [.. TextureUtils.CloneTextureDataList(BoxesFront)];
        copy.BoxesBack = [.. TextureUtils.CloneTextureDataList(BoxesBack)];
        copy.BoxesItems = [.. TextureUtils.CloneTextureDataList(BoxesItems)];
        copy.BoxesItemsRef = BoxesItemsRef.ToDictionary(entry => entry.Key, entry => entry.Value.ToList());
        copy.BoxPlaces = BoxPlaces.CloneVector2StoreList();
        copy.ItemPlaces = ItemPlaces.CloneVector2StoreList();
        copy.BoxFrontSkip = BoxFrontSkip?.ToList();
        copy.BoxBackSkip = BoxBackSkip?.ToList();
        copy.BoxSize = BoxSize?.CloneVector2Store();
        copy.ItemSize = ItemSize?.CloneVector2Store();
        copy.Boxes = Boxes.ConvertAll(box => box.Clone());
        copy.OnCreateAutoPlace = null;
        copy.OnRefreshPlace = copy.OnRefreshBox = null;
        return copy;
    }

    /// <summary>What the record lacks, the reader leaves empty.</summary>
    void IStoredHooks.OnDeserialized()
    {
        BoxesItemsRef ??= [];
        BoxPlaces ??= [];
        ItemPlaces ??= [];
        ItemPlaces.RemoveAll(place => place is null);
    }

    /// <returns>Where they stood, the last first.</returns>
    private static List<int> TakeOutBlanks(List<TextureData?> pictures)
    {
        List<int> places = [];
        for (var i = pictures.Count - 1; i >= 0; i--)
        {
            if (pictures[i] is { IsBlank: false })
                continue;
            pictures.RemoveAt(i);
            places.Add(i);
        }
        return places;
    }

    private static void PutBackBlanks(List<int>? places, List<TextureData?> pictures)
    {
        foreach (var place in places?.AsEnumerable().Reverse() ?? [])
        {
            if (place > pictures.Count)
            {
                Logger.LogWarning("MiniGameMovingBase.SkipRestore что-то пошло не так!");
                return;
            }
            pictures.Insert(place, new());
        }
    }
}
