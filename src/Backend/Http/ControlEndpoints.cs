namespace Zorvishek.Backend.Http;

/// <summary>
/// For work on screens: <c>curl -X POST 'localhost:5180/switches?key=71&amp;status=500&amp;times=2'</c> sets a fault,
/// <c>curl -X DELETE localhost:5180/switches</c> clears them all, <c>curl localhost:5180/requests</c> shows the log.
/// </summary>
public static class ControlEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/switches", Add);
        routes.MapDelete("/switches", (Faults faults) => faults.Clear());
        routes.MapGet("/requests", (RequestLog log) => string.Join('\n', log.All));
    }

    private static string Add(
        Faults faults,
        int? key,
        string? path,
        int? status,
        string? page,
        int? times,
        double? delay,
        bool? drop,
        int? cutAfter,
        int? bytesPerSecond
    )
    {
        var fault = new Fault
        {
            Key = key,
            Path = path,
            Status = status,
            Page = page,
            Times = times ?? int.MaxValue,
            Delay = TimeSpan.FromSeconds(delay ?? 0),
            Drop = drop ?? false,
            CutAfter = cutAfter,
            BytesPerSecond = bytesPerSecond,
        };
        faults.Add(fault);
        return fault.ToString();
    }
}
