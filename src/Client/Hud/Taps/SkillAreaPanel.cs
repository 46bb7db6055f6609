namespace Mox.GUI;

/// <summary>
/// The ring for aiming a skill. The finger that has pressed the skill's button moves a dot in the ring. Lifting the finger casts the skill, or cancels it if
/// the dot is outside of the ring. If the player holds the button's key instead, the mouse points at the ground.
/// </summary>
public sealed class SkillAreaPanel : Component
{
    const string Inside = "JinengAnniuKexuanfangxiang_02", Outside = "JinengAnniuKexuanfangxiang_03";

    public Sprite? areaBg, areaDot;
    public float radius = 138;
    /// <summary>The direction from the ring's centre to the finger. A length of 1 reaches the rim.</summary>
    [NotData] public Vector2 currentDir;

    /// <summary>How many pixels the mouse must move before it aims. Without that, a tap of the key is meant for the current target.</summary>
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
    /// <summary>
    /// The skill that the player was aiming when he pressed another one, and since when. If the other one is refused, he goes on aiming this one.
    /// </summary>
    (uint Skill, double ShownAt) before;
    static SkillAreaPanel? aiming;

    static SkillAreaPanel() => GameLoop.Resetting += static () => aiming = null;

    /// <summary>Whether the player is holding a skill's button, even if the hero isn't ready for the skill yet.</summary>
    internal static bool IsHeld => aiming.OrNull() is { isShow: true };

    /// <summary>
    /// Whether the player has chosen a place for that skill, either by moving the marker, or by holding the button so long that he has seen where it lies.
    /// Otherwise, the skill is meant for an enemy in reach.
    /// </summary>
    internal static bool ShowsPlaceFor(uint skill) => aiming.OrNull() is { isShow: true } ring && ring.skillId == skill
        && (ring.currentDir != Vector2.Zero || Clock.UnscaledTime - ring.shownAt >= LongestTap);

    /// <summary>Cancels the skill that the player is aiming. False if there is none.</summary>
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
            // A rider can't use skills, and has just been told to get off his motorbike. Continuing would tell him again and again while he holds the button.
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
        // The player may start aiming before the hero is ready. The marker only gets the skill's size now.
        if (SkillConfig.GetConfig(skillId) is { } skill) FightManager.Projector?.SetProjectorScale(skill.EffectArea, skill.Range, skill.IsFixedRange);
        Data.SetMousePositionAndDir(Vector2.Zero, 0, true);
    }

    /// <summary>Call this when a skill's button is pressed.</summary>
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

    /// <summary>Call this when the key of a skill's button is released. The ring itself notices when a finger is lifted.</summary>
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

    /// <summary>The unit that a tap would hit. The marker stays on it until the player moves the marker.</summary>
    BaseUnit? Target => currentDir == Vector2.Zero && SkillConfig.GetConfig(skillId) is { } skill ? FightManager.TargetFor(skill) : null;

    /// <summary>Whether the hero would interrupt his work for a skill that hits nobody. He waits until the player chooses a place or lets go.</summary>
    bool MayBeForNobody => SkillConfig.GetConfig(skillId) is { } skill && SkillUse.ObjectionTo(skill) != null;

    /// <summary>
    /// Continues aiming when the skill has stopped being selected, because the hero wasn't ready for it or has done something else meanwhile. False if the
    /// player has to give the skill up: because he is now aiming a card, the hero is on his motorbike, or the hero is dead.
    /// </summary>
    bool AimAgain()
    {
        if (FightManager.CurrentSkillCircle != 0 || Data.myPlayerUnit is not { IsDead: false, IsRideOn: false } me) return false;
        if (Doing.Now is SkillUse || !MayBeForNobody && Doing.WishOn(new SkillUse(skillId), press)) FightManager.UseSkill(skillId, me.LocalPosition, 0);
        return true;
    }

    /// <summary>Moves the dot to match the ground under the mouse, as far as the skill reaches.</summary>
    void Point(Vector2 mouse)
    {
        hasMoved |= Vector2.Distance(mouse, pressedAt) >= Tremble;
        currentDir = Vector2.Zero;
        // A mouse that hasn't moved aims only if the key is held for longer than a tap and nobody in reach could be the target.
        if (!hasMoved && (Target != null || Clock.UnscaledTime - shownAt < LongestTap)) return;
        if (Data.myPlayerUnit is not { CanUseRes: true } me || Data.MainCamera is not { } camera) return;
        var ground = new Plane(Vector3.UnitY, -me.LocalPosition.Y);
        currentDir = Toward(BaseUnitUtils.ScreenPointToWorldPointOnPlane(new Vector3(mouse, 0), ground, camera));
    }

    /// <summary>The dot's position for a place in the world. If that is too far away for the skill, the farthest place in that direction.</summary>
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
        // If the window has changed its shape, the ring moves under the finger, so that the dot keeps its place in the ring.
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
        // If the skill was refused, its marker is still on the ground, and has to be removed.
        if (isReady) FightManager.CancelSelectSkill();
        // The hero is staggering or in the middle of a swing, so the skill has to wait.
        if (cast && !isReady) FightManager.PressSkill(skillId, 0, Target == null ? Data.SkillMouseWorldPosition : null);
        // The ring's dot is gone. Otherwise, the ring that shows the weapon's reach would keep changing its colour to match it.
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
