namespace Nerrin.Engine;

/// <summary>
/// The listeners of an event. They may join or leave while they are being called, and each is called only once, however often it has joined. If one
/// throws an exception, the others are still called.
/// </summary>
sealed class Listeners<T>(string what)
{
    readonly List<Action<T>?> items = [];
    int calling;

    public void Add(Action<T> listener)
    {
        if (!items.Contains(listener)) items.Add(listener);
    }

    public void Remove(Action<T> listener)
    {
        var at = items.LastIndexOf(listener);
        if (at < 0) return;
        if (calling > 0) items[at] = null;
        else items.RemoveAt(at);
    }

    public void Call(T value)
    {
        calling++;
        var count = items.Count;
        for (var i = 0; i < count && i < items.Count; i++)
            try { items[i]?.Invoke(value); }
            catch (Exception e) { Log.Error($"a listener to {what} failed", e); }
        if (--calling == 0) items.RemoveAll(static l => l == null);
    }

    public void Clear() => items.Clear();
}
