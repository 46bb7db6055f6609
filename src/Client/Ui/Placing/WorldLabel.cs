using static Mox.GUI.HUD.Claim;

namespace Mox.GUI.HUD;

/// <summary>How a text in the world makes room when something else is in its place.</summary>
public enum MakesRoom
{
    /// <summary>For the plate with a unit's name and health bar, and for the labels of things.</summary>
    ByHiding,
    /// <summary>The text moves only as far as it has to, to stay on the screen and off the interface.</summary>
    AtTheEdge,
    /// <summary>The text moves away from everything else. A line connects it to the thing that it belongs to.</summary>
    ByMoving,
}

/// <summary>
/// What takes room on the screen. <c>Body</c> is the player's hero, and <c>Own</c> the plate over him. The other plates are those of other players'
/// <c>Heroes</c>, of <c>Fighters</c>, who have a health bar, and of <c>People</c>, who have none. <c>Bars</c> are over damaged things, and <c>Things</c> are signs
/// such as those over loot. <c>Marches</c> and <c>Places</c> are mostly on the map.
/// </summary>
[Flags]
enum Claim
{
    Nothing = 0, Buttons = 1, Ring = 2, Speech = 4, Body = 8,
    Heroes = 16, Bars = 32, Fighters = 64, Things = 128, People = 256, Own = 512, Pets = 1024, Marches = 2048, Places = 4096,
    Anything = ~Nothing,
}

/// <summary>
/// A text that belongs to a thing in the world or on the map. A <see cref="TargetPosition"/> on the same object says where the thing is. When the thing leaves
/// the screen on the left or right, its text hides instead of being cut off.
/// </summary>
public sealed class WorldLabel : Component
{
    /// <summary>
    /// For each kind of text, what it makes room for: with the whole text or plate, or only with the name on it. Texts are placed in the order of these rows, so
    /// each makes room only for what is there already. The plates of other players' heroes, and all texts on the map, move away; the others hide.
    /// </summary>
    static readonly (Claim Who, Claim Whole, Claim Name)[] rules =
    [
        (Heroes, Buttons | Heroes, Speech),
        // The player has to see which fence is about to break, even while the enemy that attacks it stands in front of it.
        (Bars, Buttons | Heroes, Nothing),
        (Fighters, Buttons | Ring, Speech | Body | Heroes | Bars | Fighters),
        // What the player has laid down for a friend stays named when the friend comes for it.
        (Things, Buttons | Fighters, Nothing),
        (People, Buttons | Ring, Speech | Body | Heroes | Bars | Fighters | Things | People),
        (Own, Buttons | Ring, Anything & ~Body),
        (Pets, Buttons | Ring, Anything),
        (Marches, Buttons, Nothing),
        (Places, Anything, Nothing),
    ];

    /// <summary>The size of a plate with a short name, and its height with a health bar below the name, or with only the bar.</summary>
    const float LeastWidth = 66, Height = 30, HeightWithBar = 35, HeightOfBar = 13;
    /// <summary>The width of a thing's bar with the repair sign beside it, and how far that sign reaches below the bar.</summary>
    const float ThingWidth = 122, ThingDepth = 13;
    /// <summary>The hero's width on the screen, as a share of his height there.</summary>
    const float BodyWidth = 0.4f;
    /// <summary>
    /// The names of two heroes swap their order only when the hero with the upper name stands lower on the screen by this many pixels. Otherwise, the names
    /// would flicker when heroes run side by side.
    /// </summary>
    const float SameHeight = 6;
    static readonly Vector3 away = new(0, 0, -10000);

    static readonly HudAreas buttons = new(PanelId.WorldHUD, PanelId.HUD, PanelId.JOYSTICK);
    /// <summary>All texts, beginning with those of heroes, from the one who stands lowest on the screen to the highest.</summary>
    static readonly List<WorldLabel> all = [];
    static readonly List<(Claim By, ScreenArea Area)> taken = [];
    static readonly List<ScreenArea> found = [];
    static long frame;

    public MakesRoom way;
    /// <summary>
    /// How far a text may move away, as a multiple of its height; 0 for any distance. If that isn't far enough, the text hides, since it would seem to belong
    /// to something else.
    /// </summary>
    public float farthest;
    public Widget label = null!;
    /// <summary>The unit's health bar, and what it says, if it has them.</summary>
    public Widget? bar, speech;
    public SceneObject? leader;
    TargetPosition? place;
    Label? text;
    Vector3? home;
    Vector2 foot;
    Room plateRoom = new(), nameRoom = new();

    static WorldLabel() => GameLoop.Resetting += static () => frame = 0;

    /// <summary>Texts are placed when each <see cref="TargetPosition"/> has followed its thing.</summary>
    public override int StepOrder => 1;

    BaseUnit? Owner => place?.unit;
    bool IsSeen => label.Alive() && Transform.LocalPosition.Z == 0;

    Claim Kind => (way, Owner) switch
    {
        (MakesRoom.AtTheEdge, _) => Marches,
        (MakesRoom.ByMoving, _) => Places,
        (_, null) => bar == null ? Things : Bars,
        (_, PetUnit) => Pets,
        (_, { ClientData.Type: EntityType.Player } hero) => hero.Pid == Data.myId ? Own : Heroes,
        _ => HasBar ? Fighters : People,
    };

    public override void Awake()
    {
        place = GetComponent<TargetPosition>();
        if (leader?.GetComponent<Widget>() is { } line) foot = leader.Transform.LocalPosition.AsVector2() - new Vector2(0, line.Height / 2);
    }

    public override void OnEnable() => all.Add(this);
    public override void OnDisable() => all.Remove(this);

    /// <summary>The first text that is called in a frame places them all.</summary>
    public override void LateStep()
    {
        if (frame == Clock.Frame) return;
        frame = Clock.Frame;
        taken.Clear();
        foreach (var area in buttons.Now) taken.Add((Buttons, area));
        foreach (var ring in HidesPlates.Shown) if (ScreenArea.OfVisible(ring.Object) is { } area) taken.Add((Ring, area));
        foreach (var kept in BubbleMsg.KeepsClear.Shown) if (kept.words && ScreenArea.OfVisible(kept.Object) is { } area) taken.Add((Speech, area));
        if (Data is { myPlayerUnit: { CanUseRes: true } me, MainCamera: { } eye }) taken.Add((Body, BodyOf(me, eye)));
        StackHeroes();
        // During a fight, no name covers the hero's health.
        if (FightManager.IsInFight && all.Find(static text => text.Kind == Own) is { IsSeen: true } own) taken.Add((Body, own.Takes(isNamed: false)));
        foreach (var (who, whole, name) in rules)
            foreach (var text in all)
                if (text.IsSeen && text.Kind == who) text.TakeRoom(who, whole, name);
    }

    /// <summary>What is taken by any of these. The list is reused.</summary>
    static List<ScreenArea> TakenBy(Claim any)
    {
        found.Clear();
        foreach (var (by, area) in taken) if ((by & any) != 0) found.Add(area);
        return found;
    }

    /// <summary>
    /// Lifts a hero's plate above the plates of heroes who are beside him or nearer to the camera. That way, all of them can be read, and each name is closest
    /// to its own hero.
    /// </summary>
    static void StackHeroes()
    {
        for (var i = 1; i < all.Count; i++)
            for (var k = i; k > 0 && all[k].StandsBefore(all[k - 1]); k--) (all[k], all[k - 1]) = (all[k - 1], all[k]);
        for (var i = 1; i < all.Count && all[i].IsHero; i++)
            for (var k = 0; k < i; k++)
            {
                if (!all[i].IsSeen || !all[k].IsSeen) continue;
                var (area, lower) = (all[i].Plate, all[k].Plate);
                // One pixel more, or they would still overlap by a rounding error.
                if (area.Meets(lower)) Shift(all[i].Transform, new(0, lower.High.Y - area.Low.Y + 1));
            }
    }

    bool IsHero => Kind is Own or Heroes;
    float Feet => Data.MainCamera is { } eye && Owner is { CanUseRes: true } unit ? eye.WorldToScreen(unit.LocalPosition).Y : 0;
    bool StandsBefore(WorldLabel other) => IsHero && (!other.IsHero || Feet + SameHeight < other.Feet);

    /// <summary>The area of the text on the screen; null while the thing that it belongs to can't be seen.</summary>
    internal ScreenArea? Area => IsSeen && label.Object.ActiveInHierarchy ? ScreenArea.Of(label.Transform, label.Rectangle.Min, label.Rectangle.Max) : null;

    /// <summary>Where the plate with the unit's name and health bar is, or would be if the name weren't hidden.</summary>
    internal ScreenArea Plate => Takes(isNamed: true);

    ScreenArea Takes(bool isNamed)
    {
        var (width, depth) = Kind == Bars ? (ThingWidth, ThingDepth) : (Math.Max(LeastWidth, isNamed ? label.Width : 0), 0);
        return ScreenArea.Of(Transform, new(-width / 2, -depth), new(width / 2, !isNamed ? HeightOfBar : HasBar ? HeightWithBar : Height));
    }

    bool HasBar => bar is { Object.ActiveSelf: true };

    internal static ScreenArea BodyOf(BaseUnit unit, Camera eye)
    {
        Vector2 feet = eye.WorldToScreen(unit.LocalPosition).AsVector2(), head = eye.WorldToScreen(unit.LocalPosition + Vector3.UnitY * unit.modelHeight).AsVector2();
        var half = new Vector2((head.Y - feet.Y) * BodyWidth / 2, 0);
        return new(feet - half, head + half);
    }

    /// <summary>Whether the unit can be seen, or the thing is between the left and right edges of the screen.</summary>
    bool IsInPicture => Owner is { } unit && Data.MainCamera is { } eye ? BodyOf(unit, eye).Meets(new(Vector2.Zero, new(Screen.Width, Screen.Height)))
        : PanelSpace.ToScreen(Transform, Vector2.Zero).X is var pin && pin >= 0 && pin <= Screen.Width;

    /// <summary>Shows the text where the earlier ones have left room, and keeps the later ones away from it.</summary>
    void TakeRoom(Claim who, Claim whole, Claim name)
    {
        if (way != MakesRoom.ByHiding)
        {
            Move(who, TakenBy(whole));
            return;
        }
        var area = Plate;
        var others = TakenBy(whole);
        var free = area.Within(Screen.Width);
        // The name of another player's hero also stays when he is off the screen, since it shows where he is. Any other name would seem to belong to nobody.
        if (who == Heroes) free = free.ClearOf(others);
        else if (!IsInPicture || !plateRoom.IsFree(area, others))
        {
            Transform.LocalPosition = away;
            return;
        }
        if (free != area) Shift(Transform, free.Low - area.Low);
        if (Owner != null) ShowName(IsNamed && nameRoom.IsFree(Plate, TakenBy(name)));
        if (label.Object.ActiveSelf || HasBar) taken.Add((who, Takes(label.Object.ActiveSelf)));
        if (speech is { Object.ActiveInHierarchy: true }) PlaceSpeech(speech);
    }

    /// <summary>
    /// During a fight, the player's own name is hidden, since it would cover the enemy in front of him. His death ends the fight, but the enemy still stands
    /// before him while he falls.
    /// </summary>
    bool IsNamed => (text ??= label.Object.GetComponentInChildren<Label>(includeInactive: true)) is { Text.Length: > 0 }
        && (Kind != Own || !FightManager.IsInFight && !Owner!.IsDead);

    void ShowName(bool shows)
    {
        if (label.Object.ActiveSelf == shows) return;
        label.Object.SetActive(shows);
        GetComponent<HUDLayout>()?.AutoLayout();
    }

    /// <summary>Moves a unit's speech sideways, clear of the buttons, but never so far that somebody else would seem to be speaking.</summary>
    static void PlaceSpeech(Widget words)
    {
        var place = words.Transform;
        place.LocalPosition = place.LocalPosition with { X = 0 };
        var area = ScreenArea.Of(place, words.Rectangle.Min, words.Rectangle.Max);
        var free = area.Beside(TakenBy(Buttons)).Within(Screen.Width);
        if (Vector2.Distance(free.Low, area.Low) < (area.High.X - area.Low.X) / 2) Shift(place, free.Low - area.Low);
    }

    /// <summary>Moves something by this many pixels.</summary>
    static void Shift(Transform thing, Vector2 way) =>
        thing.LocalPosition += PanelSpace.OfScreen(thing.Parent!, way) - PanelSpace.OfScreen(thing.Parent!, Vector2.Zero);

    void Move(Claim who, List<ScreenArea> others)
    {
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var (min, max) = label.Rectangle;
        var own = ScreenArea.Of(place, min, max);
        var wanted = own.Within(Screen.Width);
        var at = wanted.ClearOf(others);
        if (!IsInPicture || farthest > 0 && Vector2.Distance(at.Low, wanted.Low) > farthest * (own.High.Y - own.Low.Y))
        {
            Transform.LocalPosition = away;
            return;
        }
        taken.Add((who, at));
        if (at != own) Shift(place, at.Low - own.Low);
        if (leader != null) DrawLine(leader, min + place.LocalPosition.AsVector2(), max + place.LocalPosition.AsVector2());
    }

    /// <summary>Draws the line from the thing to the nearest point of the text, unless the text is on the thing itself.</summary>
    void DrawLine(SceneObject line, Vector2 low, Vector2 high)
    {
        var way = Vector2.Clamp(foot, low, high) - foot;
        line.SetActive(way != Vector2.Zero);
        line.GetComponent<Widget>()!.Height = (int)way.Length();
        line.Transform.LocalPosition = new(foot + way / 2, 0);
        line.Transform.LocalEulerAngles = new(0, 0, -float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)));
    }

    /// <summary>The room for something that hides. It comes back only when nothing has been in its place for a moment, or it would flicker while units pass.</summary>
    struct Room()
    {
        const float Pause = 0.3f;

        double takenAt = double.NegativeInfinity;

        public bool IsFree(ScreenArea area, List<ScreenArea> others)
        {
            if (area.MeetsAny(others)) takenAt = Clock.Time;
            return Clock.Time - takenAt >= Pause;
        }
    }
}
