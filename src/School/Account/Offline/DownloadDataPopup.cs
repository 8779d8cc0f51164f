using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Takes two weeks of the current child's lessons along for a time without a network, or deletes them.</summary>
public sealed class DownloadDataPopup : WindowBase, IFrameStep, IDisposable
{
    private readonly IOfflineController _offlineController;
    private readonly ApiService _api;
    private readonly FrameTimes _frames;
    private readonly IPopUp _popUp;
    private readonly StopDownloadConfirmPopup _stopDownloadConfirm;
    private readonly PreloadBar _downloadFill;
    private readonly TextLabel _messageText;
    private readonly PressButton _okButton;
    private readonly PressButton _closeButton;

    public DownloadDataPopup(
        SceneLife life,
        IOfflineController offlineController,
        ApiService api,
        FrameTimes frames,
        IPopUp popUp,
        StopDownloadConfirmPopup stopDownloadConfirm
    )
        : base(life, layout: "DownloadData")
    {
        _offlineController = offlineController;
        _api = api;
        _frames = frames;
        _popUp = popUp;
        _stopDownloadConfirm = stopDownloadConfirm;
        _downloadFill = new(offlineController.WeekPreloadController, Find<HorizontalProgressBar>("_downloadFill"));
        _messageText = Find<TextLabel>("_messageText");
        _okButton = Find<PressButton>("_okButton");
        _okButton.Click += (_, _) => LeavePanel();
        _closeButton = Find<PressButton>("_closeButton");
        _closeButton.Click += (_, _) => stopDownloadConfirm.Open(OnStopConfirmed);
        offlineController.WeekPreloadController.WeeksPreloadBegan += _downloadFill.Begin;
        api.OnNetworkAvailableError += OnNetworkAvailableError;
    }

    /// <summary>What lies on the device has changed.</summary>
    public event Action? Changed;

    private bool IsLoading => _closeButton.Visible;

    public void OnDownloadButton()
    {
        if (!_offlineController.IsUpToDate)
        {
            Show("Уроки текущей и следующей недели загружаются.", fill: 0, isLoading: true);
            ShowSelf();
            _offlineController.StartDownload(OnSuccess, OnError);
            return;
        }
        _popUp.Show(
            new("Удалить", "Вы действительно хотите удалить файлы?")
            {
                Button = "ДА",
                Color = ButtonColor.orange,
                ShowWarning = true,
                OnButton = Delete,
            }
        );
    }

    public void Dispose()
    {
        _offlineController.WeekPreloadController.WeeksPreloadBegan -= _downloadFill.Begin;
        _api.OnNetworkAvailableError -= OnNetworkAvailableError;
        _downloadFill.Dispose();
    }

    void IFrameStep.OnFrame()
    {
        if (IsContentActive)
            _downloadFill.OnFrame(_frames.Delta);
    }

    protected override void ContentDeactivated()
    {
        base.ContentDeactivated();
        _stopDownloadConfirm.LeavePanel();
    }

    /// <summary>What has arrived stays: the next download goes on from there.</summary>
    protected override void OnAppPaused(bool onPause)
    {
        if (!onPause || !IsContentActive)
            return;
        _offlineController.CancelDownload();
        LeavePanel();
    }

    private static string Gigabytes(string label, int megabytes) =>
        megabytes < 0 ? "" : $"\n{label}: {megabytes / 1024f:#0.00} Гб.";

    private void Show(string message, float fill, bool isLoading)
    {
        _messageText.Text = message;
        _downloadFill.FillAmount = fill;
        _okButton.Enabled = !isLoading;
        _closeButton.Visible = isLoading;
        if (!isLoading)
            _stopDownloadConfirm.LeavePanel(); // there is nothing left to stop
    }

    private void OnSuccess()
    {
        Show("Файлы загружены.", fill: 1, isLoading: false);
        Changed?.Invoke();
    }

    private void OnError(bool notEnoughDiskSpace, int freeSpace, int needFreeSpace)
    {
        Logger.LogError("Ошибка загрузки файлов с сервера");
        var message = notEnoughDiskSpace
            ? "Для загрузки контента на Вашем устройстве недостаточно свободной памяти. Пожалуйста, освободите память, "
                + "удалив или перенеся на компьютер часть данных, а затем попробуйте ещё раз.\n"
                + Gigabytes("Свободное место", freeSpace)
                + Gigabytes("Необходимо для загрузки", needFreeSpace)
            : "Загрузка не удалась.";
        Show(message, fill: 0, isLoading: false);
        Changed?.Invoke();
    }

    private void OnNetworkAvailableError()
    {
        if (IsContentActive && IsLoading)
            LeavePanel(); // the download has ended with the network
    }

    private void OnStopConfirmed()
    {
        LeavePanel();
        _offlineController.CancelDownload();
        Delete();
    }

    private void Delete()
    {
        _offlineController.ClearFiles();
        Changed?.Invoke();
    }
}

/// <summary>A download that is stopped begins from nothing the next time.</summary>
public sealed class StopDownloadConfirmPopup : WindowBase
{
    private Action _onConfirm = () => { };

    public StopDownloadConfirmPopup(SceneLife life)
        : base(life, layout: "StopDownload")
    {
        Find<PressButton>("continueButton").Click += (_, _) => LeavePanel();
        Find<PressButton>("cancelButton").Click += (_, _) =>
        {
            LeavePanel();
            _onConfirm();
        };
    }

    public void Open(Action onConfirm)
    {
        _onConfirm = onConfirm;
        ShowSelf();
    }
}
