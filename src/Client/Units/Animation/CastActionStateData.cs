using JqClient.Config;

namespace Mox.Actions;

public class CastActionStateData(ulong casterId) : BaseCastActionStateData(casterId)
{
    public void SetSkillStateConfig(SkillConfig cfg)
    {
        StateData = BaseSkillStateConfigData.Of(cfg);
        if (StateData.ActionId is { Length: > 0 }) SetActionIds(StateData);
    }

    /// <summary>Takes the actions and their times from the skill's row. If there are several actions, the caster's combo decides which one is played.</summary>
    public void SetActionIds(BaseSkillStateConfigData cfg)
    {
        if (cfg.ActionId is { Length: > 0 } ids)
        {
            var caster = ids.Length > 1 ? Data.GetPlayerUnit(CasterId) : null;
            NowActionId = ids[caster?.GetSkillActionIndex(cfg.Id, ids.Length) ?? 0];
        }
        ActionListTimes = new Queue<float>(cfg.ActionListTime ?? []);
        NowActionTime = ActionListTimes.TryDequeue(out var first) ? first : cfg.ActionTime;
        ActionTime = cfg.ActionTime;
        NoSkillTime = cfg.NoSkillTime;
    }

    /// <summary>Sets the length of an action such as gathering, whose row can't know it. The middle step takes the time that the others leave.</summary>
    public void DynamicSetActionTime(BaseSkillStateConfigData cfg, float allTime)
    {
        ActionTime = NoSkillTime = allTime;
        if (ActionListTimes is not { Count: > 1 }) return;
        var times = ActionListTimes.ToArray();
        times[0] = Math.Max(0, allTime - NowActionTime - times[^1]);
        ActionEffectTime = Math.Max(0, allTime - times[^1]);
        ActionListTimes = new Queue<float>(times);
    }
}

public class BeAttackData : BaseBeAttackData
{
    /// <param name="movetime">How long a knock-back takes.</param>
    /// <param name="nomoveTime">How long a reaction without a knock-back takes, if the row gives no times.</param>
    public void SetActionIds(HurtStiffConfig cfg, float movetime, float nomoveTime)
    {
        if (cfg.ActionList is { Length: > 0 })
        {
            ActionIds = new Queue<uint>(cfg.ActionList);
            NowActionId = ActionIds.Dequeue();
        }
        ActionListTimes = new Queue<float>(cfg.ActionTimes ?? []);
        if (!ActionListTimes.TryDequeue(out var first)) NowActionTime = nomoveTime;
        else NowActionTime = ActionListTimes.Count > 0 ? movetime : first;
    }
}
