using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>Texts and lists for reading, and the small things that a parent or child reports.</summary>
public sealed partial class ApiService
{
    private static readonly TimeSpan _countryTimeout = TimeSpan.FromSeconds(5);

    public Task<Response<IReadOnlyList<VersionResponse>>?> GetVersion(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<VersionResponse>>>(ApiMethodType.CHECK_VERSION, cancel: cancel);

    public Task<DataDayBonus?> GetDailyAwards(CancellationToken cancel = default) =>
        SendRequest<DataDayBonus>(ApiMethodType.GET_BONUSES, cancel: cancel);

    /// <summary>Takes today's bonus.</summary>
    public Task<BaseResponse?> CheckDailyAwards() => SendRequest<BaseResponse>(ApiMethodType.GET_CHECK_DAILY_BONUS);

    public Task<BaseResponse?> SetHintsAsShowed() => SendRequest<BaseResponse>(ApiMethodType.SET_SHOWED_HINTS);

    public Task<Response<IReadOnlyList<InstructionData>>?> GetInstructions(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<InstructionData>>>(ApiMethodType.INSTRUCTION_GET_ALL, cancel: cancel);

    public Task<Response<IReadOnlyList<AskAndAnswerData>>?> GetAskAndAnswers(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<AskAndAnswerData>>>(ApiMethodType.ASK_AND_ANSWERS_GET_ALL, cancel: cancel);

    public Task<Response<IReadOnlyList<AgeGroupsProgramsData>>?> GetAgeGroups(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<AgeGroupsProgramsData>>>(ApiMethodType.GET_AGE_GROUPS, cancel: cancel);

    /// <summary>Where the asker is, in two letters. Nothing if the service can't tell, or not within a few seconds.</summary>
    public async Task<string> GetCountry(CancellationToken cancel = default)
    {
        await ServerStarted.WaitAsync(cancel); // it may be the country service too
        var address = _settings.Servers.CountryService;
        var request = new RequestHelper
        {
            Uri = address.StartsWith('/') ? _settings.ServerUrl + address : address,
            Timeout = _countryTimeout,
        };
        try
        {
            return await Send(request, answer => answer.Data.ToResponse<CountryResponse>()?.Country ?? "", cancel);
        }
        catch (RequestException)
        {
            return "";
        }
    }

    public Task<Response<IReadOnlyList<Region>>?> GetRegions(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<Region>>>(ApiMethodType.GET_REGIONS, cancel: cancel);

    public Task<Response<string>?> GetPrivacyPolicy(CancellationToken cancel = default) =>
        SendRequest<Response<string>>(ApiMethodType.GET_PRIVACY_POLICY, cancel: cancel);

    /// <summary>The user agreement.</summary>
    public Task<Response<string>?> GetLicense(CancellationToken cancel = default) =>
        SendRequest<Response<string>>(ApiMethodType.GET_LICENSE, cancel: cancel);

    public Task<BaseResponse?> SendSupport(string subject, string message, string category) =>
        SendRequest<BaseResponse>(
            ApiMethodType.USER_SUPPORT,
            new Form
            {
                { "subject", subject },
                { "message", message },
                { "category", category },
            }
        );

    public Task<BaseResponse?> RateApp(int mark) =>
        SendRequest<BaseResponse>(ApiMethodType.RATE_APPLICATION, new Form { { "mark", mark } });
}
