namespace Mox.Manager;

/// <summary>
/// Opens and closes panels by number. The client asks the scripts with <see cref="CheckShow"/> and <see cref="Close"/>. If they agree, they call <see
/// cref="CheckShowFromLua"/> and <see cref="CloseFromLua"/>.
/// </summary>
public partial class PanelManager : Singleton<PanelManager>
{
    static ScriptFunction? checkShow, close, closeScreenPanel;

    /// <summary>The scripts' part of this manager, which they set before the first panel opens.</summary>
    public ScriptTable? luaPanelMgr;
    public bool needUnloadAssets;
    public readonly PanelCacheQueue dynamicCacheQueue = new();
    /// <summary>The panels that are being loaded. A second request for one of them waits for the same load.</summary>
    readonly List<(PanelId Panel, Coroutine Task)> loadingQueue = [];

    /// <summary>The panels that the player has opened by a press, but that aren't shown yet.</summary>
    readonly HashSet<PanelId> pressedFor = [];
    /// <summary>The window that the player last opened from the menu.</summary>
    PanelId fromMenu;

    public PanelCache panelCache => GuiMgr.panelCache;

    public static void CheckShow(PanelId panelId, object? data = null) => Ask(ref checkShow, "CheckShow", (int)panelId, data);
    /// <summary>Opens a panel that the player hasn't asked for, as soon as the conditions in the panel's file hold.</summary>
    /// <param name="isTrue">Whether the panel's news is still true; when it isn't, the request is dropped.</param>
    public static void ShowWhenCalm(PanelId panelId, object? data = null, Func<bool>? isTrue = null) =>
        Unasked.Instance.Ask(panelId, data, () => CheckShow(panelId, data), isTrue);
    public static void Close(PanelId panelId, object? data = null) => Ask(ref close, "Close", (int)panelId, data);
    /// <summary>
    /// Closes a panel that the player isn't closing himself, such as the box of a crate that has vanished. If he presses something at that moment, the press
    /// still counts for the panel.
    /// </summary>
    public static void TakeAway(PanelId panelId, object? data = null)
    {
        if (GuiMgr.panelCache[(int)panelId].OrNull() is { } panel) Sight.NoteGone(panel);
        Close(panelId, data);
    }

    /// <summary>
    /// Call this when the player opens something from the menu, or presses Escape. If the window that he opened before is still loading, it is cancelled.
    /// </summary>
    /// <param name="next">The window that is opening; none for the map and build mode.</param>
    /// <returns>Whether anything was cancelled.</returns>
    internal static bool DropAwaited(PanelId next = default)
    {
        var isAwaited = Instance.pressedFor.Contains(Instance.fromMenu);
        if (isAwaited) Close(Instance.fromMenu);
        Instance.fromMenu = next;
        // The player can't have seen a dialogue that is still loading. If it was opening by itself, it comes back later.
        if (!IsLoading(PanelId.DIALOG)) return isAwaited;
        Unasked.Instance.GiveWay();
        Close(PanelId.DIALOG);
        EventConstants.DIALOG_HIDE.Send();
        return true;
    }

    public static void CloseScreenPanel() => Ask(ref closeScreenPanel, "CloseScreenPanel");

    static void Ask(ref ScriptFunction? handle, string function, params object?[] args)
    {
        if (!handle.Alive()) handle = Instance.luaPanelMgr.OrNull()?.Function(function);
        if (handle == null) LogUtils.Warn("PanelManager: the scripts have no", function);
        else handle.Call(args);
    }

    public static bool HasScreenPanel() =>
        LuaUtils.CallLuaFunctionWithSelf("HasScreenPanel", Instance.luaPanelMgr) is [bool has, ..] && has;

    /// <summary>
    /// The cross that closes the window, if the window is open and nothing more urgent covers it. The notice that the game is waiting for the server doesn't
    /// count.
    /// </summary>
    internal static SceneObject? CrossOf(PanelId panelId)
    {
        if (!IsPanelOpened(panelId) || GuiMgr.panelCache[(int)panelId]?.Transform.FindBelow("Window/Close") is not { } cross) return null;
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(PanelSpace.ToScreen(cross, Vector2.Zero), hits);
        return hits.Find(static hit => hit.GetComponentInParent<GUI.WaitingMsg.WaitingMsgPanel>() == null) == cross.Object ? cross.Object : null;
    }

    /// <summary>
    /// The open windows. When the player walks, attacks, opens a menu or presses Escape, they close from front to back, up to the first that doesn't yield. If
    /// the front one opened by itself, a click beside it is meant for the game, too.
    /// </summary>
    internal static readonly Cover Windows = new("a window", static () => YieldingFront() is not { } front ? WindowCover.Shows ? Way.None : null
        : Way.Step | Way.Menu | Way.Attack | Way.Escape | (Unasked.Instance.HasOpened(front) ? Way.Click : Way.None), StepOut);

    static bool StepOut()
    {
        if (YieldingFront() is not { } front) return false;
        WidgetEvents.Execute(CrossOf(front)!, "OnClick");
        return !IsPanelOpened(front);
    }

    /// <summary>The front window that closes when the player walks or attacks. One that has just opened by itself stays, so that he can read it.</summary>
    static PanelId? YieldingFront()
    {
        foreach (var panel in Yielding) if (!Sight.HasJustCome(GuiMgr.panelCache[(int)panel]) && CrossOf(panel) != null) return panel;
        return null;
    }

    /// <summary>The open windows that close when the player walks or a fight begins.</summary>
    internal static PanelId[] Yielding => [.. GuiMgr.panelCache.panelDict.Where(static entry => entry.Value.yields).Select(static entry => (PanelId)entry.Key).Where(IsPanelOpened)];

    Coroutine? LoadOf(PanelId panelId) => loadingQueue.Find(l => l.Panel == panelId).Task;

    public static bool IsLoading(PanelId panelId) => Instance.LoadOf(panelId) != null;
    /// <summary>Whether any panel is loading, and will be shown then.</summary>
    internal static bool IsLoadingAny => Instance.loadingQueue.Count > 0;

    /// <summary>Whether the player has opened a window that is still loading.</summary>
    internal static bool IsWindowAwaited
    {
        get
        {
            foreach (var panel in Instance.pressedFor) if (GuiMgr.panelCache.GetUICacheEntry((int)panel) is { covers: true }) return true;
            return false;
        }
    }

    /// <summary>Whether a loading screen hides the game, either a journey's or the one that introduces the fighters of a duel.</summary>
    internal static bool IsLoadingShown => IsPanelOpened(PanelId.SWITCHLOADING) || IsPanelOpened(PanelId.LOADING);

    public static bool IsPanelOpened(PanelId panelId) => GuiMgr.panelCache[(int)panelId] is { ActiveSelf: true } go && !IsHiding(go);

    public void CheckShowFromLua(PanelId panelId, object? data = null)
    {
        var isUnasked = Unasked.Instance.NoteOpened(panelId);
        if (Sight.IsPressing && !isUnasked) pressedFor.Add(panelId);
        var go = panelCache[(int)panelId];
        dynamicCacheQueue.RemoveUICacheQueue(panelId);
        // A logout may have taken the panel out of the interface, so it has to be put back first.
        if (go == null || panelCache.IsPutAway((int)panelId))
        {
            var task = LoadOf(panelId) is { } pending ? DelayCheckShow(panelId, data, pending) : TouchAndShow(panelId, data);
            CoroutineMgr.Instance.StartCoroutine(task);
        }
        else Show(panelId, data);
    }

    /// <summary>Shows the panel. If the player hasn't opened it by a press, he can't have seen it yet, and his next press is meant for something else.</summary>
    void Show(PanelId panelId, object? data)
    {
        var go = panelCache[(int)panelId];
        var isWished = pressedFor.Remove(panelId);
        if (panelCache.GetUICacheEntry((int)panelId) is { covers: true } && go != null)
        {
            // The player has opened this window while chatting, so his keys now belong to it, and no longer to the chat line behind it.
            if (isWished) InputField.Leave();
            else Sight.NoteCome(go);
        }
        SetUIVisible(panelId, go, true);
        NoticePanelMsg(go, panelId, data, true);
    }

    /// <summary>Loads and places the panel if needed, then shows it.</summary>
    public IEnumerator TouchAndShow(PanelId panelId, object? data)
    {
        var load = CoroutineMgr.Instance.StartCoroutine(panelCache.Touch((int)panelId));
        loadingQueue.Add((panelId, load));
        yield return load;
        // The panel may have been closed while it was loading.
        if (!loadingQueue.Remove((panelId, load))) yield break;
        Show(panelId, data);
    }

    /// <summary>Waits until the panel has loaded, and then asks the scripts again whether to show it.</summary>
    public IEnumerator DelayCheckShow(PanelId panelId, object? data, Coroutine? wait)
    {
        while (wait != null)
        {
            yield return wait;
            // The panel was closed while it was loading, so it isn't shown.
            if (wait.Cancelled) yield break;
            var next = LoadOf(panelId);
            // The panel has loaded, but the request that loaded it shows it only in the next frame.
            if (next == wait) yield return null;
            wait = next;
        }
        CheckShow(panelId, data);
    }

    public void CloseFromLua(PanelId panelId, object? data = null)
    {
        Unasked.Instance.NoteClosed(panelId);
        pressedFor.Remove(panelId);
        var go = panelCache[(int)panelId];
        if (go is { ActiveSelf: true } && !IsHiding(go))
        {
            // The player hasn't pressed anything, so the window is closing by itself.
            if (!Sight.IsPressing && panelCache.GetUICacheEntry((int)panelId) is { covers: true }) Sight.NoteGone(go);
            NoticePanelMsg(go, panelId, data, false);
            SetUIVisible(panelId, go, false);
            if (!dynamicCacheQueue.IsInCacheQueue(panelId)) ApplyCacheType(panelId);
        }
        if (LoadOf(panelId) is not { } load) return;
        loadingQueue.Remove((panelId, load));
        CoroutineMgr.Instance.CancelCoroutine(load);
    }

    /// <summary>Whether the player is typing into a field of that panel. An empty field counts only if a lost connection has interrupted him.</summary>
    public static bool IsTypedIn(PanelId panelId) => Keys.Typing && GuiMgr.panelCache[(int)panelId].OrNull()?.GetComponentsInChildren<InputField>()
        .Any(field => field.IsSelected && (field.Value != "" || MoxMain.Instance.FollowsReconnect)) == true;

    static bool IsHiding(SceneObject go) => go.GetComponent<Panel>() is { Leaving: true };

    void ApplyCacheType(PanelId panelId)
    {
        var cacheType = panelCache.GetUICacheEntry((int)panelId)?.cacheType;
        if (cacheType == UICacheType.DynamicCache) dynamicCacheQueue.AddUICacheQueue(panelId);
        else if (cacheType == UICacheType.DestroyWhenClose) DestroyPanel(panelId);
        else return;
        CheckClearUICache();
    }

    void DestroyPanel(PanelId panelId)
    {
        panelCache.Destroy((int)panelId);
        needUnloadAssets = true;
    }

    /// <summary>Destroys the closed panels that have been kept long enough, and unloads the assets that only they used.</summary>
    public void CheckClearUICache()
    {
        if (dynamicCacheQueue.CheckClearCache(out var needDestroy)) needDestroy!.ForEach(DestroyPanel);
        if (!needUnloadAssets) return;
        ResourceMgr.Instance.UnloadUnusedResource();
        needUnloadAssets = false;
    }

    /// <summary>Called at logout: forgets closed panels and ends all loads. The objects stay.</summary>
    public void ClearAll()
    {
        dynamicCacheQueue.ClearAll();
        needUnloadAssets = false;
        foreach (var (_, load) in loadingQueue) CoroutineMgr.Instance.CancelCoroutine(load);
        loadingQueue.Clear();
        pressedFor.Clear();
    }
}
