namespace Mox.Units.Npc;

/// <summary>For each kind of NPC, a value on which several quests may disagree. The latest quest in the story decides.</summary>
sealed class QuestWishes<T>
{
    readonly record struct Wish(uint SortId, uint QuestId, T Value)
    {
        public bool Beats(Wish other) => SortId != other.SortId ? SortId > other.SortId : QuestId > other.QuestId;
    }

    /// <summary>For each kind of NPC, the values that quests want. The first one applies. No list is empty.</summary>
    readonly Dictionary<uint, List<Wish>> wishes = [];
    readonly List<uint> changed = [];

    public bool TryGet(uint npcId, out T value)
    {
        var known = wishes.TryGetValue(npcId, out var list);
        value = known ? list![0].Value : default!;
        return known;
    }

    public void Set(uint npcId, uint sortId, uint questId, T value)
    {
        if (!wishes.TryGetValue(npcId, out var list)) wishes[npcId] = list = [];
        list.RemoveAll(old => old.SortId == sortId && old.QuestId == questId);
        var wish = new Wish(sortId, questId, value);
        var at = list.FindIndex(wish.Beats);
        if (at < 0) at = list.Count;
        list.Insert(at, wish);
        if (at == 0) NoteChange(npcId);
    }

    public void Remove(uint npcId, uint questId)
    {
        if (!wishes.TryGetValue(npcId, out var list)) return;
        var at = list.FindIndex(wish => wish.QuestId == questId);
        if (at < 0) return;
        list.RemoveAt(at);
        if (list.Count == 0) wishes.Remove(npcId);
        if (at == 0) NoteChange(npcId);
    }

    void NoteChange(uint npcId)
    {
        if (!changed.Contains(npcId)) changed.Add(npcId);
    }

    public uint[] TakeChanged()
    {
        var all = changed.ToArray();
        changed.Clear();
        return all;
    }

    public void Clear() => wishes.Clear();
}
