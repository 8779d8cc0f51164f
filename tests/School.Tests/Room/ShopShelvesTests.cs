using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>What the shop offers a child that owns something, with the program's own things.</summary>
public sealed class ShopShelvesTests
{
    [Theory]
    [InlineData("chair_1", "chair_1 stands", ShopOffer.Nothing)]
    [InlineData("chair_1", "chair_1 waits", ShopOffer.TakeBack)]
    [InlineData("chair_2", "chair_1 stands", ShopOffer.Buy)]
    [InlineData("window_1", "window_1 stands", ShopOffer.Buy)] // again and again
    [InlineData("curtain_1", "curtain_1 waits", ShopOffer.TakeBack)]
    [InlineData("floor_2", "floor_2 waits", ShopOffer.TakeBack)]
    [InlineData("bed_2", "bed_1 stands", ShopOffer.Nothing)] // one bed, one door, one of each kind of pets
    [InlineData("bed_2", "bed_1 waits", ShopOffer.Buy)]
    [InlineData("door_2", "door_1 stands", ShopOffer.Nothing)]
    [InlineData("cat_2", "cat_1 stands", ShopOffer.Nothing)]
    [InlineData("cat_2", "dog_1 stands", ShopOffer.Buy)]
    [InlineData("cat_eat_01", "cat_1 stands", ShopOffer.Buy)]
    [InlineData("cat_eat_01", "cat_1 waits", ShopOffer.Nothing)] // nobody is there to eat it
    [InlineData("cat_eat_01", "dog_1 stands", ShopOffer.Nothing)]
    public async Task OffersFitWhatTheChildHas(string thing, string owned, ShopOffer offer)
    {
        var storage = new RoomStorage();
        var life = new RoomLife(new RoomPaths(new DataFolder("unused")), []);
        life.Init();
        var codec = new RecordCodec(new RecordClasses(typeof(RoomStore).Assembly));
        var store = new RoomStore(Stub.Of<ICurrentCoreGetter<IChild>>(), storage, life, codec);
        await store.LoadPrototypes(TestContext.Current.CancellationToken);

        var (name, where) = (owned.Split(' ')[0], owned.Split(' ')[1]);
        var kind = store.FindPrototype(name)!;
        if (kind.Subcategory == (int)RoomObjectSubCategory.RepairsFloor)
        {
            storage.StoreFloorOrWall(kind, 1);
        }
        else
        {
            var made = kind.CreateIRoomObject(RoomObjectVisualType.None, null, createVisuals: false);
            store.BuyPrototype(kind);
            if (where == "stands")
                storage.AddObject(made);
            else
                storage.AddRemovedObject(made);
        }

        var shelves = new ShopShelves(store, storage, life);
        shelves.Fill();
        Assert.Equal(offer, shelves.OfferOf(shelves.Items.Single(item => item.InnerName == thing)));
    }
}
