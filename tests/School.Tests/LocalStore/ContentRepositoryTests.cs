using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.LocalStore;

public sealed class ContentRepositoryTests(ContentSchool school) : IClassFixture<ContentSchool>, IDisposable
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    private readonly ContentDevice _device = school.Device(Guid.NewGuid().ToString());

    private ContentDataRepository Repository => _device.Repository;

    public void Dispose()
    {
        school.Server.Faults.Clear();
        _device.Dispose();
    }

    [Fact]
    public async Task ANewPictureReservesItsIdFirst()
    {
        school.Server.RequestLog.Clear();
        var picture = Picture("ёж", "лес", "Звери");

        var id = await Repository.Create(picture);

        var requests = school.Server.RequestLog.All;
        Assert.Equal([ApiMethodType.GAME_DATA_STORE, ApiMethodType.GAME_DATA_UPDATE], Keys(requests));
        var (reserved, stored) = (requests[0].Fields, requests[1].Fields);
        Assert.Equal(("EmptyContentData", "ContentData"), (reserved["hash"], reserved["meta_tag_names"]));
        Assert.DoesNotContain("name", reserved.Keys);
        Assert.Equal(("ёж", $"{id}"), (stored["name"], stored["game_data_id"]));
        Assert.Equal(("лес,Звери", "ContentData,TextureData"), (stored["tag_names"], stored["meta_tag_names"]));

        var read = await Repository.GetByID<TextureData>(id);
        Assert.Equal((id, "ёж"), (read!.ID, read.Name));
        Assert.Equal(picture.data, read.data);
        await Assert.ThrowsAsync<InvalidCastException>(() => Repository.GetByID<SoundData>(id));
    }

    [Theory]
    [InlineData(ApiMethodType.GAME_DATA_STORE, 1)]
    [InlineData(ApiMethodType.GAME_DATA_UPDATE, 2)] // is sent again after a failure
    public async Task WhatWasNotStoredStaysNew(ApiMethodType refused, int times)
    {
        var picture = Picture("волк");
        school.Server.Faults.Add(
            new Fault
            {
                Key = (int)refused,
                Status = 422,
                Times = times,
            }
        );

        await Assert.ThrowsAsync<RequestException>(() => Repository.Create(picture));
        Assert.True(picture.IsBlank);
        Assert.True(await Repository.Create(picture) > 0);
    }

    [Fact]
    public async Task RecordsAreFoundByTheirTagsUntilTheyAreDeleted()
    {
        var both = await Repository.Create(Picture("лиса", "Рыжий", "хвост"));
        var one = await Repository.Create(Picture("морковь", "рыжий"));
        await Repository.Create(new SoundData { Name = "лиса", tags = ["рыжий", "хвост"] });

        Assert.Equal([(both, "лиса")], await Names("хвост", "рыжий"));
        Assert.Equal([(both, "лиса"), (one, "морковь")], await Names("рыжий"));
        var any = await Repository.GetByTags<TextureData>(
            ["хвост", "рыжий"],
            TextureData.MetaTags,
            false,
            false,
            _cancel
        );
        Assert.Equal([both, one], any.Select(picture => picture.ID));
        Assert.Contains("хвост", await Repository.GetAllTags());

        var fox = (await Repository.GetAllOfType<TextureData>(["хвост"], _cancel)).Single();
        (fox.Name, fox.tags) = ("лисица", ["рыжий"]);
        await Repository.Update(fox);
        Assert.Empty(await Names("хвост"));

        await Repository.Delete(both);
        Assert.Equal([(one, "морковь")], await Names("рыжий"));
        await Assert.ThrowsAsync<RequestException>(() => Repository.Update(fox));
    }

    private static IEnumerable<ApiMethodType> Keys(IEnumerable<LoggedRequest> requests) =>
        requests.Select(request => (ApiMethodType)request.Key);

    private static TextureData Picture(string name, params List<string> tags) =>
        new()
        {
            Name = name,
            tags = tags,
            data = [1, 2, 3],
        };

    private Task<IReadOnlyList<(int, string)>> Names(params string[] tags) =>
        Repository.GetAll_IDandNames_ofType<TextureData>(tags, _cancel);
}
