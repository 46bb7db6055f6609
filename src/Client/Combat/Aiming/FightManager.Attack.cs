using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// The attack button, and the attacks that follow from it. Striking decides when they happen.
public partial class FightManager
{
    sealed class Button : Singleton<Button>
    {
        public bool IsHeld, SwingsAtNobody, HasMetSomebody;
        public int Press;
    }

    internal const float LongestStride = 2.2f;

    /// <summary>Whether the hero is still in the middle of an attack that has no target.</summary>
    public static bool IsInEmptyCastSkill { get => Button.Instance.SwingsAtNobody; set => Button.Instance.SwingsAtNobody = value; }

    /// <summary>Whether the player's hero is free for this kind of action now.</summary>
    internal static bool IsFreeFor(UnitState action) => Data.myPlayerUnit?.StateMachine.IsEventForbidden(action) == false && !IsInEmptyCastSkill;

    /// <summary>Whether the player's hero can attack or cut grass now.</summary>
    internal static bool CanStrike => IsFreeFor(UnitState.Skill) && NormalSkill is { } skill && !Data.IsSkillInCd(skill.Id)
        && (CutGrassMgr.Instance.GetCutGrassSkillCfg() is not { } mowing || !Data.IsSkillInCd(mowing.Id));

    public static bool IsAttackHeld
    {
        get => Button.Instance.IsHeld;
        set
        {
            if (value && !IsAttackHeld) Button.Instance.Press = Doing.NewPress();
            Button.Instance.IsHeld = value;
        }
    }

    /// <summary>Whether there has been a target since the player pressed the button.</summary>
    internal static bool HasMetSomebody { get => Button.Instance.HasMetSomebody; set => Button.Instance.HasMetSomebody = value; }

    /// <summary>Whether the hero is still carrying out a press of the attack button.</summary>
    internal static bool IsAttacking => IsAttackHeld || Doing.Now is Striking;

    /// <summary>Call this when the attack button is pressed, and again when it is released.</summary>
    public static void HoldAttack(bool down)
    {
        // The target has to be chosen first: once the attack has begun, only units that are fighting the hero can become its target.
        if (down) CurrentTarget.TakeHeed();
        IsAttackHeld = down;
        if (down) QuickMenuAttack();
    }

    public static void QuickMenuAttack()
    {
        var striking = Doing.Now is Striking { IsForThing: false } now ? now : new Striking();
        if (Hero is not { } me || !Doing.WishOn(striking, Button.Instance.Press = Doing.NewPress())) return;
        // The press is meant for the unit that has the ring now.
        HasMetSomebody = CurrentTarget.Ring != 0;
        if (HasMetSomebody) CurrentTarget.IsHeld = true;
        striking.Press(me);
    }

    /// <summary>
    /// Called in every frame. If the button is still held once the hero is free, that counts as another press, unless there is nothing to strike.
    /// </summary>
    public static void CheckAutoLockAttack()
    {
        if (Doing.Now is Striking || !CanStrike || Striking.Next is not { } next) return;
        if (Doing.WishOn(next, Button.Instance.Press) && (next.IsForThing || CurrentTarget.Ring != 0)) next.Press(Hero!);
    }

    /// <summary>
    /// Called in every frame. Takes the ring from a target that is too far away, that the hero can't hurt, or that is harmless while an enemy is
    /// chasing him.
    /// </summary>
    public static void CheckSelectUnitDistance()
    {
        Quarrels.Step();
        if (Hero is not { } me || NormalSkill is not { } skill) return;
        if (Data.playerUnits[CurrentTarget.Chosen] is BaseUnit chosen && (Lockable(chosen.Pid) == null || IsBeyondChoice(chosen))) CurrentTarget.Forget(chosen.Pid);
        if (CurrentTarget.Person is { } person && !person.HuntsHero && HasFoeBeside(person, skill)) CurrentTarget.LetGo();
        if (Data.AutoFollowingUnitId != 0 || !CurrentTarget.IsHeld) return;
        if (Lockable(CurrentTarget.Ring) is { } held && me.DistanceTo(held) <= KeepRange(skill, held) && !IsSpared(held)
            && !(Foes.IsHarmless(held) && !CurrentTarget.IsPicked(held) && IsHunted)) return;
        if (CurrentTarget.Ring != 0) CurrentTarget.DropRing();
        CurrentTarget.IsHeld = false;
    }

    /// <summary>Makes the hero swing once at the grass or barrel that the player has clicked, no matter which units are near.</summary>
    internal static void StrikeAt(Vector3 place)
    {
        if (Hero is not { } me) return;
        me.ForceChangeFaceDirection(place);
        var stroke = new Striking { IsForThing = true };
        if (Doing.Wish(stroke)) stroke.Press(me);
    }

    /// <summary>Asks the server to cut the grass. When it answers, the hero swings.</summary>
    internal static void Mow(PlayerUnit me, SkillConfig mowing)
    {
        StopAndReport(me);
        Data.UpdateSkillCd(mowing.Id);
        var (at, facing) = (me.LocalPosition, BaseUnitUtils.GetAngleYByDirection(me.Motor.FacingDirection));
        Data.SendData(new request.CutGrassReq { x = at.X, z = at.Z, angle = facing }, ClientRequestId.SCENE_START_CUT_GRASS);
    }

    /// <summary>Attacks. Where the client resolves fights itself, it acts as if the server had answered.</summary>
    internal static void Strike(PlayerUnit me, SkillConfig skill, BaseUnit? target)
    {
        Data.UpdateSkillCd(skill.Id);
        if (Data.IsInPvpRaid) ActAndAsk(me, skill, target, hotkey: 0);
        else Data.pushDelegate.OnSyncUseTargetSkill(
            new S2C_syncUseTargetSkill { sourceId = (long)me.Pid, targetId = (long)(target?.Pid ?? 0), skillId = (int)skill.Id });
    }

    internal static void Swing(PlayerUnit me, SkillConfig skill)
    {
        IsInEmptyCastSkill = true;
        StopAndReport(me);
        if (!Data.IsInPvpRaid) me.StateMachine.RemoveState(States.Sneak);
        else if (me.StateMachine.HasState(States.Sneak)) me.StateMachine.SendToServerRaiseEvent(UnitState.Fight);
        me.lockTargetId = 0;
        if (Data.IsInPvpRaid) DoActionState(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, false, 0, false);
        else ClientCastSkill(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, false, 0, false);
        Start(DelayCancelInCastSkill(skill.Cooldown));
    }

    /// <summary>An attack without an enemy as its target doesn't stop the hero from walking. Otherwise he stands still until it is over.</summary>
    internal static void StrikeWithFreeLegs(BaseUnit me, Action stroke)
    {
        var (stop, goal) = (me.State.NoMoveTime, me.ServerSyncPosition);
        stroke();
        me.State.SetNoMoveTime(stop);
        me.StateMachine.RemoveState(States.CastSkill);
        if (!Doing.IsSteered) return;
        me.ServerSyncPosition = goal;
        me.calculateSpeed();
        me.State.OnMoveStart();
    }

    public static void StopAndReport(BaseUnit me)
    {
        me.State.MoveTweenRate = 0;
        me.ForceStopUnitMove();
        me.TellPlace();
    }

    public static IEnumerator DelayCancelInCastSkill(float animTime)
    {
        yield return new IdleForSeconds(animTime);
        IsInEmptyCastSkill = false;
    }
}
