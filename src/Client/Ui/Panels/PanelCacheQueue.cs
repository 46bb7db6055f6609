namespace Mox.Manager;

/// <summary>Closed panels that are kept for a while, the oldest first. Whenever another panel closes, the oldest may be destroyed.</summary>
public class PanelCacheQueue
{
    public const int MAX_PANEL_CACHE = 6;
    /// <summary>Seconds for which the last six panels are kept at least.</summary>
    public const float CLEAR_UI_HOWTIME_NOUSE = 30;

    public class CacheInfo
    {
        public PanelId id;
        public float lastAccessTime;
    }

    public readonly List<CacheInfo> infos = [];

    public void AddUICacheQueue(PanelId id) => infos.Add(new CacheInfo { id = id, lastAccessTime = (float)Clock.Time });

    public void RemoveUICacheQueue(PanelId id)
    {
        var at = infos.FindIndex(i => i.id == id);
        if (at >= 0) infos.RemoveAt(at);
    }

    public bool IsInCacheQueue(PanelId id) => infos.Exists(i => i.id == id);
    public void ClearAll() => infos.Clear();

    /// <summary>Takes the panels that have been kept long enough off the list. False when there are none.</summary>
    public bool CheckClearCache(out List<PanelId>? needDestroy)
    {
        var oldest = (float)Clock.Time - CLEAR_UI_HOWTIME_NOUSE;
        var taken = 0;
        while (taken < infos.Count && (infos.Count - taken > MAX_PANEL_CACHE || infos[taken].lastAccessTime < oldest)) taken++;
        needDestroy = taken == 0 ? null : infos.GetRange(0, taken).ConvertAll(i => i.id);
        infos.RemoveRange(0, taken);
        return taken > 0;
    }
}
