using Mox.Network;

namespace Mox.AI;

// What a rival does besides striking. His row of the table Enemy names his kick ("FirstSkill"), and his food with the most that he has of it ("EquipList").
partial class RobotAI
{
    /// <summary>The share of his health below which the rival eats, and how many seconds he stands still for that.</summary>
    const float Weak = 0.5f, Bite = 0.7f;

    /// <summary>After a blow the rival goes round his foe at this distance, so many degrees further with each step.</summary>
    const float Aside = 2.6f, Turn = 60;

    readonly SkillConfig? kick;
    readonly (uint Item, ConsumableConfig Row) food;
    int meals;

    /// <summary>For how many seconds the rival steps aside after a blow. This differs from duel to duel, so that none is decided beforehand.</summary>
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
        // If the rival staggers, his kick hasn't come, and he needn't wait for the next.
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
