using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The server gives gifts, lessons and rooms to the child that it was last told of.</summary>
public sealed partial class ApiService
{
    /// <summary>Nobody may tell the server of another child while a room is under way.</summary>
    private readonly SemaphoreSlim _childTurn = new(1);

    /// <summary>0 while nobody knows: an answer was lost, or a child may have been chosen without a network.</summary>
    private int _childOnServer;

    /// <summary>Who studies on this device, and in which course.</summary>
    public Func<(int Child, CourseID Course)?> WhoStudies { get; set; } = () => null;

    /// <exception cref="RequestException">The server may have another child now, and is told before that matters.</exception>
    public async Task TellWhoStudies()
    {
        using var turn = await TakeChildTurn();
        await TellStudent();
    }

    /// <summary>For what names no child.</summary>
    private async Task<T?> SendForCurrentChild<T>(ApiMethodType key, Form? form, CancellationToken cancel)
        where T : class
    {
        await MakeStudentKnown(cancel);
        return await SendFor<T>(_childOnServer, key, form, cancel);
    }

    /// <summary>
    /// A choice of a child that nobody waits for any more may reach a busy server late: it is told with each request whom
    /// that is about.
    /// </summary>
    private Task<T?> SendFor<T>(int child, ApiMethodType key, Form? form = null, CancellationToken cancel = default)
        where T : class => Send(ComposeFor(child, key, form), answer => answer.Data.ToResponse<T>(), cancel);

    private RequestHelper ComposeFor(int child, ApiMethodType key, Form? form = null)
    {
        var request = Compose(key, form);
        return child == 0
            ? request
            : request with
            {
                Headers = request.Headers.Append(new("Child-Id", $"{child}")).ToDictionary(),
            };
    }

    private async Task MakeStudentKnown(CancellationToken cancel)
    {
        if (_childOnServer != 0)
            return;
        using var turn = await TakeChildTurn(cancel);
        if (_childOnServer == 0) // else another one has just been chosen
            await TellStudent();
    }

    private async Task TellStudent()
    {
        if (WhoStudies() is not var (child, course))
            return;
        var answer = await TellCurrentChild(child);
        answer.ThrowIfRefused();
        if (answer?.Data?.CurrentCourseId == course)
            return;
        try
        {
            await SendRequest<BaseResponse>(
                ApiMethodType.SET_CURRENT_COURSE,
                new Form { { "main", course.main }, { "course_id", course.course_id } }
            );
        }
        catch (RequestException e) when (e.IsRefused) { } // that programme is gone: the child is known all the same
        catch
        {
            _childOnServer = 0;
            throw;
        }
    }

    private async Task<Response<ChildAnswer>?> TellCurrentChild(int id)
    {
        _childOnServer = 0;
        var form = new Form { { "current_child_id", id } };
        var answer = await SendRequest<Response<ChildAnswer>>(ApiMethodType.SET_CURRENT_CHILD, form);
        _childOnServer = answer?.Success == true ? id : 0;
        return answer;
    }

    private async Task<IDisposable> TakeTurnOf(int childId, CancellationToken cancel = default)
    {
        var turn = await TakeChildTurn(cancel);
        if (_childOnServer == childId)
            return turn;
        turn.Dispose();
        throw new RequestException("The server would take the room for another child's.");
    }

    private async Task<IDisposable> TakeChildTurn(CancellationToken cancel = default)
    {
        await _childTurn.WaitAsync(cancel);
        return new ChildTurn(_childTurn);
    }

    private sealed class ChildTurn(SemaphoreSlim turn) : IDisposable
    {
        public void Dispose() => turn.Release();
    }
}
