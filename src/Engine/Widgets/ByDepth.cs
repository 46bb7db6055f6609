namespace Nerrin.Engine;

/// <summary>Things of the interface from back to front: by their panel, then by their own depth, then as they were added.</summary>
sealed class ByDepth<T>
{
    readonly List<T> items = [];

    // From the highest bit down: 16 of the panel's depth, 14 that keep panels of one depth apart, 18 of depth, 16 of the item's place.
    readonly List<ulong> keys = [];

    public int Count => items.Count;

    /// <summary>After <see cref="Sort"/>.</summary>
    public T this[int index] => items[(ushort)keys[index]];

    public static ulong PanelKey(int depth, int number) => Unsigned(depth, 16) << 48 | (ulong)(number & 0x3FFF) << 34;

    public void Add(T item, ulong panelKey, int depth)
    {
        keys.Add(panelKey | Unsigned(depth, 18) << 16 | (ushort)items.Count);
        items.Add(item);
    }

    public void Sort() => keys.Sort();

    public void Clear()
    {
        items.Clear();
        keys.Clear();
    }

    static ulong Unsigned(int depth, int bits)
    {
        var half = 1 << bits - 1;
        return (ulong)(Math.Clamp(depth, -half, half - 1) + half);
    }
}
