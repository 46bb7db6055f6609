using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Jq.ConfigGen;

/// <summary>What a request may ask of an expedition.</summary>
public enum PetTaskAction { Join = 1, Start, Recall, Collect, Leave }

/// <summary>The sums of an expedition, which the client shows and the server holds to.</summary>
public static class PetTaskRules
{
    /// <summary>Food that setting out takes.</summary>
    public const int Effort = 20;

    const StringSplitOptions Tidy = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    /// <summary>By the minute, and dearer with each recall of the day.</summary>
    public static int RecallPrice(int recallsUsed, double secondsLeft) => GameConfig.PetTaskCallBackPriceLadder is { Length: > 0 } ladder
        ? (int)MathF.Ceiling(ladder[Math.Clamp(recallsUsed, 0, ladder.Length - 1)] * ((float)secondsLeft / 60))
        : 0;

    /// <summary>In percent. One fitting trait helps as much as several.</summary>
    public static int Chance(PetTaskConfig? task, EnemyConfig? pet) =>
        task == null || pet == null ? 0 : (int)(pet.PetTaskProb + (Traits(task).Intersect(Traits(pet, true)).Any() ? task.TraitsSuccessBuff : 0)) / 100;

    /// <summary>Those that it calls for.</summary>
    public static IEnumerable<int> Traits(PetTaskConfig? task) => Ids((task?.RecommendTraits ?? "").Split(';', Tidy));

    /// <summary>Those that it has, or has yet to learn.</summary>
    public static IEnumerable<int> Traits(EnemyConfig? pet, bool unlocked) => Ids(
        from entry in (pet?.PetTrait ?? "").Split(';', Tidy)
        let pair = entry.Split(',', StringSplitOptions.TrimEntries)
        where pair is [_, var flag] && flag == (unlocked ? "1" : "0")
        select pair[0]);

    static IEnumerable<int> Ids(IEnumerable<string> texts) =>
        texts.Select(text => int.TryParse(text, CultureInfo.InvariantCulture, out var id) ? id : 0).Where(id => id > 0);
}
