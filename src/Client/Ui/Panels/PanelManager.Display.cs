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
        // While its layer is hidden, a panel closes without the effect.
        if (go.GetComponent<Panel>() is not { } panel || !hasEffect || !isShow && !go.ActiveInHierarchy)
        {
            go.SetActive(isShow);
            return;
        }
        panel.Leaving = !isShow;
        // The panel's text fields give the keyboard back to the game.
        if (!isShow) foreach (var field in go.GetComponentsInChildren<InputField>()) field.IsSelected = false;
        var tween = go.GetComponent<TweenPanelDisplay>();
        var isNew = tween == null || isShow && !go.ActiveSelf;
        tween ??= AddDisplayTween(go);
        // When the panel closes, the tween switches it off at its end.
        if (isShow) go.SetActive(true);
        tween.Play(isShow);
        // Without this the panel would show at full size and strength for one frame.
        if (isNew) tween.ResetToBeginning();
    }

    static TweenPanelDisplay AddDisplayTween(SceneObject go)
    {
        var tween = go.AddComponent<TweenPanelDisplay>();
        tween.Duration = DisplaySeconds;
        tween.Method = TweenMethod.EaseIn;
        // A window that opens while the game is paused has to appear all the same.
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
