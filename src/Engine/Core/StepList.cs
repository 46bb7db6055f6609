namespace Nerrin.Engine;

/// <summary>
/// Components in the order in which they are stepped. While the list is walked, components may
/// leave it at once; those that join are called from the next walk on.
/// </summary>
sealed class StepList
{
    readonly List<Component?> items = [];
    readonly List<Component> joining = [];
    bool walking, gaps;

    public int Count => items.Count;

    public void Add(Component c)
    {
        if (walking)
        {
            joining.Add(c);
            return;
        }
        var at = items.Count;
        while (at > 0 && items[at - 1]!.StepOrder > c.StepOrder) at--;
        items.Insert(at, c);
    }

    public void Remove(Component c)
    {
        joining.Remove(c);
        var at = items.IndexOf(c);
        if (at < 0) return;
        if (walking) items[at] = null;
        else items.RemoveAt(at);
        gaps |= walking;
    }

    public void Walk(string step, Action<Component> call)
    {
        walking = true;
        for (var i = 0; i < items.Count; i++)
        {
            // A component that has just joined is started first. That may remove it from the list, so the entry is read again below.
            if (items[i] is { Started: false, WasEnabled: true } newcomer) Lifecycle.Start(newcomer);
            if (items[i] is { } c) Lifecycle.Guard(c, step, call);
        }
        walking = false;
        if (gaps) items.RemoveAll(static c => c == null);
        gaps = false;
        foreach (var c in joining) Add(c);
        joining.Clear();
    }

    public void Clear()
    {
        items.Clear();
        joining.Clear();
    }
}
