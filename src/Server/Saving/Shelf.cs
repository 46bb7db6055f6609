using System.Text.Json;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>When a save looks for changes: in the middle of a turn they may go on, and at the server's end it looks at everything.</summary>
enum Moment { BetweenTurns, MidTurn, End }

/// <summary>
/// The saved states of features, each under the name of its class. One that nobody asks for stays as it was read, and only those that have
/// been asked for are looked at by the next save: so ask anew in each turn, and keep none.
/// </summary>
sealed class Shelf
{
    sealed class State
    {
        /// <summary>As it was read; not kept up once there is a value.</summary>
        public string? Text;
        public object? Value;
        /// <summary>As it was last written.</summary>
        public string? Saved;
        public bool WasAsked;

        public string Write() => Value == null ? Text! : JsonSerializer.Serialize(Value, Store.Json);
    }

    readonly SortedDictionary<string, State> states = new(StringComparer.Ordinal);
    readonly Action<string> complain;

    /// <param name="areSaved">The file has them already.</param>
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

    /// <summary>What differs from the file.</summary>
    public IEnumerable<(string Name, string Text)> Changes(Moment moment)
    {
        foreach (var (name, state) in states)
        {
            if (!state.WasAsked && moment != Moment.End) continue;
            var text = state.Write();
            if (text != state.Saved)
            {
                if (!state.WasAsked) complain($"{name} has been changed by somebody who kept it from an earlier turn, and might have been lost");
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
