namespace Mox.GUI;

// Changes all panels at once: at logout, when the window's size changes, and while the player drags a card.
public partial class PanelCache
{
    /// <summary>Whether the panel stays open at a logout.</summary>
    static bool Stays(int id) => (PanelId)id is PanelId.LOADING or PanelId.SWITCHLOADING or PanelId.MESSAGE;

    /// <summary>Whether the last logout has removed the panel from the interface. Its object still exists, and can be used again.</summary>
    internal bool IsPutAway(int id) =>
        GetUICacheEntry(id)?.cacheType == UICacheType.DontDestroy && GetUICacheObject(id)?.Transform.Parent == null;

    /// <summary>
    /// Called at logout, just before the interface is destroyed. Removes the panels that should be kept from the interface; the others are destroyed with it.
    /// </summary>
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

    /// <summary>Fits the panels to the window after its shape has changed.</summary>
    internal void Rescale(float from, float to)
    {
        foreach (var entry in panelDict.Values)
        {
            if (entry.panelObject.OrNull() is not { } go) continue;
            if (MathF.Abs(go.Transform.LocalScale.X - from) < 0.001f) go.Transform.LocalScale = new Vector3(to, to, 1);
        }
    }

    /// <summary>Hides the panels that are in the way while the player drags a card, or shows them again. The panels themselves aren't told.</summary>
    public void ChangePanelsVisibleWhenDragCard(bool vi)
    {
        foreach (var (id, entry) in panelDict)
            if (entry.changeVisibleOnDragCard && entry.panelObject.Alive() && panelOriginalVisible.TryGetValue(id, out var visible))
                entry.panelObject.SetActive(visible && vi);
    }
}
