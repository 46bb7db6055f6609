namespace Mox.GUI;

/// <summary>Something that shows over the world for a while and then goes by itself: a notice, the title of a place, a remark.</summary>
interface IPassing
{
    void EndNow();
}

/// <summary>All that shows over the world now and would go by itself. Escape ends it at once.</summary>
static class Passing
{
    static readonly HashSet<IPassing> shown = [];

    static Passing() => GameLoop.Resetting += shown.Clear;

    public static bool Shows => shown.Count > 0;

    public static void Begin(IPassing what) => shown.Add(what);
    public static void End(IPassing what) => shown.Remove(what);

    /// <summary>False if there was nothing to end.</summary>
    internal static bool EndAll()
    {
        if (!Shows) return false;
        IPassing[] all = [.. shown];
        shown.Clear();
        foreach (var passing in all) passing.EndNow();
        return true;
    }
}

/// <summary>Sits on a panel or a piece of the HUD that its script shows only for a while.</summary>
public sealed class Passes : Component, IPassing
{
    public override void OnEnable() => Passing.Begin(this);
    public override void OnDisable() => Passing.End(this);

    void IPassing.EndNow()
    {
        var (id, entry) = GuiMgr.panelCache.panelDict.FirstOrDefault(entry => entry.Value.panelObject == Object);
        if (entry != null) PanelManager.Close((PanelId)id);
        else Object.SetActive(false);
    }
}
