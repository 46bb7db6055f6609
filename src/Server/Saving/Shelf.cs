using System.Text.Json;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>
/// When a save looks for changes: between two turns of the world; during a turn, which may go on to change more; or when the server
/// ends, when everything is checked.
/// </summary>
enum Moment { BetweenTurns, MidTurn, End }

/// <summary>
/// The saved states of one account or of the world, each under the name of its class. A state that no feature asks for stays as it was read. A save checks
/// only the states that features have asked for since the last one, so features must ask again in each of the world's turns and never hold on to a state.
/// </summary>
sealed class Shelf
{
    sealed class State
    {
        /// <summary>The text that was read from the file; out of date once a feature has asked for the value.</summary>
        public string? Text;
        public object? Value;
        /// <summary>The text that was last written to the file.</summary>
        public string? Saved;
        public bool WasAsked;

        public string Write() => Value == null ? Text! : JsonSerializer.Serialize(Value, Store.Json);
    }

    readonly SortedDictionary<string, State> states = new(StringComparer.Ordinal);
    readonly Action<string> complain;

    /// <param name="areSaved">Whether the file holds these texts already.</param>
    public Shelf(IEnumerable<KeyValuePair<string, string>> read, bool areSaved, Action<string> complain)
    {
        this.complain = complain;
        foreach (var (name, text) in read) states[name] = new() { Text = text, Saved = areSaved ? text : null, WasAsked = !areSaved };
    }

    public T Get<T>() where T : class, new()
    {
        var name = typeof(T).Name;
        if (!states.TryGetValue(name, out var state)) states[name] = state = new() { Value = new T() };
        state.WasAsked = true;
        return (state.Value ??= Read<T>(name, state)) as T ?? throw new InvalidOperationException($"two classes are saved as {name}");
    }

    /// <summary>The states that differ from the file.</summary>
    public IEnumerable<(string Name, string Text)> Changes(Moment moment)
    {
        foreach (var (name, state) in states)
        {
            if (!state.WasAsked && moment != Moment.End) continue;
            var text = state.Write();
            if (text != state.Saved)
            {
                if (!state.WasAsked) complain($"{name} was changed through a reference kept from an earlier turn, so the change might have been lost");
                yield return (name, state.Saved = text);
            }
            state.WasAsked = moment == Moment.MidTurn;
        }
    }

    public JsonObject Write()
    {
        var all = new JsonObject();
        foreach (var (name, state) in states) all[name] = JsonNode.Parse(state.Write());
        return all;
    }

    T Read<T>(string name, State state) where T : class, new()
    {
        try
        {
            return JsonSerializer.Deserialize<T>(state.Text!, Store.Json) ?? new T();
        }
        catch (JsonException e)
        {
            var aside = Database.NameAside(name, states.ContainsKey);
            states[aside] = new() { Text = state.Text, WasAsked = true };
            complain($"{name} cannot be read, it is now {aside}: {e.Message}");
            return new T();
        }
    }
}
