using Mox.Projectors;

namespace Mox.Engine;

// The skills of the player's hero, apart from his normal attack: which ones he has, and how pressing a button leads to a cast.
public partial class FightManager
{
    /// <summary>
    /// Call this when a skill's button is pressed. Checks the skill and casts it. If it has to be aimed, the first call shows its marker and the
    /// second casts it.
    /// </summary>
    /// <returns>Whether it was cast.</returns>
    public static bool UseSkill(uint skillId, Vector3 aim, uint hotkey) =>
        Use(skillId, aim, GUI.SkillAreaPanel.ShowsPlaceFor(skillId) ? Data.SkillMouseWorldPosition : null, hotkey, noSetAim: false);

    /// <param name="place">Where the player wants to cast the skill; null if it goes to the current target.</param>
    static bool Use(uint skillId, Vector3 aim, Vector3? place, uint hotkey, bool noSetAim)
    {
        if (Hero is not { IsDead: false } me || SkillConfig.GetConfig(skillId) is not { } skill) return false;
        if (!UseFor(skillId)) return false;
        if (NeedsTarget(skill)) CurrentTarget.Choose(TargetFor(skill)?.Pid ?? 0);
        if (me.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Skill)) return false;
        var accepted = CheckSkill(skillId, me.State, aim, hotkey, noSetAim, cardId: 0);

        if (accepted && place is { } there) me.SetFacing(Angles.Heading(there - me.LocalPosition));
        if (accepted) CastOwnSkill(me, skill, TargetOf(skill, place), hotkey);
        else if (CurrentSkillCircle == skillId) SetAllProjectorsState(true, skill.SelectAreaType, skillId);
        return accepted;
    }

    /// <summary>
    /// Call this when the player has finished aiming the skill. If the hero is attacking or staggering, the skill follows afterwards, and goes to
    /// whatever is the target by then. At certain moments of a skill, pressing its key or another one continues it with the next skill of the series.
    /// </summary>
    public static void PressSkill(uint skillId, uint hotkey) => PressSkill(skillId, hotkey, null);

    /// <param name="hotkey">The button's key; 0 if the player has aimed the skill, in which case it can't continue another one.</param>
    /// <param name="place">Where the player wants to cast the skill.</param>
    internal static void PressSkill(uint skillId, uint hotkey, Vector3? place)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        if (hotkey != 0 && Hero is { } me && !me.State.CanUseSKill() && CheckSkillState(skillId, me.State, me.LocalPosition, hotkey)) return;
        Doing.Wish(new Deed(hero => (place == null ? SkillUse.ObjectionTo(skill) : null) ?? (IsReadyFor(skill, hero) ? TooFarFor(skill, hero, place) : new MidAttack()),
            () => Use(skillId, Hero?.LocalPosition ?? default, place, hotkey, noSetAim: true), helpsAuto: true));
    }

    /// <summary>The hero may have been knocked back since the player chose the place. If so, he walks to where the skill can reach it.</summary>
    static TooFar? TooFarFor(SkillConfig skill, PlayerUnit hero, Vector3? place) =>
        place is { } there && ProjectorManager.FollowsAim(skill.SelectAreaType) && !skill.Reaches(BaseUnitUtils.GetXZDistance(hero.LocalPosition, there)) ? new(there) : null;

    /// <summary>Makes the hero play a card. This may interrupt an attack; if he is staggering, he plays the card as soon as he can.</summary>
    public static void PlayCard(Action cast) => Doing.Wish(new Deed(static hero =>
        hero.State.CanUseCard() && !hero.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Skill) ? null : new MidAttack(), cast, helpsAuto: true));

    /// <summary>Whether the hero can't use the skill now. If so, the player is told.</summary>
    public static bool RefusesSkill(uint skillId) => Doing.Refuses(new SkillUse(skillId));

    static bool IsReadyFor(SkillConfig skill, PlayerUnit hero) =>
        !hero.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Skill) && (skill.ForceCast || hero.State.NoSkillTime <= 0);

    /// <summary>
    /// Call this before a cast that the player keeps aiming while it lasts. If the hero can't start it, the player is told, and this returns false.
    /// </summary>
    public static bool BeginTouchCast(uint skillId) => Doing.Wish(new Conjuring(skillId));

    /// <summary>Call this when the player wants to end that cast.</summary>
    public static void EndTouchCast()
    {
        if (Doing.Now is Conjuring) Doing.Escape();
    }

    static BaseUnit? TargetOf(SkillConfig skill, Vector3? place)
    {
        if (NeedsTarget(skill)) return Data.GetPlayerUnit(CurrentTarget.Chosen);
        if (!IsAimed(skill) || place is not { } there) return TargetFor(skill);
        return ProjectorManager.FollowsAim(skill.SelectAreaType) ? Data.ChangeLockTarget(there, skill.EffectArea, false, 0, false, false, true, false) : null;
    }

    static void CastOwnSkill(BaseUnit me, SkillConfig skill, BaseUnit? target, uint hotkey)
    {
        // The normal attack has to pause too, or the next swing of a held attack would interrupt the skill.
        var normal = Data.GetCurrentNormalSkill();
        if (Data.GetSkillCooldown(normal) < skill.Cooldown) Data.UpdateSkillCd(normal, skill.Cooldown);
        if (Data.IsInPvpRaid)
        {
            ActAndAsk(me, skill, target, hotkey);
            return;
        }
        if (target != null) Face(me, target, skill);
        me.lockTargetId = target?.Pid ?? 0;
        ClientCastSkill(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, target != null, hotkey, false);
    }

    /// <summary>
    /// Turns the hero to his target: at once or, with some skills, only as his action begins. Other skills go where the stick points instead.
    /// </summary>
    static void Face(BaseUnit me, BaseUnit target, SkillConfig skill)
    {
        if (skill.KeyChangeDir) return;
        var before = me.LocalEulerAngles;
        me.ForceChangeFaceDirection(target.LocalPosition);
        if (skill.RotationCrossFade) me.LocalEulerAngles = before;
    }

    /// <summary>
    /// Casts a skill where players meet, and where the server decides who is hurt. The hero acts without waiting for the answer, or a slow connection
    /// would make him send the same attack several times.
    /// </summary>
    static void ActAndAsk(BaseUnit me, SkillConfig skill, BaseUnit? target, uint hotkey)
    {
        me.lockTargetId = target?.Pid ?? 0;
        if (target != null) Face(me, target, skill);
        // The server works out the hit from the hero's position and direction, so it has to know them first.
        StopAndReport(me);
        var at = target?.LocalPosition ?? Vector3.Zero;
        // An attack on an area has no single target. Our server still has to know which unit the player has picked, since the attack hurts a peaceful
        // person only in that case.
        Data.SendData(new C2S_castNormalAttack
        {
            actorId = (long)me.Pid, skillId = (int)skill.Id,
            targetId = (long)(target?.Pid ?? (Data.ServerKnowsAdditions && HurtRule.Of(skill.Id) is { Radius: > 0 } ? CurrentTarget.Ring : 0)),
            locationX = at.X, locationY = at.Y, locationZ = at.Z,
        }, ClientRequestId.SCENE_CAST_COMMON_ATTACK);
        DoActionState(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, target != null, hotkey, false);
    }

    public static void CheckUpdateSkill()
    {
        if (!Data.NeedRefreshSkill) return;
        SyncPlayerSkill(Data.PlayerSkill ?? [], Data.PlayerSkillPoolList ?? [], Data.PlayerSkillType);
        Data.NeedRefreshSkill = false;
    }

    /// <summary>Updates the hero's skills. If one is listed twice, the later entry counts.</summary>
    public static void SyncPlayerSkill(List<SkillViewData> skill, List<uint> skillPoolList, SkillOwnerType skillType)
    {
        if (Data.battleSkills == null || Data.battleSkills.Length < skill.Count) Array.Resize(ref Data.battleSkills, skill.Count);
        Data.skillInstanceDict.Clear();
        for (var i = 0; i < skill.Count; i++)
        {
            Data.battleSkills[i] = skill[i].SkillId;
            Data.skillInstanceDict[skill[i].SkillId] = skill[i];
        }
        Data.myPlayerInfo.InfoSkill.SkillIdArray = [.. skillPoolList];
    }

    /// <summary>Starts the time in which scripts treat a touch as a cast, unless it is already running.</summary>
    public static void CastTouchSkill()
    {
        if (Data.TouchCastTime == 0) Data.TouchCastTime = GameConfig.TouchCastTime;
    }
}
