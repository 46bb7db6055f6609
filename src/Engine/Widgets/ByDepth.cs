namespace Nerrin.Engine;

/// <summary>Sorts the parts of the interface from back to front: by panel, then by their own depths, then in the order in which they were added.</summary>
sealed class ByDepth<T>
{
    readonly List<T> items = [];

    // Each key consists, from its highest bit, of: 16 bits for the panel's depth, 14 to keep panels of equal depth apart, 18 for the
    // item's depth, 16 for its number.
    readonly List<ulong> keys = [];

    public int Count => items.Count;

    /// <summary>The items in their order, after <see cref="Sort"/>.</summary>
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
