using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Jq.ConfigGen;

/// <summary>What a request wants done with an expedition.</summary>
public enum PetTaskAction { Join = 1, Start, Recall, Collect, Leave }

/// <summary>Prices and chances of expeditions, which the client shows and the server applies.</summary>
public static class PetTaskRules
{
    /// <summary>How much food the pet needs to set out.</summary>
    public const int Effort = 20;

    const StringSplitOptions Tidy = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    /// <summary>The gold for calling the pet back. It is charged by the minute, and rises with each recall of the day.</summary>
    public static int RecallPrice(int recallsUsed, double secondsLeft) => GameConfig.PetTaskCallBackPriceLadder is { Length: > 0 } ladder
        ? (int)MathF.Ceiling(ladder[Math.Clamp(recallsUsed, 0, ladder.Length - 1)] * ((float)secondsLeft / 60))
        : 0;

    /// <summary>The chance of success in percent. One suitable trait helps as much as several.</summary>
    public static int Chance(PetTaskConfig? task, EnemyConfig? pet) =>
        task == null || pet == null ? 0 : (int)(pet.PetTaskProb + (Traits(task).Intersect(Traits(pet, true)).Any() ? task.TraitsSuccessBuff : 0)) / 100;

    /// <summary>The traits that the expedition calls for.</summary>
    public static IEnumerable<int> Traits(PetTaskConfig? task) => Ids((task?.RecommendTraits ?? "").Split(';', Tidy));

    /// <summary>The traits that the pet has, or those that it has yet to learn.</summary>
    public static IEnumerable<int> Traits(EnemyConfig? pet, bool unlocked) => Ids(
        from entry in (pet?.PetTrait ?? "").Split(';', Tidy)
        let pair = entry.Split(',', StringSplitOptions.TrimEntries)
        where pair is [_, var flag] && flag == (unlocked ? "1" : "0")
        select pair[0]);

    static IEnumerable<int> Ids(IEnumerable<string> texts) =>
        texts.Select(text => int.TryParse(text, CultureInfo.InvariantCulture, out var id) ? id : 0).Where(id => id > 0);
}
