using System.Text.Json;

namespace Zorvishek.Backend.Http;

/// <summary>GameDataId goes as game_data_id. What begins small is already spelled as it is sent.</summary>
internal sealed class WireNames : JsonNamingPolicy
{
    public override string ConvertName(string name) => char.IsLower(name[0]) ? name : SnakeCaseLower.ConvertName(name);
}
