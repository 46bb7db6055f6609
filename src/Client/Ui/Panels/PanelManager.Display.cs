using Mox.GUI;

namespace Mox.Manager;

// Showing and hiding a panel's object, and telling its components.
public partial class PanelManager
{
    const float DisplaySeconds = 0.2f;

    public static void SetUIVisible(PanelId id, SceneObject? go, bool isShow)
    {
        if (!go.Alive()) return;
        GuiMgr.panelCache.SavePanelVisibleState((int)id, isShow);
        if (GuiMgr.panelCache.GetUICacheEntry((int)id) is not { displayEffect: true })
        {
            go.SetActive(isShow);
            return;
        }
        var tween = go.GetComponent<TweenPanelDisplay>() ?? AddDisplayTween(go, isShow);
        // On the way out the tween switches the object off itself.
        if (isShow) go.SetActive(true);
        tween.Play(isShow);
    }

    static TweenPanelDisplay AddDisplayTween(SceneObject go, bool isShow)
    {
        var tween = go.AddComponent<TweenPanelDisplay>();
        tween.Duration = DisplaySeconds;
        tween.Method = TweenMethod.EaseIn;
        tween.IgnoreTimeScale = false;
        tween.Factor = isShow ? 0 : 1;
        return tween;
    }

    public static void NoticePanelMsg(SceneObject? go, PanelId id, object? data, bool isShow)
    {
        if (!go.Alive() || !go.ActiveSelf) return;
        var message = new PanelMessage(id, data);
        if (isShow) PanelMail.Of(go).Shown(message);
        else PanelMail.Of(go).Closed(message);
    }
}
