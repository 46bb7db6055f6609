using Mox.Network;

namespace Mox.AI;

// How a rival fights, apart from his normal attack. His row of the table Enemy names his kick ("FirstSkill"), and his food with the number of meals
// that he may carry ("EquipList").
partial class RobotAI
{
    /// <summary>The rival eats when his health falls below this share, and stands still for this many seconds to do so.</summary>
    const float Weak = 0.5f, Bite = 0.7f;

    /// <summary>After an attack, the rival circles his opponent at this distance, by this many degrees with each step.</summary>
    const float Aside = 2.6f, Turn = 60;

    readonly SkillConfig? kick;
    readonly (uint Item, ConsumableConfig Row) food;
    int meals;

    /// <summary>How many seconds the rival stays out of reach after an attack. This is random, so that no duel is decided in advance.</summary>
    readonly float pause = Chance.Between(0.5f, 2.5f);
    double pauseEnds;
    float turn;

    public void BeginPause()
    {
        pauseEnds = Clock.Time + (normalSkillCfg?.Cooldown ?? 0) + pause;
        turn = Chance.Sign() * Turn;
    }

    public bool CheckInPause() => Clock.Time < pauseEnds;

    public void StepAside()
    {
        if (!IsLiving(Target)) return;
        var place = Target.LocalPosition;
        MoveTo(place + Angles.Direction(Angles.Heading(Self.LocalPosition - place) + turn) * Aside, Self.ClientData.Speed);
    }

    public bool CheckInKickRange() => !IsCooling(kick) && ReachesTarget(kick);

    public void Kick()
    {
        if (!IsLiving(Target)) return;
        Strike(kick, Target.Pid, Target.LocalPosition);
        // If the rival was staggering, he hasn't kicked, and doesn't have to wait before trying again.
        if (!IsCooling(kick)) return;
        GatherCDTime = kick!.Cooldown;
        Self.Rests.Start(kick.Id, kick.Rest);
    }

    public bool CheckHungry() => meals > 0 && Self.ClientData.Hp < Self.ClientData.MaxHp * Weak && !Self.IsSkillInCd(food.Item);

    public void Eat()
    {
        meals--;
        GatherCDTime = Bite;
        Self.Rests.Start(food.Item, food.Row.Cooldown);
        Self.ForceStopUnitMove();
        FightManager.GiveBuff(Self, BuffConfig.Gulp, Self.Pid, Bite);
        Self.ClientData.Hp = Math.Min(Self.ClientData.Hp + food.Row.Hp, Self.ClientData.MaxHp);
        ServerPushImpl.ShowHealth(Self);
        if (Data.ServerKnowsAdditions) Data.SendData(new IntArrayInfo { array = { (int)Self.Pid, (int)food.Item } }, ClientRequestId.SCENE_FEED_RIVAL);
    }
}
