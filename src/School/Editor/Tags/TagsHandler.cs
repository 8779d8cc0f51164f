using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The tags that the server knows, and tags as one line of text: words with a blank between them.</summary>
public sealed class TagsHandler : IDisposable
{
    private const string NotLoaded = "Тэги не загружены: ";

    private readonly ContentDataRepository _repository;
    private readonly ApiService _api;
    private readonly SaveErrorPopup _messagePopup;
    private Dictionary<string, string>? _allTags;

    public TagsHandler(ContentDataRepository repository, ApiService api, SaveErrorPopup messagePopup)
    {
        _repository = repository;
        _api = api;
        _messagePopup = messagePopup;
        api.LoginSuccess += FirstLoad;
    }

    public enum State
    {
        Loading = 1,
        Loaded = 2,
        Failed = 3,
    }

    public State Status { get; private set; } = State.Failed;

    /// <summary>As the server writes and orders them.</summary>
    public IReadOnlyCollection<string> AllTags => _allTags?.Values ?? (IReadOnlyCollection<string>)[];

    public static string ParseTagsToString(IEnumerable<string>? tags) => string.Join(' ', tags ?? []);

    public static List<string> ParseTagsToList(string? text) =>
        [
            .. (text ?? "")
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Where(tag => !string.IsNullOrWhiteSpace(tag)),
        ];

    /// <summary>Also after each record that may have brought a new tag.</summary>
    public async Task ReloadTags()
    {
        _api.LoginSuccess -= FirstLoad;
        Status = State.Loading;
        try
        {
            var tags = new Dictionary<string, string>();
            foreach (var tag in await _repository.GetAllTags())
                tags.TryAdd(tag.ToUpperInvariant(), tag);
            _allTags = tags;
            Status = State.Loaded;
        }
        catch (Exception failure)
        {
            Status = State.Failed;
            Logger.LogError($"[TagsHandler] Tags loading failed: {failure.Message}");
            _messagePopup.Show(NotLoaded, failure);
        }
    }

    /// <summary>The known ones among them, as the server writes and orders them. None when nobody can tell.</summary>
    public List<string>? ValidateTags(IEnumerable<string> tags)
    {
        if (Status == State.Failed)
        {
            _messagePopup.Show(NotLoaded, "Выполнится поиск без тэгов");
            return null;
        }
        if (_allTags is null)
        {
            Logger.LogError("[TagsHandler] No tags loaded");
            return null;
        }
        var typed = tags.Select(tag => tag.ToUpperInvariant()).ToHashSet();
        return [.. _allTags.Where(known => typed.Contains(known.Key)).Select(known => known.Value)];
    }

    public void Dispose() => _api.LoginSuccess -= FirstLoad;

    private void FirstLoad() => ReloadTags().Unawaited();
}
