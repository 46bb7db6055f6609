using Mox.Projectors;

namespace Mox.Engine;

// The own hero's skills apart from his normal attack: which ones he has, and how the press of a button becomes a cast.
public partial class FightManager
{
    /// <summary>
    /// To be called when a skill's button is pressed: checks the skill and casts it. If it has to be aimed, the first call shows its marker and the
    /// second casts it.
    /// </summary>
    /// <returns>Whether it was cast.</returns>
    public static bool UseSkill(uint skillId, Vector3 aim, uint hotkey) =>
        Use(skillId, aim, GUI.SkillAreaPanel.ShowsPlaceFor(skillId) ? Data.SkillMouseWorldPosition : null, hotkey, noSetAim: false);

    /// <param name="place">Where the player has shown that the skill is to go; null if it goes to whoever is meant.</param>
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
    /// To be called when the player doesn't aim the skill any more. If the hero is in the middle of a stroke, or staggers, the skill follows, and goes to whoever
    /// is meant by then. At some moments of a skill, the same or another key continues it with the next one of its series.
    /// </summary>
    public static void PressSkill(uint skillId, uint hotkey) => PressSkill(skillId, hotkey, null);

    /// <param name="hotkey">The button's key; 0 if the player has aimed the skill, which then continues no other one.</param>
    /// <param name="place">Where the player has shown that the skill is to go.</param>
    internal static void PressSkill(uint skillId, uint hotkey, Vector3? place)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        if (hotkey != 0 && Hero is { } me && !me.State.CanUseSKill() && CheckSkillState(skillId, me.State, me.LocalPosition, hotkey)) return;
        Doing.Wish(new Deed(hero => (place == null ? SkillUse.ObjectionTo(skill) : null) ?? (IsReadyFor(skill, hero) ? TooFarFor(skill, hero, place) : new MidAttack()),
            () => Use(skillId, Hero?.LocalPosition ?? default, place, hotkey, noSetAim: true), helpsAuto: true));
    }

    /// <summary>A blow may have thrown the hero back since the player has shown the place. Then he steps up to where the skill reaches it.</summary>
    static TooFar? TooFarFor(SkillConfig skill, PlayerUnit hero, Vector3? place) =>
        place is { } there && ProjectorManager.FollowsAim(skill.SelectAreaType) && !skill.Reaches(BaseUnitUtils.GetXZDistance(hero.LocalPosition, there)) ? new(there) : null;

    /// <summary>Lets the hero play a card, by which he may break off a stroke. If he staggers, he does so as soon as he can.</summary>
    public static void PlayCard(Action cast) => Doing.Wish(new Deed(static hero =>
        hero.State.CanUseCard() && !hero.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Skill) ? null : new MidAttack(), cast, helpsAuto: true));

    /// <summary>Whether the hero can't use the skill now, which the player is told then.</summary>
    public static bool RefusesSkill(uint skillId) => Doing.Refuses(new SkillUse(skillId));

    static bool IsReadyFor(SkillConfig skill, PlayerUnit hero) =>
        !hero.StateMachine.IsEventForbidden(JqConfig.TwoDimConfig.UnitState.Skill) && (skill.ForceCast || hero.State.NoSkillTime <= 0);

    /// <summary>To be called before a cast during which the player shows where it strikes. False if the hero can't begin it, which the player is told.</summary>
    public static bool BeginTouchCast(uint skillId) => Doing.Wish(new Conjuring(skillId));

    /// <summary>To be called when the player has had enough of that cast.</summary>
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
        // The normal attack gets a pause as well, or the next stroke of a held attack would interrupt the skill.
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
    /// Turns the hero to his target: at once, or as he begins to act, if the skill's row wants that. With some skills he strikes where the stick points instead.
    /// </summary>
    static void Face(BaseUnit me, BaseUnit target, SkillConfig skill)
    {
        if (skill.KeyChangeDir) return;
        var before = me.LocalEulerAngles;
        me.ForceChangeFaceDirection(target.LocalPosition);
        if (skill.RotationCrossFade) me.LocalEulerAngles = before;
    }

    /// <summary>
    /// Casts a skill where players meet, and where the server says whom the skill hurts. The hero acts without
    /// waiting for the answer: over a slow connection he would otherwise ask for the same stroke several times.
    /// </summary>
    static void ActAndAsk(BaseUnit me, SkillConfig skill, BaseUnit? target, uint hotkey)
    {
        me.lockTargetId = target?.Pid ?? 0;
        if (target != null) Face(me, target, skill);
        // The server works out the hit from where the hero stands and looks, so it has to be told of that first.
        StopAndReport(me);
        var at = target?.LocalPosition ?? Vector3.Zero;
        // A blow that strikes an area is aimed at nobody, but has to name whom the player means: it hurts him in spite of peace.
        Data.SendData(new C2S_castNormalAttack
        {
            actorId = (long)me.Pid, targetId = (long)(target?.Pid ?? (HurtRule.Of(skill.Id) is { Radius: > 0 } ? CurrentTarget.Ring : 0)), skillId = (int)skill.Id,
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

    /// <summary>Takes over the hero's skills. If one is listed twice, the later entry counts.</summary>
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

    /// <summary>Begins the span of time in which scripts take a touch as a cast, unless such a span is running already.</summary>
    public static void CastTouchSkill()
    {
        if (Data.TouchCastTime == 0) Data.TouchCastTime = GameConfig.TouchCastTime;
    }
}
