using Mox.Engine;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>A column of the table: a key, a click, or something that happens to the hero.</summary>
/// <param name="Brings">What shows that the wish has been granted: any of these words, as <see cref="Sight"/> names what the player sees.</param>
sealed partial record Wish(string Name, Action<PlayedGame> Do, string Brings = "")
{
    const string Work = "Gathering Errand Digging Dialog Crate Chest Workbench Pet Motor Resting rides";

    /// <summary>What the player types in the chat. Each of its letters is also a key of the game.</summary>
    const string Sentence = "quit me 12 geese.";

    /// <summary>What Escape may end. If it finds none of these, it drops the hero's target, or asks about quitting.</summary>
    const string Ends = "MessageBox Errand Gathering Digging SkillUse Resting AutoPlay means";

    static readonly string[] buttons =
        ["MessageBox/No", "Crate/TakeAll", "Recipes/Main", "Workbench/Take", "BuildMenu/TakeBack", "Pet/Stay", "Motor/Ride", "Chest/TakeAll", "Bag/Slot1"];

    /// <summary>Whether there is anything that the wish could apply to. If not, it may go unanswered.</summary>
    public Func<bool> Needs { get; init; } = () => true;

    /// <summary>Whether the wish is possible at all where the hero is. If not, the table has no such cell.</summary>
    public Func<bool> Exists { get; init; } = () => true;

    /// <summary>Whether the wish is also granted when a window covers the game, and closes that.</summary>
    public Func<bool> LeavesWindow { get; init; } = () => false;

    /// <summary>Whether the wish is granted in every state, whatever covers the game, except for a cutscene.</summary>
    public bool IsAlwaysGranted { get; init; }

    /// <summary>What the wish uses up.</summary>
    public string Costs { get; init; } = "";

    /// <summary>The key that is pressed, if the wish is a key.</summary>
    public Key Key { get; init; }

    /// <summary>Whether this happens to the hero. What it interrupts may then be over, if the player is told so.</summary>
    public bool IsEvent { get; init; }

    /// <summary>Whether this takes the hero out of his place and back again.</summary>
    public bool LeadsBack { get; init; }

    public static readonly Wish[] All =
    [
        Hold(Key.W, "walks looks strikes") with { Name = "W A S D", Needs = () => true, LeavesWindow = LiesBehindWindow },
        Tap(Key.Space, "Striking strikes"), Hold(Key.Space, "Striking strikes"), Tap('1', "SkillUse strikes"), Hold('1', "SkillUse strikes"),
        Tap('2', "SkillUse strikes"), Hold('2', "SkillUse strikes"), Tap('3', "SkillUse strikes"), Tap('4', "SkillUse strikes"), Tap('5', "SkillUse strikes GreatSkill"),
        Tap(Key.Tab, "means") with { Needs = () => FightManager.IsInFight }, Tap(Key.C, "sneaks"),
        Tap(Key.I, "Bag"), Tap(Key.K, "Recipes"), Tap(Key.Q, "carries") with { Costs = "1 of 1701" }, Tap(Key.X, "wields"), Tap(Key.T, "AutoPlay"),
        Tap(Key.E, Work) with { Needs = HasRing }, Hold(Key.E, Work) with { Needs = HasRing }, Tap(Key.F) with { Costs = "1 of 6101" }, Tap(Key.R),
        Tap(Key.G, "Shop"), Tap(Key.M, "map WorldHud"), Tap(Key.Enter, "ChatWindow"), Tap(Key.B, "BuildList emptyhanded"), Tap(Key.F11) with { Key = Key.None },
        Tap(Key.Escape, Ends) with { Needs = () => HasSeen(Key.Escape) },
        Twice(Key.Escape, Ends), Twice(Key.I, "Bag"), Twice(Key.E, Work), Twice(Key.T, "AutoPlay"), Twice(Key.M, "map WorldHud"),

        new("a chat message", game => game.Write(Sentence), $"writes:{Sentence.Replace(' ', '_')}") { IsAlwaysGranted = true, Exists = CanStandBlows },

        ClickFor(Key.Space, "Striking strikes"), ClickFor(Key.I, "Bag"), ClickFor(Key.K, "Recipes"), ClickFor(Key.Q, "carries") with { Costs = "1 of 1701" }, ClickFor(Key.T, "AutoPlay"),
        Click("a bush", () => Thing("Berry bush")), Click("a crate", () => Thing("Old Bert's tools")),
        Click("Old Bert", () => GameMgr.Instance.NpcMgr.FindMgr[101u]?.Value?.LocalPosition + Vector3.UnitY),
        Click("the dog", () => Data.GetPlayerPet(Data.myId)?.LocalPosition + Vector3.UnitY * 0.3f),
        Click("the motorbike", () => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId)?.LocalPosition + Vector3.UnitY * 0.6f),
        Click("the workbench", () => FurnitureMgr.Instance.GetFurnitureByItemId(4103)?.GetBuildingGO()?.Transform.Position + Vector3.UnitY * 0.4f),
        Click("the door", () => FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values.OfType<Mox.Build.BuildingDoor>().FirstOrDefault()?.GetBuildingGO()?.Transform.Position + Vector3.UnitY * 0.6f),
        Click("an enemy", () => Data.GetEnemyByCfgId(10702001)?.LocalPosition + Vector3.UnitY) with { Brings = "means Striking strikes" },
        Click("the ground", BareGround) with { Brings = "" },

        new("a double click on a button", game => { game.Click(Button()!); game.Play(0.1); game.Click(RawInput.Pointer); }) { Exists = () => Button() != null },

        .. Events,
    ];

    public override string ToString() => Name;

    static GameDataMgr Data => PlayedGame.Data;

    static bool HasRing() => GatherMgr.Instance is { } all
        && ((all.CurrentGatherId | all.CurrentOptFurnitureId | all.CurrentOptBuildingId) != 0 || (all.CurrentPetId | all.CurrentVehicleId | all.CurrentNPCId) != 0);

    static bool LiesBehindWindow() => !Keys.Typing
        && Mox.GUI.GuiMgr.panelCache.panelDict.Any(entry => entry.Value.yields && PanelManager.IsPanelOpened((Mox.GUI.PanelId)entry.Key));

    /// <summary>Some keys keep the player in a window. All others get through a window that yields, and most close it.</summary>
    static bool LeadsOut(Key key) => key is not (Key.E or Key.Enter or Key.Escape) && LiesBehindWindow();

    /// <summary>Each key is the twin of a button. If the player can't reach that button, any response will do.</summary>
    static bool HasButton(Key key) =>
        Scenes.FindAll<KeyTwin>().Exists(twin => twin.Names.Split(' ').Contains(NameOf(key)) && (WidgetEvents.InReach(twin.Object) || LeadsOut(key)));

    /// <summary>Whether the player has had time to see what the key means now. Before that, a press still belongs to what has just closed.</summary>
    static bool HasSeen(Key key) => Engine.Sight.Allows(key, default, Scenes.FindAll<KeyTwin>().Find(twin => twin.Names == NameOf(key) && WidgetEvents.InReach(twin.Object))?.Object);

    static string NameOf(Key key) => key is >= (Key)'1' and <= (Key)'5' ? $"{(char)key}" : $"{key}";

    static Wish Tap(char key, string brings) => Tap((Key)key, brings);
    static Wish Hold(char key, string brings) => Hold((Key)key, brings);
    static Wish Tap(Key key, string brings = "") => new(NameOf(key), game => game.Press(key), brings) { Key = key, Needs = () => HasButton(key) && HasSeen(key), LeavesWindow = () => LeadsOut(key) };
    static Wish Hold(Key key, string brings) => new($"{NameOf(key)} held", game => game.Hold(key, 0.6), brings) { Key = key, Needs = () => HasButton(key), LeavesWindow = () => LeadsOut(key) };

    static Wish Twice(Key key, string brings) => new($"{NameOf(key)} twice", game =>
    {
        game.Press(key);
        game.Play(0.1);
        game.Press(key);
    }, brings) { Needs = () => false };

    /// <summary>The main button of the open window.</summary>
    static string? Button() => Array.Find(buttons, name => Scenes.Find(name) is { } button && WidgetEvents.InReach(button));

    /// <summary>A click on the HUD button for this key, even when it shows beside a window: the click does what the key does.</summary>
    static Wish ClickFor(Key key, string brings) => new($"a click on the {NameOf(key)} button", game => game.Click(ButtonFor(key)!.Value), brings)
    {
        Exists = () => ButtonFor(key) != null, Needs = () => Engine.Sight.Allows(Key.None, ButtonFor(key)!.Value, null), LeavesWindow = LiesBehindWindow,
    };

    static Vector2? ButtonFor(Key key)
    {
        if (Scenes.Find("Hud")?.GetComponentsInChildren<KeyTwin>().Find(twin => twin.Names == NameOf(key)) is not { } twin) return null;
        List<SceneObject> hits = [];
        WidgetEvents.HitAll(Driver.PlaceOf(twin.Object), hits);
        return hits.Find(hit => hit.GetComponent<WindowCover>() == null) == twin.Object ? Driver.PlaceOf(twin.Object) : null;
    }

    static Wish Click(string what, Func<Vector3?> place) =>
        new($"a click on {what}", game => game.Click(Driver.OnScreen(place()!.Value)), Work) { Exists = () => place() is { } at && IsInSight(at), Needs = () => Engine.Sight.Allows(Key.None, Driver.OnScreen(place()!.Value), null) };

    static Vector3? Thing(string name) =>
        GatherMgr.Instance.ResDicValues.FirstOrDefault(res => res.resource.Row?.Name == name && res.CanOpt())?._objTransform?.Position + Vector3.UnitY * 0.4f;

    /// <summary>A place beside the hero where a click does nothing, even if he has moved on a little.</summary>
    static Vector3? BareGround()
    {
        return Enumerable.Range(0, 8).Select(turn => Driver.Hero.LocalPosition + 2 * Angles.Direction(45 * turn))
            .Where(place => Enumerable.Range(0, 4).All(side => IsBare(place + 0.5f * Angles.Direction(90 * side)))).Cast<Vector3?>().FirstOrDefault();

        static bool IsBare(Vector3 place) => GatherMgr.Instance.MeantAt(Driver.OnScreen(place)) == null;
    }

    static bool IsInSight(Vector3 place) =>
        Driver.OnScreen(place) is var at && at.X > 0 && at.Y > 0 && at.X < Screen.Width && at.Y < Screen.Height && WidgetEvents.Hit(at) == null;
}
