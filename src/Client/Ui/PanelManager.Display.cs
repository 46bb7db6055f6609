/*
 * Shows or hides a panel's object and tells the panels and scripts on it about it. SetUIVisible
 * records the state in the panel cache, then switches the object at once or plays a tween,
 * depending on the cache entry. NoticePanelMsg is separate and reaches only an object that is
 * itself active.
 */
using Mox.GUI;

namespace Mox.Manager;

public partial class PanelManager
{
    public static void SetUIVisible(PanelId id, SceneObject? go, bool isShow)
    {
        if (!go.Alive()) return;
        GuiMgr.panelCache.SavePanelVisibleState((int)id, isShow);
        if (GuiMgr.panelCache.GetUICacheEntry((int)id) is not { displayEffect: true }) { go.SetActive(isShow); return; }

        var tween = go.GetComponent<TweenPanelDisplay>();
        if (tween == null)
        {
            // A new tween starts at the far end, 0 for showing and 1 for hiding, so that its first
            // run has the whole way to go.
            tween = go.AddComponent<TweenPanelDisplay>();
            (tween.Duration, tween.Method, tween.IgnoreTimeScale, tween.Factor) = (0.2f, TweenMethod.EaseIn, false, isShow ? 0 : 1);
        }
        // The object must be active before the tween can be seen. When hiding, it is left active
        // here while the tween plays.
        if (isShow) go.SetActive(true);
        tween.Play(isShow);
    }

    /// <summary>The client's own panels hear first, then the scripts.</summary>
    public static void NoticePanelMsg(SceneObject? go, PanelId id, object? data, bool isShow)
    {
        // A closing message has to be sent before the object is switched off, or nobody gets it.
        if (go is not { ActiveSelf: true } || !go.Alive()) return;
        var message = new PanelMessage(id, data);
        foreach (var panel in go.GetComponentsInChildren<BasePanel>())
            PanelCache.Guard(panel, isShow ? "OnShow" : "OnClose", () => { if (isShow) panel.OnShow(message); else panel.OnClose(message); });
        foreach (var script in go.GetComponentsInChildren<LuaComponent>())
            PanelCache.Guard(script, isShow ? "OnShow" : "OnClose", () => { if (isShow) script.OnShow(message); else script.OnClose(message); });
    }
}
