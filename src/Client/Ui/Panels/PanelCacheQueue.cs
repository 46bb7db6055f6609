namespace Mox.Manager;

/// <summary>Keeps closed panels for a while, since the player may open them again. When another panel closes, the oldest of them may be destroyed.</summary>
public class PanelCacheQueue
{
    public const int MAX_PANEL_CACHE = 6;
    /// <summary>The last six panels are kept for at least this many seconds.</summary>
    public const float CLEAR_UI_HOWTIME_NOUSE = 30;

    public class CacheInfo
    {
        public PanelId id;
        public double lastAccessTime;
    }

    public readonly List<CacheInfo> infos = [];

    public void AddUICacheQueue(PanelId id) => infos.Add(new CacheInfo { id = id, lastAccessTime = Clock.Time });

    public void RemoveUICacheQueue(PanelId id)
    {
        var at = infos.FindIndex(i => i.id == id);
        if (at >= 0) infos.RemoveAt(at);
    }

    public bool IsInCacheQueue(PanelId id) => infos.Exists(i => i.id == id);
    public void ClearAll() => infos.Clear();

    /// <summary>Removes and returns the panels that have been kept long enough. False if there are none.</summary>
    public bool CheckClearCache(out List<PanelId>? needDestroy)
    {
        var oldest = Clock.Time - CLEAR_UI_HOWTIME_NOUSE;
        var taken = 0;
        while (taken < infos.Count && (infos.Count - taken > MAX_PANEL_CACHE || infos[taken].lastAccessTime < oldest)) taken++;
        needDestroy = taken == 0 ? null : infos.GetRange(0, taken).ConvertAll(i => i.id);
        infos.RemoveRange(0, taken);
        return taken > 0;
    }
}
