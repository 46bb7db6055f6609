namespace JqClient.Engine;

/// <summary>
/// Keeps spare objects for reuse, several for each key. When there are more than <paramref name="max"/> keys, the least recently used one is removed.
/// Removed objects go to <paramref name="clearHandler"/>.
/// </summary>
public sealed class MoreSameCacheMgr<K, V>(MoreSameCacheMgr<K, V>.EventHandler clearHandler, uint max)
    where K : notnull where V : class
{
    public delegate void EventHandler(V value);

    const int MostPerKey = 30;

    sealed class Entry(K key, bool noClear)
    {
        public readonly K Key = key;
        public readonly bool NoClear = noClear;
        public readonly LinkedList<V> Value = [];
    }

    readonly Dictionary<K, Entry> dictinary = [];

    /// <summary>The keys that may be removed, the most recently used first.</summary>
    readonly LinkedList<Entry> linkedList = [];

    /// <param name="noClear">Whether the key is never removed. This has an effect only if the key is new.</param>
    public void Add(K key, V value, bool noClear)
    {
        if (dictinary.TryGetValue(key, out var entry))
        {
            entry.Value.AddFirst(value);
            if (entry.Value.Count <= MostPerKey) return;
            var oldest = entry.Value.Last!.Value;
            entry.Value.RemoveLast();
            clearHandler(oldest);
            return;
        }
        dictinary[key] = entry = new Entry(key, noClear);
        entry.Value.AddFirst(value);
        if (!noClear) linkedList.AddFirst(entry);
        if (linkedList.Count <= max) return;
        var unused = linkedList.Last!.Value;
        linkedList.RemoveLast();
        dictinary.Remove(unused.Key);
        GiveUp(unused);
    }

    /// <summary>Takes the spare object that was added last; null if there is none. Objects that were destroyed with their scene are skipped.</summary>
    public V? Get(K key)
    {
        if (!dictinary.TryGetValue(key, out var entry)) return null;
        while (entry.Value.First is { } first)
        {
            entry.Value.RemoveFirst();
            if (first.Value is EngineObject { IsDestroyed: true }) continue;
            if (!entry.NoClear && linkedList.Remove(entry)) linkedList.AddFirst(entry);
            return first.Value;
        }
        return null;
    }

    public void Clear()
    {
        var all = dictinary.Values.ToArray();
        dictinary.Clear();
        linkedList.Clear();
        foreach (var entry in all) GiveUp(entry);
    }

    void GiveUp(Entry entry)
    {
        var values = entry.Value.ToArray();
        entry.Value.Clear();
        foreach (var value in values) clearHandler(value);
    }
}
