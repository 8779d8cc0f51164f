using System.Diagnostics.CodeAnalysis;

namespace Zorvishek.School.WebApi;

public static class BaseResponseExtensions
{
    /// <summary>
    /// An answer can arrive whole and still say no. Whoever is about to tell the user "done" asks here first.
    /// </summary>
    /// <exception cref="RequestException">
    /// The server refused, then <see cref="RequestException.Refusal"/> holds its reasons; or what came was no answer.
    /// </exception>
    public static void ThrowIfRefused([NotNull] this BaseResponse? answer)
    {
        if (answer is null)
            throw RequestException.Unreadable();
        if (!answer.Success)
            throw RequestException.Refused(answer);
    }

    /// <summary>
    /// Hands the body of a failed request to <paramref name="handler"/> and goes on; none when no answer came. Failures
    /// of other kinds pass through.
    /// </summary>
    public static async Task Catch<T>(this Task source, Action<T?> handler)
        where T : class
    {
        try
        {
            await source;
        }
        catch (RequestException e)
        {
            handler(e.Response.ToResponse<T>());
        }
    }
}
