using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.LocalStore;

public sealed class ContentCacheTests(ContentSchool school) : IClassFixture<ContentSchool>, IDisposable
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    private readonly ContentDevice _device = school.Device(Guid.NewGuid().ToString());

    public void Dispose()
    {
        school.Server.Faults.Clear();
        _device.Dispose();
    }

    [Fact]
    public async Task ManyIdsTravelInBatchesAndOnlyOnce()
    {
        var ids = (await school.StorePictures(31)).Select(p => p.ID).ToList();
        school.Server.RequestLog.Clear();

        var records = await Soon(_device.Cache.Load([.. ids, -1, 0, ids[3]]));

        Assert.Equal([.. ids, ids[3]], records.Select(r => r!.ID));
        Assert.Equal([15, 15, 1], school.Asked().Batches);

        school.Server.RequestLog.Clear();
        await Soon(_device.Cache.Load(ids));
        Assert.Empty(school.Asked().Sent);

        _device.IsOnline = false;
        Assert.Equal(ids, (await Soon(_device.Cache.Load(ids))).Select(r => r!.ID));
    }

    [Fact]
    public async Task TwoCallersOfOneRecordShareItsRequest()
    {
        var picture = (await school.StorePictures(1))[0];
        school.Server.RequestLog.Clear();
        school.Server.Faults.Add(new Fault { Key = 210, Delay = TimeSpan.FromMilliseconds(100) });

        var both = await Soon(Task.WhenAll(_device.Cache.Load(picture.ID), _device.Cache.Load(picture.ID)));

        Assert.Same(both[0], both[1]);
        Assert.Single(school.Asked().Batches);
        Assert.NotSame(both[0], await Soon(_device.Cache.Load(picture.ID))); // finished records are not kept
    }

    [Fact]
    public async Task AGameComesWithItsPictures()
    {
        var pictures = await school.StorePictures(4);
        var game = await school.Store(new Memory { Pictures = pictures, BackSideCard = pictures[1] });

        var loaded = (Memory)(await Soon(_device.Cache.Load(game.ID)))!;
        Assert.Equal(pictures.Select(p => p.data), loaded.Pictures.Select(p => p.data));
        Assert.Same(loaded.Pictures[1], loaded.BackSideCard);

        var ignoring = (Memory)(await Soon(_device.Cache.Load(game.ID, typeof(TextureData))))!;
        Assert.Equal(pictures.Select(p => p.ID), ignoring.Pictures.Select(p => p.ID));
        Assert.All(ignoring.Pictures, placeholder => Assert.Null(placeholder.data));
        Assert.NotNull(ignoring.BackSideCard!.data);

        var alone = await Soon(_device.Cache.Load(game.ID, new LoadOptions { DownloadChildContentData = false }));
        Assert.Equal(nameof(Memory.BackSideCard), alone!.SerializationMembers[pictures[1].ID]);
    }

    [Fact]
    public async Task AGameKnowsWhatHasNotArrived()
    {
        var pictures = await school.StorePictures(2);
        var game = await school.Store(new Memory { Pictures = pictures, BackgroundTexture = pictures[0] });
        var bare = await school.Store(new Memory { BackgroundTexture = pictures[0] });
        Assert.False(((Memory)(await Soon(_device.Cache.Load(game.ID)))!).IsIncomplete);
        await Soon(_device.Cache.Load(bare.ID));

        _device.IsOnline = false; // pictures that belong in a game have no files of their own in the cache
        Assert.True(((Memory)(await Soon(_device.Cache.Load(game.ID)))!).IsIncomplete);
        Assert.False(((Memory)(await Soon(_device.Cache.Load(bare.ID)))!).IsIncomplete);
    }

    [Fact]
    public async Task RecordsThatAreTooMuchForOneAnswerComeOneByOne()
    {
        var photo = new byte[8_000_000];
        new Random(3).NextBytes(photo);
        var pictures = new List<TextureData>();
        for (var i = 0; i < 7; i++)
            pictures.Add(await school.Store(new TextureData { Name = "Фото", data = photo }));

        var loaded = await Soon(_device.Cache.Load([.. pictures.Select(picture => picture.ID)]));

        Assert.Equal(pictures.Count, loaded.Count);
        Assert.All(loaded, picture => Assert.Equal(photo, ((TextureData)picture!).data));
    }

    [Fact]
    public async Task ARecordInsideItselfIsReady()
    {
        var first = await school.Store(new Memory());
        var second = await school.Store(new Memory { BackSideCard = new() { ID = first.ID } });
        first.BackSideCard = new() { ID = second.ID };
        first.FrontSideCard = new() { ID = first.ID };
        await school.Update(first);

        var records = await Soon(_device.Cache.Load([first.ID, second.ID]));

        Assert.Equal([first.ID, second.ID], records.Select(r => r!.ID));
        Assert.Null(((Memory)records[0]!).FrontSideCard);
    }

    [Fact]
    public async Task ADamagedCopyIsReplaced()
    {
        var picture = (await school.StorePictures(1))[0];
        await Soon(_device.Cache.Load(picture.ID));
        var path = _device.Folder.PathOf(picture.ID);
        var whole = File.ReadAllBytes(path);
        File.WriteAllBytes(path, whole[..^20]);

        _device.IsOnline = false;
        Assert.Null(await Soon(_device.Cache.Load(picture.ID)));

        _device.IsOnline = true;
        Assert.Equal(picture.data, ((TextureData)(await Soon(_device.Cache.Load(picture.ID)))!).data);
        Assert.Equal(whole, File.ReadAllBytes(path));
    }

    [Fact]
    public async Task WhatCantBeHadLeavesAGapOrNothing()
    {
        var picture = (await school.StorePictures(1))[0];

        Assert.Single(await Soon(_device.Cache.Load([999_999, picture.ID])));
        var gaps = await Soon(_device.Cache.Load([999_999, picture.ID], new LoadOptions { AllowNulls = true }));
        Assert.Equal([null, picture.ID], gaps.Select(r => r?.ID));

        school.Server.Faults.Add(new Fault { Key = 210, Drop = true });
        Assert.Empty(await Soon(_device.Cache.Load([picture.ID])));
        Assert.DoesNotContain( // a lost network is no crash
            TestLog.Lines,
            line => line.Kind is LogKind.Exception && line.Text.Contains($"ids {picture.ID}", StringComparison.Ordinal)
        );
    }

    [Fact]
    public async Task ClearingAnswersEveryCaller()
    {
        var ids = (await school.StorePictures(20)).Select(p => p.ID).ToList();
        school.Server.Faults.Add(new Fault { Key = 210, Delay = TimeSpan.FromMilliseconds(5) });
        var random = new Random(7);
        for (var order = 0; order < 50; order++)
        {
            var waiting = new List<Task<IReadOnlyList<ContentData?>>>();
            for (var step = 0; step < 8; step++)
            {
                if (random.Next(4) == 0)
                    _device.Cache.Clear();
                else
                    waiting.Add(_device.Cache.Load([.. ids.Where(_ => random.Next(3) == 0)]));
                if (random.Next(2) == 0)
                    await Task.Delay(random.Next(6), _cancel);
                foreach (
                    var picture in waiting.Where(w => w.IsCompleted).SelectMany(w => w.Result).OfType<TextureData>()
                )
                    picture.TryDestroyTexture();
            }
            await Soon(Task.WhenAll(waiting));
        }
        Assert.Equal(ids, (await Soon(_device.Cache.Load(ids))).Select(r => r!.ID));
    }

    [Fact]
    public async Task AVoicedNameLeadsToItsRecordings()
    {
        var voice = await school.Store(
            new VoiceItem(NameVariants.Sad)
            {
                Name = "Зоря",
                Extension = ".ogg",
                data = [1, 2, 3],
            }
        );
        await school.Staff.CreatePupil("Зоря", [0, 0, voice.ID], ["Зорюшка", "Зоря"]);

        var name = await school.Staff.GetPupil("Зорюшка", _cancel);
        var sound = (VoiceItem)(await Soon(_device.Cache.Load(name!.SoundsIDs)))[0]!;

        Assert.Equal(["Зорюшка"], name.NamesToMatch);
        Assert.Equal(NameVariants.Sad, sound.SpeechType);
        Assert.Equal(voice.data, File.ReadAllBytes(sound.FilePath!));

        await school.Staff.DeletePupil("Зоря");
        Assert.Null(await school.Staff.GetPupil("Зоря", _cancel));
    }

    [Fact]
    public void TheHashIsThatOfTheText()
    {
        var stored = new byte[50_000];
        new Random(1).NextBytes(stored);

        Assert.Equal(
            GameDataRequestData.GetMd5Hash(Convert.ToBase64String(stored)),
            GameDataRequestData.GetMd5Hash(stored)
        );
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", GameDataRequestData.GetMd5Hash("abc"));
    }

    /// <summary>Nobody waits for ever.</summary>
    private static Task<T> Soon<T>(Task<T> load) => load.WaitAsync(TimeSpan.FromMinutes(1));
}
