namespace Mox.Engine;

// Shows buffs. Scripts pass a unit's list of buffs. A buff's action, effects and model appear with the first list that contains it, and stay until a
// list no longer does.
public partial class FightManager
{
    const uint AnyAction = 0, UnlessServerSkill = 1, UnlessClientSkill = 2;

    /// <summary>Applies a complete list of the unit's buffs. A buff that isn't on the list has ended.</summary>
    public static void RefreshBuffList(ulong id, List<BuffViewData> list)
    {
        if (Data.GetPlayerUnit(id) is not { } unit) return;
        // The list is copied, since it may be the unit's own list, which changes below.
        var buffs = unit.BuffsTimeSorted = [.. list];
        if (unit.State.IsMe) foreach (var buff in buffs) LogUtils.Debug("buff", buff.Id, BuffConfig.GetConfig(buff.Id)?.Name, "by", buff.ReleaserId);
        foreach (var old in new List<uint>(unit.Buffs.Keys))
            if (!unit.CheckHasBuffTime(old)) RemoveBuff(unit, old);
        foreach (var buff in buffs) ShowBuff(unit, buff);
        foreach (var left in unit.Buffs.Keys)
            if (BuffConfig.GetConfig(left) is { IsFreezeAction: true }) return;
        unit.ClearIsFreezeAction();
    }

    /// <summary>Shows the potions that another player's hero has drunk, and the shape that they give him. The server says when they end.</summary>
    internal static void ShowBuffsOfOther(ulong id, List<int> buffs)
    {
        // A dead hero keeps the shape in which he died.
        if (Data.GetPlayerUnit(id) is not { IsDead: false, State.IsMe: false } unit) return;
        var rows = buffs.ConvertAll(buff => Rows.Found(BuffConfig.GetConfig((uint)buff), buff)).OfType<BuffConfig>().ToArray();
        var (shape, now) = (rows.FirstOrDefault(row => row.TransformId != 0)?.TransformId ?? 0, Data.GetClientSeconds());
        if (shape != 0 && !unit.transformationState) Transform(id, shape);
        if (shape == 0 && unit.transformationState) RestoreTransform(id);
        // Buffs caused by hits stay on the unit, since the server doesn't know about them. They aren't in BuffsTimeSorted.
        var before = unit.BuffsTimeSorted;
        unit.BuffsTimeSorted = [.. rows.Select(row => new BuffViewData { Id = row.Id, ReleaserId = id, ExpireTime = now + row.Duration })];
        RemoveBuffList(id, before);
        AddBuffList(id, unit.BuffsTimeSorted);
    }

    /// <summary>Adds or prolongs these buffs, and leaves the unit's other buffs alone.</summary>
    public static void AddBuffList(ulong id, List<BuffViewData> list)
    {
        if (Data.GetPlayerUnit(id) is not { } unit) return;
        foreach (var buff in list) ShowBuff(unit, buff);
    }

    /// <summary>Removes these buffs, except those in the last complete list.</summary>
    public static void RemoveBuffList(ulong id, List<BuffViewData> list)
    {
        if (Data.GetPlayerUnit(id) is not { } unit) return;
        foreach (var buff in list)
            if (!unit.CheckHasBuffTime(buff.Id)) RemoveBuff(unit, buff.Id);
    }

    /// <summary>Some hits leave a buff on the victim. It is named by their hurt effect.</summary>
    static void LeaveBuff(BaseUnit victim, ulong casterId, uint hurtTemplate)
    {
        if (victim.ClientData.Hp <= 0 || BuffConfig.LeftBy(hurtTemplate) is not { } row) return;
        // Only ordinary creatures can be given another shape by a hit.
        if (row.ReplaceModelId != 0 && victim is not EnemyUnit { isBoss: false }) return;
        // The script for potions also shows the buffs of the player's hero, and sets his speed.
        if (victim.State.IsMe)
        {
            LuaUtils.CallLuaClient("GiveBuff", row.Id, casterId);
            return;
        }
        GiveBuff(victim, row.Id, casterId, row.Duration);
    }

    internal static void GiveBuff(BaseUnit victim, uint id, ulong casterId, float seconds)
    {
        // Tables written by others may lack some of the buffs that the client gives by itself.
        if (BuffConfig.GetConfig(id) == null) return;
        var end = Data.GetClientSeconds() + seconds;
        AddBuffList(victim.Pid, [new() { Id = id, ReleaserId = casterId, ExpireTime = end }]);
        TimerMgr.Instance.Delay(seconds, _ =>
        {
            // A buff that has been prolonged has several timers. Only the last one may end it, which is the one that knows the buff's current end.
            if (!victim.IsDestroy && victim.Buffs.TryGetValue(id, out var buff) && buff.ExpireTime == end) RemoveBuff(victim, id);
        });
    }

    internal static float TimeLeft(BuffViewData buff) => (float)(buff.ExpireTime - Data.GetClientSeconds());

    static void ShowBuff(BaseUnit unit, BuffViewData buff)
    {
        if (BuffConfig.GetConfig(buff.Id) is not { } row)
        {
            LogUtils.Error($"the table Buff has no row {buff.Id}");
            return;
        }
        ApplyWithEachList(unit, row);
        var isNew = unit.Buffs.TryAdd(buff.Id, buff);
        var (known, time) = (unit.Buffs[buff.Id], TimeLeft(buff));
        if (!isNew && known.ExpireTime == buff.ExpireTime && known.Tier == buff.Tier) return;
        if (isNew || buff.ExpireTime > known.ExpireTime) GuiUtils.ShowBuffBubbleMsg(unit, buff.Id);
        (known.ExpireTime, known.Tier) = (buff.ExpireTime, buff.Tier);

        if (isNew) CastActionState(row.SkillStateId, unit.Pid);
        PlayBuffAction(unit.Pid, time, buff.Id, SkillConfig.BuffActionState);
        if (isNew) EffectMgr.Instance.AddBuffEffect(unit.Pid, buff, time);
        else RestartEffects(unit, buff, time);
        if (unit.State.IsMe) unit.RefreshMyBuffState(buff.Id, time, buff.ReleaserId, isNew);
        unit.RefreshBuffState(buff.Id, time, buff.ReleaserId);
        if (isNew && buff.Id == BuffConfig.ZhongNuZhuZha) unit.TellHud("OnShowZhuZha", true);
    }

    static void ApplyWithEachList(BaseUnit unit, BuffConfig row)
    {
        if (row.ReplaceModelId != 0 && row.ReplaceModelId != unit.GeneralModelId) unit.LoadModel(row.ReplaceModelId, false);
        if (row.ActionGroupId != 0)
        {
            unit.ShowPosture(row.ActionGroupId);
            if (!unit.LoadComplete) unit.State.LoadCompleteNoSetActionGroup = true;
        }
        if (row.IsFreezeAction) return;
        if (row.IsBreakAction) unit.CancelActionState(UnlessServerSkill, false, false, false);
        if (row.IsBreakSkill) unit.CancelActionState(UnlessClientSkill, false, false, false);
    }

    /// <summary>Prolongs the effects of a buff. If one of them has already ended, all of them are played again.</summary>
    static void RestartEffects(BaseUnit unit, BuffViewData buff, float time)
    {
        if (GetBuffEffects(buff.Id, unit.Pid) is not { } effects) return;
        if (effects.Exists(effect => effect.IsDestroy || effect.DestroyNow))
        {
            RemoveBuffEffect(unit.Pid, buff.Id);
            EffectMgr.Instance.AddBuffEffect(unit.Pid, buff, time);
            return;
        }
        foreach (var effect in effects)
        {
            effect.SetDelayTime(Math.Max(0, effect.DelayTime - effect.moveTime));
            (effect.moveTime, effect.allTime) = (0, time);
        }
    }

    static void RemoveBuff(BaseUnit unit, uint buffId)
    {
        unit.Buffs.Remove(buffId);
        if (unit.State.IsMe) unit.RemoveMyBuffState(buffId);
        RemoveBuffEffect(unit.Pid, buffId);
        if (BuffConfig.GetConfig(buffId) is not { } row) return;
        // Dead units keep the shape in which they died.
        if (row.ReplaceModelId != 0 && !unit.IsDead) unit.ResetChangeModel();
        if (row.ActionGroupId != 0) unit.ShowPosture(unit.ModelCfg?.ActionGroup ?? 0);
        if (row.BuffAction.Length > 0 && unit.State.ActionStateData?.StateData.Id == SkillConfig.BuffActionState)
            unit.CancelActionState(AnyAction, false, false, false);
        if (buffId == BuffConfig.ZhongNuZhuZha) unit.TellHud("OnShowZhuZha", false);
    }

    /// <summary>
    /// Plays the actions of a buff's skill. One of them fills the whole time: the only one, the second of two, or the middle one of three.
    /// </summary>
    public static void PlayBuffAction(ulong id, float time, uint buffid, uint skillStateId)
    {
        if (Data.GetPlayerUnit(id) is not { CanUseRes: true } unit) return;
        if (BuffConfig.GetConfig(buffid)?.BuffAction is not { Length: > 0 } actions) return;
        var cast = new CastActionStateData(id) { UserEulerAngles = new Vector3(0, unit.FacingDirection, 0), stopSkillMove = false, NoMoveTime = time };
        if (SkillConfig.GetConfig(skillStateId) is { } skill) cast.SetSkillStateConfig(skill);
        var (first, last) = (unit.AnimationControl.GetAnimationTime(actions[0]), unit.AnimationControl.GetAnimationTime(actions[^1]));
        switch (actions.Length)
        {
            case 1: cast.SetActionIds(actions[0], time > 0 ? time : first); break;
            case 2: cast.SetActionIds(actions, [first, time - first], time); break;
            case 3 when first + last > time: cast.SetActionIds(actions[1], time); break;
            case 3: cast.SetActionIds(actions, [first, time - first - last, last], time); break;
        }
        unit.CastActionState(cast, false);
    }
}
