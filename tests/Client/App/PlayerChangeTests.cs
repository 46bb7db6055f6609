using System.Collections;
using System.Reflection;
using Mox.Engine;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.App;

/// <summary>Everything that the managers keep about one player has to be gone when another logs in.</summary>
public sealed class PlayerChangeTests : PlayedTests
{
    const long First = 7, Second = 8;

    /// <summary>What may stay when the player changes: it belongs to the program or to a place. The number of coroutines differs from frame to frame.</summary>
    static readonly string[] mayStay =
    [
        "AudioManager.", "CoroutineMgr.", "ResourceMgr.", "GameDataMgr.animationRepeats", "LoginActMgr.configDataDic",
        "LoginActMgr.dataHaveInit", "PetMgr.m_AddFirstPetData", "ChatBubbleController._lastShowTime", "Button.HasMetSomebody", "PlaceChange.clearers", "RaidDropMgr.",
        "WorldMapMgr.worldTimingRaidList",
    ];

    /// <summary>
    /// If this test names something new, make its manager forget it, with <see cref="PlayerChange.Clears"/>. Only what doesn't belong to a player may join the list above.
    /// </summary>
    [Fact]
    public void Nothing_of_one_player_is_left_when_another_logs_in()
    {
        Data.UpdateCacheUid(Second);
        game.WalkIn();
        game.Restart();
        Data.UpdateCacheUid(First);
        game.Prepare("""
            { "Hero": { "level": 5 }, "Saved": { "Bag": { "FreeGold": 150, "Items": "1001,5;1705,3;40001,9" },
              "House": { "Furniture": [ { "furnitureId": 7, "unitId": 5000000007, "itemId": 4101, "x": 6, "z": -3, "hp": -1 } ] },
              "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 50, "hunger": 60, "state": 2 } } } }
            """);
        game.WalkIn();
        Live();
        Data.LogOut();
        game.Find("Login");
        Data.UpdateCacheUid(Second);
        game.WalkIn();
        var kept = Kept();
        game.Restart();
        game.WalkIn();
        var own = Kept();
        var left = from entry in kept
                   where !mayStay.Any(name => entry.Key.StartsWith(name, StringComparison.Ordinal)) && IsLeft(entry.Value, own.GetValueOrDefault(entry.Key))
                   select $"{entry.Key}: {entry.Value} instead of {own.GetValueOrDefault(entry.Key)}";
        Assert.Equal("", string.Join("\n", left));
    }

    static bool IsLeft(object now, object? own) => now is int count ? count > (int)(own ?? 0) : own != null && !now.Equals(own);

    void Live()
    {
        foreach (var key in new[] { Key.I, Key.K, Key.G, Key.B, Key.C, Key.T, Key.Q, Key.X, Key.Enter })
        {
            game.Press(key);
            game.Play(0.7);
            game.Press(Key.Escape);
            game.Play(0.7);
        }
        game.TravelTo(23000104);
        game.Play(2);
        game.Hold(Key.E, 2);
        game.TravelTo(23000201);
        game.Play(3);
        foreach (var key in new[] { (Key)'1', (Key)'2', Key.Space }) game.Hold(key, 1);
    }

    /// <summary>How many entries each collection of each manager has, and the values of its flags and texts.</summary>
    static Dictionary<string, object> Kept()
    {
        const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var client = typeof(GameDataMgr).Assembly;
        var (kept, seen) = (new Dictionary<string, object>(), new HashSet<object>(ReferenceEqualityComparer.Instance));
        foreach (var type in client.GetTypes().Where(type => !type.ContainsGenericParameters))
            if ((type.GetField("instance", Own | BindingFlags.Static) ?? type.BaseType?.GetField("instance", Own | BindingFlags.Static))?.GetValue(null) is { } manager)
                Add(manager.GetType().Name, manager, 5);
        return kept;

        void Add(string path, object? value, int depth)
        {
            if (value is bool or string or Enum) kept[path] = $"{value}";
            else if (value is IEnumerable and not (Array or EngineObject) && value.GetType().GetProperty("Count") is { } count) kept[path] = (int)count.GetValue(value)!;
            else if (value is not (null or Delegate or EngineObject or BaseUnit) && value.GetType() is var type && type.Assembly == client && type.Namespace != "Jq.ConfigGen"
                && depth > 0 && (type.IsValueType || seen.Add(value)))
                for (; type != null && type != typeof(object); type = type.BaseType)
                    foreach (var field in type.GetFields(Own | BindingFlags.Instance)) Add($"{path}.{field.Name}", field.GetValue(value), depth - 1);
        }
    }
}
