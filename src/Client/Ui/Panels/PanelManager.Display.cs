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
        var hasEffect = GuiMgr.panelCache.GetUICacheEntry((int)id) is { displayEffect: true };
        // Behind a hidden layer nothing moves.
        if (go.GetComponent<Panel>() is not { } panel || !hasEffect || !isShow && !go.ActiveInHierarchy)
        {
            go.SetActive(isShow);
            return;
        }
        panel.Leaving = !isShow;
        // The keyboard is the game's again.
        if (!isShow) foreach (var field in go.GetComponentsInChildren<InputField>()) field.IsSelected = false;
        var tween = go.GetComponent<TweenPanelDisplay>();
        var isNew = tween == null || isShow && !go.ActiveSelf;
        tween ??= AddDisplayTween(go);
        // On the way out the tween switches the object off itself.
        if (isShow) go.SetActive(true);
        tween.Play(isShow);
        // It must not flash up at full strength before its first step.
        if (isNew) tween.ResetToBeginning();
    }

    static TweenPanelDisplay AddDisplayTween(SceneObject go)
    {
        var tween = go.AddComponent<TweenPanelDisplay>();
        tween.Duration = DisplaySeconds;
        tween.Method = TweenMethod.EaseIn;
        // A window that opens while the game stands still must be seen.
        tween.IgnoreTimeScale = true;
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
