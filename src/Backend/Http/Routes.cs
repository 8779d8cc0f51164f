namespace Zorvishek.Backend.Http;

/// <summary>The number by which the client's endpoint table knows an endpoint.</summary>
public sealed record EndpointKey(int Number);

public static class Routes
{
    public static void Get(this IEndpointRouteBuilder routes, int key, string path, Delegate answer) =>
        routes.MapGet(path, answer).WithMetadata(new EndpointKey(key));

    public static void Post(this IEndpointRouteBuilder routes, int key, string path, Delegate answer) =>
        routes.MapPost(path, answer).WithMetadata(new EndpointKey(key));
}
