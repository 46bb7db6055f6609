namespace Mox.GUI;

/// <summary>What happens to a panel's object when the panel is closed.</summary>
public enum UICacheType { Normal, DynamicCache, DontDestroy, DestroyWhenClose, None = 9 }

/// <summary>All panels by number, with their templates, their places on the screen, and their objects if these exist. Scripts fill this list.</summary>
public partial class PanelCache
{
    /// <summary>The data of one panel. Scripts use the same object.</summary>
    public class Entry
    {
        public string? path, name;
        public AnchorType anchor;
        public Vector3 startPosition;
        public SceneObject? panelObject;
        public int depth;
        public UICacheType cacheType;
        /// <summary>Whether the panel grows and fades as it opens and closes.</summary>
        public bool displayEffect;
        /// <summary>
        /// What the panel waits for when it opens by itself. If it covers the game, it never appears while the player is pressing keys or an enemy is about to
        /// attack.
        /// </summary>
        internal Calm WaitsFor { get => covers ? field | Calm.Hands | Calm.Safety : field; private set; }
        /// <summary>Whether the panel blocks keys and touches that are meant for the game.</summary>
        public bool covers;
        /// <summary>
        /// Whether the window closes when an enemy's hit begins a fight, or when the player walks or attacks. Only for windows that cost nothing to close.
        /// </summary>
        public bool yields;
        /// <summary>The conditions of <see cref="WaitsFor"/> as words, as written in the panel's file.</summary>
        public string waitsFor
        {
            get => $"{WaitsFor}";
            set
            {
                if (Enum.TryParse<Calm>(value.Replace(' ', ','), ignoreCase: true, out var calm)) WaitsFor = calm;
                else Log.Error($"panels/{name}.json waits for '{value}', but not all of these are conditions in Calm");
            }
        }
        public bool changeVisibleOnDragCard = true;
    }

    public readonly Dictionary<int, Entry> panelDict = [];
    public readonly Dictionary<int, bool> panelOriginalVisible = [];
    /// <summary>Other numbers that also stand for a panel, each with the one under which the panel is listed.</summary>
    readonly Dictionary<int, int> otherNumbers = [];

    public SceneObject? this[int id] => GetUICacheObject(id);
    public SceneObject? GetUICacheObject(int id) => GetUICacheEntry(id)?.panelObject.OrNull();
    public Entry? GetUICacheEntry(int id) => panelDict.GetValueOrDefault(otherNumbers.GetValueOrDefault(id, id));
    public string? GetPath(int id) => GetUICacheEntry(id)?.path;

    public void LoadUIEntriesFromLua(int[] panelIds, Entry[] entries)
    {
        for (var i = 0; i < entries.Length; i++)
        {
            panelDict.Add(panelIds[i], entries[i]);
            panelOriginalVisible[panelIds[i]] = false;
        }
    }

    /// <summary>Makes another number stand for a panel, or for a part of it.</summary>
    public void ShareEntry(int id, int with) => otherNumbers[id] = with;

    public void SavePanelVisibleState(int id, bool vi) => panelOriginalVisible[id] = vi;

    public void Destroy(int id)
    {
        if (GetUICacheEntry(id) is not { } entry) return;
        entry.panelObject.OrNull()?.DestroyNow();
        SavePanelVisibleState(id, false);
        entry.panelObject = null;
    }

    /// <summary>Prepares a panel: loads it and puts it in its place, or puts a stored one back into the interface.</summary>
    public IEnumerator Touch(int panel)
    {
        if (GetUICacheEntry(panel) is not { } entry) yield break;
        if (!entry.panelObject.Alive())
        {
            var load = ResourceMgr.Instance.Load<SceneObject>(entry.path ?? "");
            yield return load;
            // Another task may have placed the panel while this one was loading.
            if (entry.panelObject.Alive() || load.Resource is not SceneObject template) yield break;
            Place(entry, template.Clone()).SetActive(true);
        }
        else if (entry.panelObject.Transform.Parent == null) AttachAgain(entry).SetActive(true);
        Ready(panel, entry.panelObject!, shown: true);
    }

    /// <summary>Prepares a panel from a template that the caller has loaded. If that is null, puts a stored panel back into the interface.</summary>
    public void UILoadComplete(int panel, object? newObj, bool notShowAfterLoad = false)
    {
        if (GetUICacheEntry(panel) is not { } entry) return;
        if (newObj is SceneObject template) Place(entry, template.Clone());
        else if (!entry.panelObject.Alive()) return;
        else if (entry.panelObject.Transform.Parent == null) AttachAgain(entry);
        entry.panelObject!.SetActive(!notShowAfterLoad);
        Ready(panel, entry.panelObject, !notShowAfterLoad);
    }

    static SceneObject Place(Entry entry, SceneObject made)
    {
        // The panel stays switched off until it has its place and size, so that its components don't start too early.
        made.SetActive(false);
        made.Name = entry.name ?? made.Name;
        entry.panelObject = made;
        Attach(entry, made);
        return made;
    }

    static SceneObject AttachAgain(Entry entry)
    {
        var kept = entry.panelObject!;
        Attach(entry, kept);
        foreach (var panel in kept.GetComponentsInChildren<Panel>(includeInactive: true)) panel.ResetAnchors();
        return kept;
    }

    static void Attach(Entry entry, SceneObject go)
    {
        go.Transform.SetParent(GuiMgr.Instance.GetAnchor(entry.anchor), keepWorld: false);
        go.Transform.LocalPosition = entry.startPosition;
        go.Transform.LocalScale = new Vector3(GuiMgr.baseUISizeRate, GuiMgr.baseUISizeRate, 1);
    }

    void Ready(int id, SceneObject go, bool shown)
    {
        SavePanelVisibleState(id, shown);
        GuiMgr.Instance.SwitchOrientation(go);
        PanelMail.Of(go).Ready();
    }
}
