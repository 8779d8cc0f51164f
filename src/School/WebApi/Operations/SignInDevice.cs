namespace Zorvishek.School.WebApi;

/// <summary>What every sign-in tells of the device.</summary>
/// <param name="Token">For its push messages.</param>
/// <param name="AppsflyerId">Where the installation came from; the staff sends "0".</param>
public sealed record SignInDevice(
    string Token,
    string OsFamily,
    string OsVersion,
    string Name,
    string AppsflyerId = ""
);
