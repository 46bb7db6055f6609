using System;
using System.Collections.Generic;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>The saved states of features, each under the name of its class. One that nobody asks for stays as it was read.</summary>
sealed class Shelf
{
    readonly SortedDictionary<string, object> states = new(StringComparer.Ordinal);
    readonly Action<string> complain;

    public Shelf(JsonObject? saved, Action<string> complain)
    {
        this.complain = complain;
        foreach (var (name, state) in saved ?? [])
            if (state != null) states[name] = state;
    }

    public T Get<T>() where T : class, new()
    {
        var name = typeof(T).Name;
        return (T)(states[name] = states.GetValueOrDefault(name) switch
        {
            T state => state,
            JsonNode saved => Read<T>(name, saved),
            null => new T(),
            _ => throw new InvalidOperationException($"two classes are saved as {name}"),
        });
    }

    public JsonNode Write() => JsonSerializer.SerializeToNode(states, Store.Json)!;

    T Read<T>(string name, JsonNode saved) where T : class, new()
    {
        try
        {
            return saved.Deserialize<T>(Store.Json)!;
        }
        catch (JsonException e)
        {
            var aside = Store.NameAside(name, states.ContainsKey);
            states[aside] = saved;
            complain($"{name} cannot be read, it is now {aside}: {e.Message}");
            return new T();
        }
    }
}
