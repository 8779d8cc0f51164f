namespace Zorvishek.School.WebApi;

/// <summary>The names are the verbs that are sent.</summary>
public enum RequestType
{
    POST,
    GET,
    PATCH,
    DELETE,
}
