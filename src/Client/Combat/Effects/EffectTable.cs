namespace Mox.Effect;

/// <summary>Lists effects by unit and by what has started them, so that they can be ended together. Some may have ended by themselves.</summary>
sealed class EffectTable
{
    readonly Dictionary<ulong, Dictionary<uint, List<EffectData>>> units = [];

    public int Count => units.Count;

    public void Insert(ulong unit, uint cause, EffectData? effect)
    {
        if (effect == null) return;
        if (!units.TryGetValue(unit, out var causes)) units[unit] = causes = [];
        if (!causes.TryGetValue(cause, out var effects)) causes[cause] = effects = [];
        effects.RemoveAll(static e => e.IsDestroy);
        effects.Add(effect);
    }

    public List<EffectData>? Find(ulong unit, uint cause) => units.GetValueOrDefault(unit)?.GetValueOrDefault(cause);

    public void DropEnded(ulong unit)
    {
        if (!units.TryGetValue(unit, out var causes)) return;
        foreach (var effects in causes.Values) effects.RemoveAll(static e => e.IsDestroy);
    }

    public void Take(ulong unit, uint cause, Action<EffectData> end) => Take(Find(unit, cause), end);

    public void Take(ulong unit, Action<EffectData> end)
    {
        if (!units.TryGetValue(unit, out var causes)) return;
        foreach (var effects in causes.Values) Take(effects, end);
    }

    public void TakeAll(Action<EffectData> end)
    {
        foreach (var unit in units.Keys) Take(unit, end);
        Clear();
    }

    static void Take(List<EffectData>? effects, Action<EffectData> end)
    {
        effects?.ForEach(end);
        effects?.Clear();
    }

    public void Remove(ulong unit) => units.Remove(unit);
    public void Clear() => units.Clear();
}
