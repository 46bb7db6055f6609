namespace Mox.GUI;

/// <summary>
/// The ring with which a skill is aimed: the finger that has pressed the skill's button moves a dot in it.
/// Lifting the finger casts the skill, unless the dot is outside of the ring: then the skill is given up.
/// If the player holds the button's key instead, the mouse points at the ground.
/// </summary>
public sealed class SkillAreaPanel : Component
{
    const string Inside = "JinengAnniuKexuanfangxiang_02", Outside = "JinengAnniuKexuanfangxiang_03";

    public Sprite? areaBg, areaDot;
    public float radius = 138;
    /// <summary>From the ring's centre to the finger; a length of 1 is at the rim.</summary>
    [NotData] public Vector2 currentDir;

    /// <summary>How many pixels the mouse must move before it aims. A tap without that means the locked target.</summary>
    const float Tremble = 12;
    const double LongestTap = 0.4;

    int touchId = int.MinValue, press;
    double shownAt;
    uint skillId;
    Vector2 pressedAt;
    (int, int) window;
    bool isShow, byKey;
    /// <summary>Whether the player has moved the mouse since he pressed the key.</summary>
    bool hasMoved;
    /// <summary>The skill that the player aimed when he pressed another one, and since when. He goes on with it if that one is refused.</summary>
    (uint Skill, double ShownAt) before;
    static SkillAreaPanel? aiming;

    static SkillAreaPanel() => GameLoop.Resetting += static () => aiming = null;

    /// <summary>Whether the player holds the button of a skill, although the hero may not be ready for it yet.</summary>
    internal static bool IsHeld => aiming.OrNull() is { isShow: true };

    /// <summary>
    /// Whether the player shows where that skill is to go: he has moved the marker, or holds the button so long that he has seen where it lies. Otherwise he
    /// means whoever is in reach.
    /// </summary>
    internal static bool ShowsPlaceFor(uint skill) => aiming.OrNull() is { isShow: true } ring && ring.skillId == skill
        && (ring.currentDir != Vector2.Zero || Clock.UnscaledTime - ring.shownAt >= LongestTap);

    /// <summary>Gives up the skill that the player aims. False when he aims none.</summary>
    internal static bool GiveUp()
    {
        if (aiming.OrNull() is { isShow: true } ring) ring.End(cast: false);
        else if (FightManager.CurrentSkillCircle == 0) return false;
        else FightManager.CancelSelectSkill();
        return true;
    }

    /// <summary>Called by an event with three values: the finger, the skill, and where the ring appears.</summary>
    public void OnShow(Message msg)
    {
        if (isShow || msg.Body is not object?[] { Length: >= 3 } data) return;
        skillId = Convert.ToUInt32(data[1], CultureInfo.InvariantCulture);
        if (!MayBeForNobody)
        {
            if (Data.myPlayerUnit is { } me) FightManager.UseSkill(skillId, me.LocalPosition, 0);
            // A rider can't use skills, and has now been told to get off his motorbike. Going on would tell him again as long as he holds the button.
            if (Doing.Now is not SkillUse) return;
        }
        if (Find(Convert.ToInt32(data[0], CultureInfo.InvariantCulture)) is { } touch)
        {
            touchId = touch.Finger;
            pressedAt = touch.Position;
        }
        isShow = true;
        shownAt = Clock.UnscaledTime;
        aiming = this;
        press = Doing.NewPress();
        window = (Screen.Width, Screen.Height);
        currentDir = Vector2.Zero;
        hasMoved = false;
        if (areaBg != null)
        {
            areaBg.Transform.Position = (Vector3)data[2]!;
            areaBg.Object.SetActive(true);
        }
        ShowDot(Vector2.Zero);
        // The player may aim before the hero is ready, and the marker fits the skill only from then on.
        if (SkillConfig.GetConfig(skillId) is { } skill) FightManager.Projector?.SetProjectorScale(skill.EffectArea, skill.Range, skill.IsFixedRange);
        Data.SetMousePositionAndDir(Vector2.Zero, 0, true);
    }

    /// <summary>To be called when a skill's button is pressed.</summary>
    public void Press(uint skill, Vector3 button)
    {
        if (isShow && skill == skillId) return;
        before = isShow ? (skillId, shownAt) : default;
        if (isShow) End(cast: false);
        var finger = Touches.All.FirstOrDefault(touch => touch.Phase == TouchPhase.Start)?.Finger;
        pressedAt = Touches.Pointer;
        OnShow(new Message(default(EventConstants), new object[] { finger ?? int.MinValue, skill, button }));
        byKey = finger == null;
        if (byKey) areaBg?.Object.SetActive(false);
    }

    /// <summary>To be called when a skill's button is released by its key. The ring itself watches a finger.</summary>
    public void Release(uint skill)
    {
        if (skill == before.Skill) before = default;
        if (isShow && byKey && skill == skillId) End(cast: true);
    }

    static Touch? Find(int finger) => Touches.All.FirstOrDefault(t => t.Finger == finger);

    public override void FrameStep()
    {
        if (!isShow) return;
        if (Doing.IsUnwatched || FightManager.CurrentSkillCircle != skillId && !AimAgain())
        {
            End(cast: false);
            return;
        }
        if (byKey) Point(Touches.Pointer);
        else if (Find(touchId) is { } touch) Aim(touch.Position);
        else End(cast: currentDir.Length() <= 1);
        if (!isShow) return;
        var aim = Target is { } target ? Toward(target.LocalPosition) : currentDir;
        Data.SetMousePositionAndDir(aim, aim.Length(), false);
    }

    /// <summary>Until the player moves the marker, it lies on whoever a tap would strike.</summary>
    BaseUnit? Target => currentDir == Vector2.Zero && SkillConfig.GetConfig(skillId) is { } skill ? FightManager.TargetFor(skill) : null;

    /// <summary>Whether the hero would leave his work for a skill that meets nobody. He waits until the player shows him a place, or lets go.</summary>
    bool MayBeForNobody => SkillConfig.GetConfig(skillId) is { } skill && SkillUse.ObjectionTo(skill) != null;

    /// <summary>
    /// Goes on aiming after a cast has ended it, when the hero wasn't ready for the skill yet, or when he has done what the player wished meanwhile.
    /// False if the player has to give the skill up: for a card that he aims now, on the motorbike, or when the hero is dead.
    /// </summary>
    bool AimAgain()
    {
        if (FightManager.CurrentSkillCircle != 0 || Data.myPlayerUnit is not { IsDead: false, IsRideOn: false } me) return false;
        if (Doing.Now is SkillUse || !MayBeForNobody && Doing.WishOn(new SkillUse(skillId), press)) FightManager.UseSkill(skillId, me.LocalPosition, 0);
        return true;
    }

    /// <summary>Moves the dot to where it stands for the ground under the mouse, as far as the skill reaches.</summary>
    void Point(Vector2 mouse)
    {
        hasMoved |= Vector2.Distance(mouse, pressedAt) >= Tremble;
        currentDir = Vector2.Zero;
        // A mouse that rests aims only while nobody is in reach whom the player may mean, and not for a tap.
        if (!hasMoved && (Target != null || Clock.UnscaledTime - shownAt < LongestTap)) return;
        if (Data.myPlayerUnit is not { CanUseRes: true } me || Data.MainCamera is not { } camera) return;
        var ground = new Plane(Vector3.UnitY, -me.LocalPosition.Y);
        currentDir = Toward(BaseUnitUtils.ScreenPointToWorldPointOnPlane(new Vector3(mouse, 0), ground, camera));
    }

    /// <summary>Where the dot stands for that place. If the skill doesn't reach so far, it stands for the farthest place in that direction.</summary>
    static Vector2 Toward(Vector3 place)
    {
        const float AlmostAll = 0.99f;
        if (Data.myPlayerUnit is not { } me || FightManager.Projector is not { } marker) return default;
        var way = place - me.LocalPosition;
        var onScreen = Angles.Direction(Angles.Heading(way) - ScreenJoystick.Heading(Vector2.UnitY, Data.cameraManager?.cameraHorizonAngle ?? 0));
        return new Vector2(onScreen.X, onScreen.Z) * Math.Min(way.Length() / marker.skillRange, AlmostAll);
    }

    void Aim(Vector2 finger)
    {
        if (areaBg == null) return;
        // When the window has changed its shape, the ring is moved to the finger, so that the dot stays where it was in it.
        if (window != (Screen.Width, Screen.Height))
            areaBg.Transform.Position = areaBg.Transform.ToWorld(PanelSpace.OfScreen(areaBg.Transform, finger) - new Vector3(currentDir * radius, 0));
        window = (Screen.Width, Screen.Height);
        currentDir = Vector2.Zero;
        if (finger == pressedAt) return;
        var offset = PanelSpace.OfScreen(areaBg.Transform, finger).AsVector2();
        currentDir = offset / radius;
        ShowDot(offset);
    }

    void ShowDot(Vector2 offset)
    {
        var outside = offset.Length() > radius;
        if (outside) offset = Vector2.Normalize(offset) * radius;
        areaBg?.Color = outside ? Color.Red : Color.White;
        if (areaDot == null) return;
        areaDot.SpriteName = outside ? Outside : Inside;
        areaDot.Transform.LocalPosition = new Vector3(offset, 0);
    }

    void End(bool cast)
    {
        var refusal = cast && SkillConfig.GetConfig(skillId) is { } skill ? FightManager.ObjectionToTarget(skill) : null;
        refusal?.Tell();
        cast &= refusal == null;
        var isReady = FightManager.CurrentSkillCircle == skillId;
        if (cast && isReady && FightManager.Projector?.Target.OrNull() is { } marker) FightManager.UseSkill(skillId, marker.Transform.Position, 0);
        isShow = byKey = false;
        areaBg.OrNull()?.Object.SetActive(false);
        // If the skill was refused, its marker still lies on the ground and has to go.
        if (isReady) FightManager.CancelSelectSkill();
        // The hero staggers, or is in a stroke, so the skill has to wait.
        if (cast && !isReady) FightManager.PressSkill(skillId, 0, Target == null ? Data.SkillMouseWorldPosition : null);
        // The dot of the ring is gone. Without this, the ring that shows the weapon's reach would go on changing its colour for it.
        Data.currentDirMagnitude = 0;
        if (refusal == null || before is not { Skill: not 0 } last) return;
        Press(last.Skill, default);
        shownAt = last.ShownAt;
    }

    public override void OnDisable()
    {
        if (isShow) End(cast: false);
    }
}
