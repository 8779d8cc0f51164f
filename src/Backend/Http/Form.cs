using System.Globalization;
using Microsoft.AspNetCore.Http.Features;

namespace Zorvishek.Backend.Http;

/// <summary>The fields of a form request. What is missing or is no number refuses the request.</summary>
public sealed class Form(IFormCollection fields)
{
    private const long LargestOfVisitor = 64 * 1024; // sign-in forms are small

    public string this[string name] => fields[name].ToString();

    public bool Has(string name) => fields.ContainsKey(name);

    public int Number(string name) =>
        int.TryParse(this[name], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new Refusal($"В поле «{name}» нужно число.", name);

    public int? OptionalNumber(string name) => this[name] == "" ? null : Number(name);

    public bool Flag(string name) => Number(name) != 0;

    /// <summary>A list sent as name[0], name[1] …</summary>
    public List<string> List(string name)
    {
        List<string> values = [];
        while (fields.TryGetValue($"{name}[{values.Count}]", out var value))
            values.Add(value.ToString());
        return values;
    }

    public List<int> Numbers(string name) =>
        [
            .. List(name)
                .Select(text =>
                    int.TryParse(text, CultureInfo.InvariantCulture, out var value)
                        ? value
                        : throw new Refusal($"В списке «{name}» нужны числа.", name)
                ),
        ];

    public static async ValueTask<Form> BindAsync(HttpContext context)
    {
        if (!context.Request.HasFormContentType)
            return new Form(FormCollection.Empty);

        await RefuseFlood(context);
        var fields = await context.Request.ReadFormAsync(context.RequestAborted);
        context.Features.Get<LoggedRequest>()?.TakeFields(fields);
        return new Form(fields);
    }

    /// <summary>
    /// Any page in a browser on this machine can send a form here. One of hundreds of megabytes is held in memory before
    /// its endpoint looks at the token, so that happens first.
    /// </summary>
    private static async ValueTask RefuseFlood(HttpContext context)
    {
        if (context.Request.ContentLength <= LargestOfVisitor)
            return;
        if (context.Request.Headers.Authorization.Count > 0)
            await Caller.BindAsync(context);
        else if (context.Features.Get<IHttpMaxRequestBodySizeFeature>() is { IsReadOnly: false } size)
            size.MaxRequestBodySize = LargestOfVisitor;
    }
}
