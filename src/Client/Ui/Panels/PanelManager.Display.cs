namespace Mox.Manager;

// Shows and hides panels, and tells their components.
public partial class PanelManager
{
    const float DisplaySeconds = 0.2f;

    public static void SetUIVisible(PanelId id, SceneObject? go, bool isShow)
    {
        if (!go.Alive()) return;
        GuiMgr.panelCache.SavePanelVisibleState((int)id, isShow);
        var hasEffect = GuiMgr.panelCache.GetUICacheEntry((int)id) is { displayEffect: true };
        // Nobody sees a panel in a hidden layer, so it closes without the effect.
        if (go.GetComponent<Panel>() is not { } panel || !hasEffect || !isShow && !go.ActiveInHierarchy)
        {
            go.SetActive(isShow);
            return;
        }
        panel.Leaving = !isShow;
        // Text fields of a closing panel are deselected, so that the keyboard controls the game again.
        if (!isShow) foreach (var field in go.GetComponentsInChildren<InputField>()) field.IsSelected = false;
        var tween = go.GetComponent<TweenPanelDisplay>();
        var isNew = tween == null || isShow && !go.ActiveSelf;
        tween ??= AddDisplayTween(go);
        // A closing panel isn't switched off here, since its tween does that at the end.
        if (isShow) go.SetActive(true);
        tween.Play(isShow);
        // Starts the tween at its first value, or the panel would appear at full size for one frame.
        if (isNew) tween.ResetToBeginning();
    }

    static TweenPanelDisplay AddDisplayTween(SceneObject go)
    {
        var tween = go.AddComponent<TweenPanelDisplay>();
        tween.Duration = DisplaySeconds;
        tween.Method = TweenMethod.EaseIn;
        // The tween ignores the game's speed, since a window may also open while the game is paused.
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
