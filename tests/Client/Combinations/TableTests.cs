/*
 * Plays states of the hero against wishes in a running game and gathers a complaint for each cell
 * that goes wrong. Rows picks the states for this process; the theory turns a name back into its
 * State, opens one Row on it and plays the wishes there in turn. Both ask IsPlayed, so a state
 * comes up only if it has a cell to play. Two further tests play nothing: they compare the table
 * with the Activity classes and with the keys in the README.
 */
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using Mox.Engine;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>
/// Whatever the hero is doing, each wish is either granted, or refused for a reason and at no cost. Every run plays the cells listed here, and
/// .ci/table plays the whole table. NERRIN_CELLS='in bed / T' plays the cells whose names begin that way.
/// </summary>
public sealed partial class TableTests
{
    /// <summary>Cells that once differed, and a few neighbours.</summary>
    static readonly Dictionary<string, string> usual = new()
    {
        ["standing"] = "Space, 1, E held, M twice, Escape, a click on a bush, a raid reaches the hero's home, a chat message",
        ["walking"] = "Space, I, T, a click on a bush, a click on Old Bert",
        ["on an errand"] = "W A S D, 4, I, Escape, a click on the workbench, a look at the map, a disconnection, two disconnections, the game is killed",
        ["gathering by a click"] = "Space, I, C, 3, a disconnection",
        ["gathering by E"] = "T, 1, a chat message",
        ["opening a crate"] = "Space, Space held, E held",
        ["holding Space"] = "W A S D, T, C, E, 5",
        ["on Auto"] = "W A S D, E, I, T, a look at the map, a disconnection, a minimised window, another window takes over, the game is killed",
        ["aiming"] = "Space, 2, E, I, T, Escape, a click on a crate",
        ["calling down fire"] = "W A S D, Space, Q, I, Escape",
        ["riding"] = "W A S D, E, Space held, 3, 5, C",
        ["a wolf"] = "Space, 5",
        ["in bed"] = "W A S D, I, Escape, an enemy's blow, a deadly blow",
        ["building"] = "Escape, Q, T, Space, a click on a crate, a click on Old Bert, an enemy's blow, another window takes over, a chat message",
        ["holding a floor over the well"] = "B",
        ["holding furniture"] = "B, I, E, Escape, an enemy's blow",
        ["sneaking"] = "Space, C, a look at the map, a disconnection, another window takes over",
        ["under a draught"] = "no connection for 20 s, the game is killed",
        ["told something"] = "Escape, Escape twice",
        ["with an enemy selected"] = "Escape, Space",
        ["travelling on the map"] = "Escape, I",
        ["in a dialogue"] = "E twice, Escape twice, a chat message",
        ["in the bag"] = "W A S D, K, G, T, X, F, E, Space, I twice, Escape twice, a light blow, a chat message",
        ["in the recipes"] = "a click on the I button, a click on the K button, a click on the Space button",
        ["at a crate"] = "W A S D, a chat message",
        ["at a crate among players"] = "3, 4, Q",
        ["asked about quitting"] = "W A S D",
        ["asked about logging out"] = "W A S D, Space, I, Escape, E",
        ["in a lesson"] = "W A S D, I, Escape, E, a chat message",
        ["calling down fire in a fight"] = "W A S D, Space, Q, I, M, T, E, Escape",
        ["shown where to build"] = "W A S D, Space, I, E, Escape",
        ["at a choice"] = "E twice, M, W A S D, a chat message",
        ["typing a message"] = "W A S D, I, T, a disconnection, a minimised window",
        ["on the map"] = "I, K, M, a chat message",
        ["just closed the bag with I"] = "I, W A S D",
        ["just after a dialogue"] = "E, Escape",
        ["just closed a crate with Escape"] = "a click on a crate, E",
        ["just closed a crate with E"] = "a click on the Space button",
        ["entering a field"] = "W A S D, Space, I",
        ["digging"] = "1, Space, E, a light blow, a look at the map, two disconnections",
        ["under attack on Auto"] = "E, C, 1, a look at the map, another window takes over",
        ["fighting"] = "W A S D, a chat message",
        ["under attack"] = "I, Escape, Q",
        ["in the bag during a fight"] = "Space",
        ["in a cutscene"] = "Escape, Escape twice",
        ["among players"] = "4, the place closes",
        ["in the chat"] = "a chat message",
        ["dead"] = "a chat message",
        ["riding among players"] = "W A S D",
    };

    /// <summary>
    /// Null means that the variable is not set, and then the list above decides. It is read once,
    /// when the class is first used.
    /// </summary>
    static readonly string? wanted = Environment.GetEnvironmentVariable("NERRIN_CELLS");

    /// <summary>
    /// The variable is a regular expression tied only to the start of the name, so 'in bed / T'
    /// also plays "in bed / T twice". Without it, a wish must equal a whole entry between commas,
    /// and a state missing from the list plays nothing.
    /// </summary>
    static bool IsPlayed(State state, Wish wish) => wanted != null
        ? Regex.IsMatch($"{state} / {wish}", $"^{wanted}")
        : usual.GetValueOrDefault(state.Name)?.Split(", ").Contains(wish.Name) == true;

    /// <summary>NERRIN_PART=2/8 leaves the other rows to other processes.</summary>
    static bool IsOurs(State state) => Environment.GetEnvironmentVariable("NERRIN_PART")?.Split('/') is not [var part, var parts]
        || Array.IndexOf(State.All, state) % int.Parse(parts, CultureInfo.InvariantCulture) == int.Parse(part, CultureInfo.InvariantCulture);

    /// <summary>
    /// With NERRIN_PART=2/8 these are the states at positions 2, 10, 18 and so on in State.All;
    /// parts count from 0, so the last is 7/8. A value that isn't two pieces around a slash leaves
    /// nothing out.
    /// </summary>
    public static TheoryData<string> Rows =>
        [.. State.All.Where(state => IsOurs(state) && Wish.All.Any(wish => IsPlayed(state, wish))).Select(state => state.Name)];

    [Theory]
    [MemberData(nameof(Rows))]
    public void Every_wish_is_granted_or_refused_without_loss(string row)
    {
        // Single throws on a duplicate, so names of states must be unique.
        var state = State.All.Single(state => state.Name == row);
        // The wishes of a state share this one Row, in the order of Wish.All and not of the list
        // above.
        using var played = new Row(state);
        List<string> wrong = [];
        foreach (var wish in Wish.All.Where(wish => IsPlayed(state, wish)))
        {
            if (played.Play(wish) is not { } complaint) continue;
            // The line begins as NERRIN_CELLS expects it, so its start can be used to play that
            // cell again.
            wrong.Add($"{state} / {wish}: {complaint}");
            // The whole table takes long, so differences are reported at once.
            if (wanted != null) Console.WriteLine(wrong[^1]);
        }
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }

    /// <summary>All activities except those that are soon over by themselves.</summary>
    [Fact]
    public void Each_activity_has_a_row()
    {
        // Abstract classes are left out because the hero can't be doing one of them as such.
        var kinds = typeof(Activity).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Activity)) && !type.IsAbstract);
        // A new activity needs a State whose Does names it, or a place among these exceptions.
        // Several states may share one activity.
        Assert.Empty(kinds.Except([typeof(Deed), typeof(Sneaking), typeof(Entering), .. State.All.Select(state => state.Does)]));
    }

    [Fact]
    public void Each_key_in_the_README_has_a_column()
    {
        // The header must stay exactly "| | |", as the table is found by it. Skip(2) drops it and
        // the line of dashes below.
        var rows = File.ReadLines(Repo.File("README.md")).SkipWhile(line => line != "| | |").Skip(2).TakeWhile(line => line.StartsWith('|'));
        // Each row starts with a bar, so piece 0 is empty and piece 1 is the first column. Keys
        // named in later columns don't count.
        var keys = rows.SelectMany(row => KeyName().Matches(row.Split('|')[1])).Select(match => match.Value);
        // Splitting lets "W A S D" stand for four keys, and "Space held" for Space.
        Assert.Empty(keys.Except(Wish.All.SelectMany(wish => wish.Name.Split(' '))));
    }

    /// <summary>
    /// The word boundaries keep "F11" from being read as F, and "Escape" as E.
    /// </summary>
    [GeneratedRegex(@"\b([A-Z]|[1-9]|F\d+|Space|Tab|Enter|Escape)\b")]
    private static partial Regex KeyName();
}
