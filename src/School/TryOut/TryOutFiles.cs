/*
 * Tries picking a picture and a sound from disk, picking a sound from the browser, and entering
 * tags. The constructor does all the wiring: file inputs get the dialogs, tag fields get their
 * handler, and results are written to labels. Work that takes time goes through Run.
 */
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Editor;
using Zorvishek.School.Shell;

namespace Zorvishek.School;

/// <summary>Files of one's own, and tags with their suggestions.</summary>
public sealed class TryOutFiles : EditorPage
{
    public TryOutFiles(
        SceneLife life,
        Clock clock,
        IFileDialogs dialogs,
        SaveErrorPopup error,
        TagsHandler tags,
        SoundBrowserView sounds
    )
        : base(life, "TryOutFiles")
    {
        var path = Find<FileInputController>("_picturePath");
        path.Construct(dialogs);
        _ = new ImagePathObserver(path, Find<PictureBox>("_picture"), life, error);

        var sound = Find<FileInputController>("_soundPath");
        sound.Construct(dialogs);
        // A null clip means that loading failed and is told in words. Otherwise the length is
        // shown, 2.46 seconds being rounded to one decimal.
        sound.PathChanged += file =>
            Run(async ended =>
            {
                var clip = await SoundUploader.Load(file, clock, ended);
                Find<TextLabel>("_sound").Text = clip is null
                    ? "Звук не загрузился."
                    : $"{clip.Length.TotalSeconds:0.0} с";
            });

        // When the browser gives back nothing, the label is emptied and does not keep the former
        // name.
        Find<PressButton>("PickButton").Click += (_, _) =>
            Run(async _ => Find<TextLabel>("_sound").Text = (await sounds.Pick())?.Name ?? "");

        foreach (var id in (string[])["_search", "_tags"])
        {
            var field = Find<TagsInputField>(id);
            field.Construct(tags);
            // Null stands for "without tags" and gets its own text. Both fields write to the same
            // label, so it shows whichever was entered last.
            field.TagsEntered += entered =>
                Find<TextLabel>("_entered").Text = entered is null ? "Без тэгов" : string.Join(", ", entered);
        }
    }
}
