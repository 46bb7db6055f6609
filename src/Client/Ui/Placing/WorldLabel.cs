namespace Mox.GUI.HUD;

/// <summary>How a text in the world makes room when something else is in its place. Texts are placed in the order of these values.</summary>
public enum MakesRoom
{
    /// <summary>
    /// For the plate with a unit's name and health bar, and for the labels of things. A plate hides when it would cover the interface, or when its unit or
    /// thing is off the screen, unless it is that of another player's hero. A name also hides when it would cover the hero or another text.
    /// </summary>
    ByHiding,
    /// <summary>The text moves only as far as it has to, to stay on the screen and off the interface.</summary>
    AtTheEdge,
    /// <summary>The text moves away from the hero, the interface and all other texts. A line connects it to the thing that it belongs to.</summary>
    ByMoving,
}

/// <summary>
/// A text that belongs to a thing in the world or on the map. A <see cref="TargetPosition"/> on the same object says where the thing is. When the thing leaves
/// the screen on the left or right, its text hides instead of being cut off.
/// </summary>
public sealed class WorldLabel : Component
{
    /// <summary>The size of a unit's plate, with its bar and its name.</summary>
    const float LeastWidth = 66, Height = 30;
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

    static readonly HudAreas buttons = new(PanelId.HUD), interfaces = new(PanelId.WorldHUD, PanelId.HUD, PanelId.JOYSTICK);
    /// <summary>Areas that the next text in this frame mustn't cover: earlier texts and, for texts that move away, the interface.</summary>
    static readonly List<ScreenArea> taken = [];
    /// <summary>Where the names of people, creatures and things are in this frame, and where they were in the last one.</summary>
    static List<ScreenArea> names = [], earlierNames = [];
    /// <summary>Where the names of other players' heroes are.</summary>
    static readonly List<ScreenArea> heroNames = [];
    /// <summary>The plates of all heroes, from the one who stands lowest on the screen to the highest. They are placed before all others.</summary>
    static readonly List<WorldLabel> heroPlates = [];
    static ScreenArea hero, ownName;
    static long frame, movingFrame;

    public MakesRoom way;
    /// <summary>
    /// How far a text may move away, as a multiple of its height; 0 for any distance. If that isn't far enough, the text hides, since it would seem to belong
    /// to something else.
    /// </summary>
    public float farthest;
    public Widget label = null!;
    /// <summary>What the unit says, if it can speak.</summary>
    public Widget? speech;
    public SceneObject? leader;
    Label? text;
    Vector3? home;
    Vector2 foot;

    static WorldLabel() => GameLoop.Resetting += static () => frame = movingFrame = 0;

    /// <summary>Texts are placed after everything else, in the order of <see cref="MakesRoom"/>.</summary>
    public override int StepOrder => 1 + (int)way;

    public override void Awake()
    {
        if (leader?.GetComponent<Widget>() is { } line) foot = leader.Transform.LocalPosition.AsVector2() - new Vector2(0, line.Height / 2);
    }

    /// <summary>The area of the text on the screen; null while the thing that it belongs to can't be seen.</summary>
    internal ScreenArea? Area
    {
        get
        {
            if (Transform.LocalPosition.Z != 0 || !label.Object.ActiveInHierarchy) return null;
            var (min, max) = label.Rectangle;
            return ScreenArea.Of(label.Transform, min, max);
        }
    }

    public override void LateStep()
    {
        // The thing that the text belongs to can't be seen, so the text is hidden, and mustn't push others aside.
        if (Transform.LocalPosition.Z != 0) return;
        if (frame != Clock.Frame)
        {
            frame = Clock.Frame;
            taken.Clear();
            (names, earlierNames) = (earlierNames, names);
            names.Clear();
            heroNames.Clear();
            hero = Data is { myPlayerUnit: { CanUseRes: true } me, MainCamera: { } eye } ? BodyOf(me, eye) : default;
            PlaceHeroes();
        }
        if (way != MakesRoom.ByHiding) Move();
        else if (!heroPlates.Contains(this)) Hide();
    }

    public override void OnDisable() => heroPlates.Remove(this);

    static void PlaceHeroes()
    {
        for (var i = 1; i < heroPlates.Count; i++)
            if (FeetOf(heroPlates[i - 1]) > FeetOf(heroPlates[i]) + SameHeight) (heroPlates[i - 1], heroPlates[i]) = (heroPlates[i], heroPlates[i - 1]);
        foreach (var plate in heroPlates) if (plate.Transform.LocalPosition.Z == 0) plate.Hide();

        static float FeetOf(WorldLabel plate) =>
            Data.MainCamera is { } eye && plate.GetComponent<TargetPosition>()?.unit is { CanUseRes: true } unit ? eye.WorldToScreen(unit.LocalPosition).Y : 0;
    }

    internal static ScreenArea BodyOf(BaseUnit unit, Camera eye)
    {
        Vector2 feet = eye.WorldToScreen(unit.LocalPosition).AsVector2(), head = eye.WorldToScreen(unit.LocalPosition + Vector3.UnitY * unit.modelHeight).AsVector2();
        var half = new Vector2((head.Y - feet.Y) * BodyWidth / 2, 0);
        return new(feet - half, head + half);
    }

    void Hide()
    {
        var (unit, area) = (GetComponent<TargetPosition>()?.unit, Plate);
        // The name of another player's hero stays when he is off the screen, since it shows where he is. Any other name would seem to belong to nobody.
        var stays = unit is { ClientData.Type: EntityType.Player } && unit.Pid != Data.myId;
        if (!stays && (area.MeetsAny(buttons.Now) || unit != null && HidesPlates.IsCoveredBy(area) || !(unit == null ? IsPinInPicture : IsInPicture(unit))))
        {
            Transform.LocalPosition = away;
            return;
        }
        var free = area.Within(Screen.Width);
        if (stays) free = free.ClearOf(buttons.Now);
        if (free != area) Shift(area, free.Low - area.Low);
        if (unit == null)
        {
            // The player's own name makes room for a thing's label, as it does for any name that isn't another hero's. A bar without a label hides if it would
            // cover a hero's name.
            var isBar = !label.Object.ActiveSelf;
            var half = (isBar ? ThingWidth : label.Width) / 2f;
            var sign = ScreenArea.Of(Transform, new(-half, -ThingDepth), new(half, Height));
            if (isBar && sign.MeetsAny(heroNames)) Transform.LocalPosition = away;
            else names.Add(sign);
            return;
        }
        if (unit.ClientData.Type == EntityType.Player) RiseAboveHeroes();
        ShowName(MayShowName(unit));
        if (speech is { Object.ActiveInHierarchy: true }) PlaceSpeech(speech);
    }

    /// <summary>Moves a unit's speech sideways, clear of the buttons, but never so far that somebody else would seem to be speaking.</summary>
    void PlaceSpeech(Widget words)
    {
        var place = words.Transform;
        place.LocalPosition = place.LocalPosition with { X = 0 };
        var area = ScreenArea.Of(place, words.Rectangle.Min, words.Rectangle.Max);
        var free = area.Beside(buttons.Now).Within(Screen.Width);
        if (Vector2.Distance(free.Low, area.Low) < (area.High.X - area.Low.X) / 2)
            place.LocalPosition += PanelSpace.OfScreen(Transform, free.Low) - PanelSpace.OfScreen(Transform, area.Low);
    }

    /// <summary>Whether the thing that the text belongs to is between the left and right edges of the screen.</summary>
    bool IsPinInPicture => PanelSpace.ToScreen(Transform, Vector2.Zero).X is var pin && pin >= 0 && pin <= Screen.Width;

    static bool IsInPicture(BaseUnit unit) =>
        Data.MainCamera is not { } eye || BodyOf(unit, eye).Meets(new(Vector2.Zero, new(Screen.Width, Screen.Height)));

    /// <summary>Moves the plate, which covers that area, by this many pixels.</summary>
    void Shift(ScreenArea area, Vector2 way) =>
        Transform.LocalPosition += PanelSpace.OfScreen(Transform.Parent!, area.Low + way) - PanelSpace.OfScreen(Transform.Parent!, area.Low);

    /// <summary>
    /// Lifts a hero's plate above the plates of heroes who are beside him or nearer to the camera. That way, all of them can be read, and each name is closest
    /// to its own hero.
    /// </summary>
    void RiseAboveHeroes()
    {
        foreach (var lower in heroPlates)
        {
            if (lower == this) return;
            var (area, other) = (ToNamesTop, lower.ToNamesTop);
            if (lower.Transform.LocalPosition.Z == 0 && area.Meets(other)) Shift(area, new(0, other.High.Y - area.Low.Y));
        }
        heroPlates.Add(this);
    }

    /// <summary>The plate's area up to the top of the name, which is higher when there is a health bar below it.</summary>
    ScreenArea ToNamesTop => PlateArea(label.Width) is var plate && Area is { } name ? plate with { High = Vector2.Max(plate.High, name.High) } : plate;

    /// <summary>Where the plate with the unit's name and health bar is.</summary>
    internal ScreenArea Plate => PlateArea(label.Object.ActiveSelf ? label.Width : 0);

    ScreenArea PlateArea(float width)
    {
        var half = Math.Max(LeastWidth, width) / 2;
        return ScreenArea.Of(Transform, new(-half, 0), new(half, Height));
    }

    /// <summary>
    /// Whether the unit's name is shown. Where names overlap, it is always the same one that hides, so that they don't flicker. Heroes' names never hide each
    /// other. The player's own gives way to those of people and creatures, since he knows it, and those give way to the names of other heroes. During a fight,
    /// his own is hidden, since it would cover the enemy in front of him.
    /// </summary>
    bool MayShowName(BaseUnit unit)
    {
        if ((text ??= label.Object.GetComponentInChildren<Label>()) is not { Text.Length: > 0 }) return false;
        var (isOwn, isPet, isHero) = (unit.Pid == Data.myId, unit is PetUnit, unit.ClientData.Type == EntityType.Player);
        var area = PlateArea(label.Width);
        if (isOwn)
        {
            ownName = default;
            // His death ends the fight, but the enemy still stands before him while he falls.
            if (FightManager.IsInFight || unit.IsDead) return false;
        }
        if (BubbleMsg.KeepsClear.IsSaidOver(area)) return false;
        if (isHero ? isOwn && area.MeetsAny(earlierNames) : area.Meets(hero) || area.MeetsAny(heroNames) || area.MeetsAny(isPet ? earlierNames : names)) return false;
        if (isPet && area.Meets(ownName)) return false;
        if (isOwn) ownName = area;
        else if (!isPet) (isHero ? heroNames : names).Add(area);
        taken.Add(area);
        return true;
    }

    void ShowName(bool shows)
    {
        if (label.Object.ActiveSelf == shows) return;
        label.Object.SetActive(shows);
        GetComponent<HUDLayout>()?.AutoLayout();
    }

    void Move()
    {
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var (min, max) = label.Rectangle;
        var own = ScreenArea.Of(place, min, max);
        if (!IsPinInPicture)
        {
            Transform.LocalPosition = away;
            return;
        }
        var at = own.Within(Screen.Width);
        if (way == MakesRoom.AtTheEdge) taken.Add(at = at.ClearOf(interfaces.Now));
        else if (TakePlace(at) is { } free) at = free;
        else
        {
            Transform.LocalPosition = away;
            return;
        }
        if (at != own) place.LocalPosition += PanelSpace.OfScreen(Transform, at.Low) - PanelSpace.OfScreen(Transform, own.Low);
        if (leader != null) DrawLine(leader, min + place.LocalPosition.AsVector2(), max + place.LocalPosition.AsVector2());
    }

    /// <summary>Finds a place for the text near the wanted one, and keeps later texts away from it. Null if there is no room close enough.</summary>
    ScreenArea? TakePlace(ScreenArea wanted)
    {
        if (movingFrame != Clock.Frame)
        {
            movingFrame = Clock.Frame;
            taken.AddRange(interfaces.Now);
            if (hero != default)
            {
                taken.Add(hero);
                BubbleMsg.KeepsClear.AddSaid(taken);
            }
        }
        var at = wanted.ClearOf(taken);
        if (farthest > 0 && Vector2.Distance(at.Low, wanted.Low) > farthest * (wanted.High.Y - wanted.Low.Y)) return null;
        taken.Add(at);
        return at;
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
}
