using System.Globalization;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>
/// Corrects saved times when the computer's clock was ahead and has been set right: times in the future are moved back with it. Otherwise a wait
/// would last until the wrong date.
/// </summary>
static class Dates
{
    /// <summary>
    /// Times in seconds since 1970 are below this. The number itself stands for "never" and the like; anything above it is a unit's id, or a time in milliseconds.
    /// </summary>
    const long LatestSecond = int.MaxValue;

    /// <summary>How a <see cref="DateTimeOffset"/> is saved.</summary>
    const string Written = "yyyy-MM-dd'T'HH:mm:ss.FFFFFFFzzz";

    /// <param name="saved">The state whose times are changed; it is also returned.</param>
    /// <param name="by">The number of seconds to move them back by.</param>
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

        JsonNode? Earlier(JsonNode? value)
        {
            if (value is not JsonValue one) return null;
            if (one.TryGetValue(out long time))
                return time > now && time < LatestSecond ? time - by
                    : time > now * 1000 && time < LatestSecond * 1000 ? time - by * 1000 : null;
            return one.TryGetValue(out string? text) && DateTimeOffset.TryParseExact(text, Written, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
                && date.ToUnixTimeSeconds() > now ? JsonValue.Create(date.AddSeconds(-by)) : null;
        }
    }
}
