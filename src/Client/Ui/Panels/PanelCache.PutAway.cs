namespace Mox.GUI;

// What happens to all panels at once: at logout, on a resize, while a card is dragged.
public partial class PanelCache
{
    /// <summary>These outlive a logout as they are.</summary>
    static bool Stays(int id) => (PanelId)id is PanelId.LOADING or PanelId.SWITCHLOADING or PanelId.MESSAGE;

    /// <summary>A kept panel that hangs nowhere since the last logout.</summary>
    internal bool IsPutAway(int id) =>
        GetUICacheEntry(id)?.cacheType == UICacheType.DontDestroy && GetUICacheObject(id)?.Transform.Parent == null;

    /// <summary>At logout, just before the interface's root is destroyed: kept panels leave it, the others go with it.</summary>
    public void HidePanels()
    {
        foreach (var (id, entry) in panelDict)
        {
            if (Stays(id)) continue;
            if (entry.cacheType != UICacheType.DontDestroy || entry.panelObject.OrNull() is not { } go)
            {
                entry.panelObject = null;
                continue;
            }
            if (PanelManager.IsPanelOpened((PanelId)id)) PanelManager.NoticePanelMsg(go, (PanelId)id, null, false);
            go.SetActive(false);
            go.Transform.SetParent(null, keepWorld: false);
            go.KeepAcrossScenes();
            SavePanelVisibleState(id, false);
        }
    }

    /// <summary>The screen's shape has changed: panels that were fitted to the old one are fitted again.</summary>
    internal void Rescale(float from, float to)
    {
        foreach (var entry in panelDict.Values)
        {
            if (entry.panelObject.OrNull() is not { } go) continue;
            if (MathF.Abs(go.Transform.LocalScale.X - from) < 0.001f) go.Transform.LocalScale = new Vector3(to, to, 1);
        }
    }

    /// <summary>While a card is dragged the marked panels make room, then return to what they were. No panel is told.</summary>
    public void ChangePanelsVisibleWhenDragCard(bool vi)
    {
        foreach (var (id, entry) in panelDict)
            if (entry.changeVisibleOnDragCard && entry.panelObject.Alive() && panelOriginalVisible.TryGetValue(id, out var visible))
                entry.panelObject.SetActive(visible && vi);
    }
}
