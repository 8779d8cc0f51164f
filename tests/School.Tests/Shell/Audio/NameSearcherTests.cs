using System.Threading.Channels;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.Tests.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Shell;

/// <summary>The narrator learns how the current child is called.</summary>
public sealed class NameSearcherTests(ContentSchool school) : IClassFixture<ContentSchool>, IDisposable
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    private readonly string _folder = Directory.CreateTempSubdirectory("names").FullName;

    public void Dispose()
    {
        school.Server.Faults.Clear();
        TestFolder.Delete(_folder);
    }

    [Fact]
    public async Task WhatWasHeardOnceIsHeardWithoutANetwork()
    {
        await Voice("Елка", calm: 1, happy: 0, sad: 3);
        using (var device = new Device(school, _folder))
        {
            device.Choose("ёлка");
            Assert.Null(await device.Found());
            Assert.Equal("Main 1, Sad 3", Tell(await device.Found()));
            var list = Path.Combine(_folder, "UsersLocalData/User1/1.json");
            await Household.Until(() => File.Exists(list) && File.ReadAllText(list).Contains("SpeechType"));
        }

        using (var device = new Device(school, _folder) { IsOnline = false })
        {
            device.Choose("ёлка");
            Assert.Equal("Main 1, Sad 3", Tell(await device.Found()));
            File.Delete(device.Sounds[1].FilePath);
        }

        using (var device = new Device(school, _folder) { IsOnline = false })
        {
            device.Choose("ёлка");
            var found = device.Found();
            while (!found.IsCompleted) // a lost recording is not waited for without end
            {
                device.Clock.Advance(TimeSpan.FromSeconds(0.1));
                await Task.Delay(20, _cancel);
            }
            Assert.Equal("Main 1", Tell(await found));
        }
    }

    [Fact]
    public async Task NobodyIsCalledByAnothersName()
    {
        await Voice("Фома", calm: 1, happy: 1, sad: 1);
        await Voice("Ия", calm: 2, happy: 2, sad: 2);
        using var device = new Device(school, _folder);
        var isLate = new TaskCompletionSource();
        school.Server.RequestLog.Clear();
        school.Server.Faults.Add(
            new Fault
            {
                Key = (int)ApiMethodType.PUPIL_GET_SOUNDS,
                Until = isLate.Task,
                Times = 1,
            }
        );
        school.Server.RequestLog.Clear();
        device.Choose("Фома", id: 1);
        Assert.Null(await device.Found());
        // else the second child's request may come first, and be the one that waits
        await Household.Until(() => school.Server.RequestLog.Of((int)ApiMethodType.PUPIL_GET_SOUNDS).Count == 1);
        var child = device.Choose("Ия", id: 2);
        Assert.Null(await device.Found());
        Assert.Equal("Main 2, Fun 2, Sad 2", Tell(await device.Found()));
        await device.Kept(3);
        isLate.SetResult();
        await Task.Delay(200, _cancel); // what comes of the first child's answer would be found next

        Stub.Set(child, ("Name", "Фома")); // renamed
        Stub.Raise(child, nameof(child.OnInfoUpdated));
        Assert.Null(await device.Found());
        Assert.Equal("Main 1, Fun 1, Sad 1", Tell(await device.Found()));

        // a failed request costs nothing
        await device.Kept(3);
        school.Server.Faults.Add(new Fault { Key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW, Status = 500 });
        Stub.Raise(child, nameof(child.OnInfoUpdated));
        Assert.Equal("Main 1, Fun 1, Sad 1", Tell(await device.Found()));
        await Task.Delay(300, _cancel);
        Assert.Equal(3, device.Sounds.Count(sound => File.Exists(sound.FilePath)));

        Stub.Set(child, ("Name", "Никто"));
        Stub.Raise(child, nameof(child.OnInfoUpdated));
        Assert.Null(await device.Found());
        Assert.Null(await device.Found());
        Assert.Empty(device.Sounds);
    }

    [Theory]
    [InlineData("мАША", "Маша")]
    [InlineData("ЁЖИК", "Ежик")]
    [InlineData("анна-мария", "Анна-мария")]
    [InlineData("я", "Я")]
    [InlineData("  ", "")]
    public void NamesAreComparedInOneForm(string typed, string form) =>
        Assert.Equal(form, NameSearcher.ConvertToLowerAndTurnE(typed));

    private static string Tell(VoicedName? name) =>
        string.Join(
            ", ",
            name!.Sounds.Select(sound => $"{sound.Key} {((SoundClip)sound.Value.Clip!).Length.TotalSeconds:0}")
        );

    /// <param name="calm">Seconds of the recording; 0 for none.</param>
    private async Task Voice(string name, int calm, int happy, int sad)
    {
        var ids = new List<int>();
        foreach (var seconds in (int[])[calm, happy, sad])
        {
            var file = TestSound.Make(Path.Combine(_folder, "made.wav"), seconds);
            var sound = new VoiceItem
            {
                Name = name,
                Extension = ".wav",
                data = File.ReadAllBytes(file),
            };
            ids.Add(seconds == 0 ? 0 : (await school.Store(sound)).ID);
        }
        await school.Staff.CreatePupil(name, ids, []);
    }

    /// <summary>One run of the program.</summary>
    private sealed class Device : IDisposable
    {
        private readonly CurrentCore _current = new(new CrashReports());
        private readonly Channel<VoicedName?> _found = Channel.CreateUnbounded<VoicedName?>();
        private readonly ContentDevice _content;
        private readonly Settings _settings;
        private readonly UsersContentLocalDataSaveLoader _tree;
        private readonly NameSearcher _searcher;

        public Device(ContentSchool school, string folder)
        {
            _content = school.Device(folder);
            var data = new DataFolder(folder);
            _settings = new Settings(data);
            _tree = new(data, _settings, _current, _current, new VideoProgressSaveLoadService(_settings));
            _searcher = new(_content.Api, _content.Cache, _tree, Clock);
            _searcher.NewChildNameFound += name => _found.Writer.TryWrite(name);
        }

        public Clock Clock { get; } = new();

        public bool IsOnline
        {
            set => _content.IsOnline = value;
        }

        public IReadOnlyList<VoiceLocalData> Sounds => _tree.CurrentChild!.VoicesLocalData.SoundsLocalData;

        public IChild Choose(string name, int id = 11)
        {
            var child = Stub.Of<IChild>(("ID", id), ("Name", name), ("Courses", new List<ICourse>()));
            var user = Stub.Of<IUser>(("ID", 1), ("CurrentChild", child));
            _current.ChangeUser(user);
            Stub.Raise(user, nameof(user.CurrentChildChanged));
            return child;
        }

        public Task<VoicedName?> Found() =>
            _found.Reader.ReadAsync(_cancel).AsTask().WaitAsync(TimeSpan.FromMinutes(1), _cancel);

        public async Task Kept(int count)
        {
            for (var left = 500; Sounds.Count != count && left > 0; left--)
                await Task.Delay(20, _cancel);
            Assert.Equal(count, Sounds.Count);
        }

        public void Dispose()
        {
            _searcher.Dispose();
            _tree.Dispose();
            _settings.Dispose();
            _content.Dispose();
        }
    }
}
