using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>When the computer's clock has been ahead and is set right, waits would last until that date. So all times that are yet to come go back with it.</summary>
static class Dates
{
    /// <summary>Since 1970. What is greater is a unit's id, or counts milliseconds.</summary>
    const long LatestSecond = 2_600_000_000;

    /// <param name="saved">Changed, and returned.</param>
    /// <param name="by">Seconds.</param>
    public static JsonObject TurnBack(JsonObject saved, long now, long by)
    {
        Turn(saved);
        return saved;

        void Turn(JsonNode? node)
        {
            if (node is JsonObject members)
            {
                foreach (var (name, value) in members.ToArray())
                    if (Earlier(value) is { } time) members[name] = time;
                    else Turn(value);
            }
            else if (node is JsonArray list)
            {
                for (var i = 0; i < list.Count; i++)
                    if (Earlier(list[i]) is { } time) list[i] = time;
                    else Turn(list[i]);
            }
        }

        long? Earlier(JsonNode? value) =>
            value is not JsonValue number || !number.TryGetValue(out long time) ? null
            : time > now && time < LatestSecond ? time - by
            : time > now * 1000 && time < LatestSecond * 1000 ? time - by * 1000 : null;
    }
}
