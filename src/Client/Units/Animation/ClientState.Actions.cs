namespace JqClient.Units
{
    // The skill and the hit that the unit acts out.
    public partial class BaseClientState
    {
        protected BaseCastActionStateData? actionStateData;
        public BaseCastActionStateData? BaseActionStateData { get => actionStateData; set => actionStateData = value; }
        public BaseBeAttackData? BeAttack { get; set; }

        /// <summary>A hit takes the control away for its time.</summary>
        public void EnterBeAttack(BaseBeAttackData beattack)
        {
            BeAttack = beattack;
            ActionStateId = 3;
            NoSkillTime = beattack.NoControlTime;
            NoRotationTime = beattack.NoControlTime;
            NoMoveTime = beattack.NoControlTime;
        }
    }
}

namespace Mox.Units
{
    public partial class ClientState
    {
        public CastActionStateData? ActionStateData { get => (CastActionStateData?)actionStateData; set => actionStateData = value; }

        /// <summary>A cast begins: for its time the unit may not do certain things.</summary>
        public void EnterSkill(CastActionStateData skill)
        {
            ActionStateData = skill;
            ActionStateId = 4;
            var (row, delay) = (skill.StateData, skill.actionDelayTime);
            NoSkillTime = skill.NoSkillTime + delay;
            NoMoveTime = (skill.NoMoveTime > 0 ? skill.NoMoveTime : row.NoMoveTime) + delay;
            if (row.NoRotation) NoRotationTime = skill.ActionTime + delay;
            NoBreakTime = row.NoBreakTime + delay;
        }
    }
}
