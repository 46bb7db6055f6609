using static Mox.Constants.ItemCategryConstants;

namespace Mox.Game;

/// <summary>Calculates whether things fit into a bag, without changing it. A slot holds items up to the standard weight.</summary>
sealed class BagRoom
{
    /// <summary>How many more of an item fit into the stack that isn't full yet.</summary>
    readonly Dictionary<int, long> spare = [];

    /// <summary>The number of free slots; below 0 if the bag is too full.</summary>
    public long FreeSlots { get; private set; }

    public BagRoom(int carries, List<PackItem> stacks)
    {
        FreeSlots = carries / GameConfig.StandardWeight - stacks.Count;
        foreach (var stack in stacks)
            if (!StandsAlone(stack.m_ItemCategry) && StackSize(stack.m_ItemLoad) - stack.m_ItemCount is > 0 and var room)
                spare.TryAdd(stack.m_ItemID, room);
    }

    /// <summary>Reserves room for items, without changing the bag itself. False if they don't fit.</summary>
    public bool Take(ItemConfig item, int count)
    {
        if (StandsAlone(item.Categry)) return --FreeSlots >= 0;
        if (count < 1) return true;
        var size = StackSize(item.Weight);
        var beyond = count - spare.GetValueOrDefault((int)item.Id);
        var newStacks = beyond > 0 ? (beyond + size - 1) / size : 0;
        spare[(int)item.Id] = newStacks * size - beyond;
        FreeSlots -= newStacks;
        return FreeSlots >= 0;
    }

    static bool StandsAlone(uint category) => category is ItemCategry_2 or ItemCategry_7;

    /// <summary>How many of an item fit into one slot: any number if the item weighs nothing, and always at least one.</summary>
    static long StackSize(float weight) => weight > 0 ? Math.Max(1, (long)(GameConfig.StandardWeight / weight)) : int.MaxValue;
}
