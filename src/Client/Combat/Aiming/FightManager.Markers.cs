using Mox.Projectors;

namespace Mox.Engine;

// The markers on the ground: the reach of the weapon, and the area and range of the skill that is being aimed.
public partial class FightManager
{
    /// <summary>Rings of this radius or more aren't shown, since they would lie outside of the screen.</summary>
    const float WidestRing = 30;
    const uint CardCircle = 1;

    sealed class Markers : Singleton<Markers>
    {
        public ProjectorManager? Aim, Range, Reach;
        public readonly List<ProjectorManager> Cards = [];
        public bool ReachIsOn, RangeShows;
    }

    public static uint CurrentSkillCircle
    {
        get => Doing.Now is SkillUse { IsAiming: true } use ? use.Skill : 0;
        set
        {
            if (value != 0) UseFor(value);
            if (Doing.Now is SkillUse use) use.IsAiming = value != 0;
        }
    }

    public static uint currentSkillCircle { get => CurrentSkillCircle; set => CurrentSkillCircle = value; }

    /// <summary>The marker for the area of the skill being aimed. Its object is at the place that the player is aiming at.</summary>
    public static ProjectorManager? Projector { get => Markers.Instance.Aim; set => Markers.Instance.Aim = value; }
    public static ProjectorManager? SkillAreaProjector { get => Markers.Instance.Range; set => Markers.Instance.Range = value; }
    public static ProjectorManager? NormalSkillAreaProjector { get => Markers.Instance.Reach; set => Markers.Instance.Reach = value; }
    public static List<ProjectorManager> CardProjectors => Markers.Instance.Cards;
    public static bool NormalSkillAreaEnabled { get => Markers.Instance.ReachIsOn; set => Markers.Instance.ReachIsOn = value; }
    public static bool SkillAreaEnabled { get => Markers.Instance.RangeShows; set => Markers.Instance.RangeShows = value; }

    public static void InitProjectors()
    {
        ClearProjectors();
        SkillAreaProjector = new ProjectorManager("SkillAreaProjector");
        Projector = new ProjectorManager("Projector");
        NormalSkillAreaProjector = new ProjectorManager("NormalSkillAreaProjector");
        InitNormalSkillProjector();
        CancelSelectSkill();
    }

    public static void ClearProjectors()
    {
        Projector?.Destroy();
        SkillAreaProjector?.Destroy();
        NormalSkillAreaProjector?.Destroy();
        DestroyCardCircles();
    }

    public static void InitNormalSkillProjector() => SetNormalSkillProjectorState(
        RaidConfig.GetConfig(Data.CurrentRaidId) is { } raid && RaidUtils.CheckInBattleRaid(raid.Type, raid.Id) && GameDataMgr.openAutoGetEnemyModel != 0);

    public static void SetNormalSkillProjectorState(bool enable)
    {
        if (enable && NormalSkill is { } skill) Fit(NormalSkillAreaProjector, skill, skill.Range, AroundCaster);
        NormalSkillAreaEnabled = enable;
        NormalSkillAreaProjector?.SetProjectorState(enable && !SkillAreaEnabled);
    }

    /// <summary>Shows or hides the ring for a skill's range. While it shows, that for the weapon is hidden.</summary>
    /// <param name="checkUnattackableState">Whether to leave the weapon's ring as it is while the hero snipes.</param>
    public static void ChangeSkillAreaEnabled(bool enable, bool checkUnattackableState)
    {
        SkillAreaEnabled = enable;
        var snipes = checkUnattackableState && Data.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.SheshouJueji) == true;
        if (NormalSkillAreaEnabled && !snipes) NormalSkillAreaProjector?.SetProjectorState(!enable);
    }

    static bool HasRing(SkillConfig skill) => !skill.HideRangeArea && skill.Range < WidestRing;

    static void Fit(ProjectorManager? marker, SkillConfig skill, float radius, uint type)
    {
        if (marker == null) return;
        marker.SetProjectorScale(radius, skill.Range, skill.IsFixedRange);
        marker.SetProjector(type);
        marker.skillId = skill.Id;
    }

    static bool UseFor(uint skill) => Doing.Now is SkillUse use && use.Skill == skill || Doing.Wish(new SkillUse(skill));

    static void PrepareMarkers(SkillConfig skill, uint cardId)
    {
        CurrentSkillCircle = skill.Id;
        if (!InitCardSkillCircle(cardId))
        {
            Fit(Projector, skill, skill.EffectArea, skill.SelectAreaType);
            Projector?.SetProjectorState(false);
        }
        RefreshSkillAreaProjector(skill);
    }

    public static void RefreshSkillAreaProjector(SkillConfig skillCfg)
    {
        if (HasRing(skillCfg)) Fit(SkillAreaProjector, skillCfg, skillCfg.Range, AroundCaster);
    }

    public static void RefreshSkillAreaProjector(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill) RefreshSkillAreaProjector(skill);
    }

    public static void SetAllProjectorsState(bool vi, uint type, uint skillId)
    {
        SetCardProjectorsState(vi);
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        Projector?.SetProjectorState(vi);
        if (!HasRing(skill)) return;
        SkillAreaProjector?.SetProjectorState(vi);
        ChangeSkillAreaEnabled(vi, false);
    }

    public static void CancelSelectSkill()
    {
        CurrentSkillCircle = 0;
        Projector?.SetProjectorState(false);
        DestroyCardCircles();
        if (SkillAreaProjector == null) return;
        SkillAreaProjector.SetProjectorState(false);
        ChangeSkillAreaEnabled(false, true);
    }

    public static void UpdateSkillAreaProjectorScale(float cost, uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { RangePerCost: not 0 } skill)
            Projector?.SetProjectorScale(skill.EffectArea + skill.RangePerCost * cost, skill.Range, skill.IsFixedRange);
    }

    public static void SetSkillProjectPosition(uint skillId)
    {
        if (Data.myPlayerUnit is not { } me) return;
        Data.skillMouseDirection = me.LocalEulerAngles;
        Data.SkillMouseWorldPosition = me.LocalPosition;
        if (SkillConfig.GetConfig(skillId) is { IsFixedRange: false }) Projector?.bindScript?.UpdatePosition();
    }

    public static void SetProjectorRate(ProjectorManager? project)
    {
        if (project != null && SkillConfig.GetConfig(project.skillId) is { } skill) project.SetProjectorScale(skill.Range, skill.Range, skill.IsFixedRange);
    }

    public static void CastCurrentSkill() { }

    /// <summary>Makes a circle for each unit that the card calls, if these attack as they appear.</summary>
    public static bool InitCardSkillCircle(uint cardId)
    {
        if (LingConfig.GetConfig(cardId)?.EnemyID is not [var first, ..] called) return false;
        if (SkillConfig.GetConfig(EnemyConfig.GetConfig(first)?.OnBirthSkillId ?? 0) is not { SelectAreaType: not 0 } birth) return false;
        foreach (var _ in called)
        {
            var circle = new ProjectorManager("CardProjectors");
            Fit(circle, birth, birth.EffectArea, CardCircle);
            circle.SetProjectorState(false);
            CardProjectors.Add(circle);
        }
        return true;
    }

    public static void SetCardProjectorsState(bool vi)
    {
        foreach (var circle in CardProjectors) circle.SetProjectorState(vi);
    }

    static void DestroyCardCircles()
    {
        foreach (var circle in CardProjectors) circle.Destroy();
        CardProjectors.Clear();
    }

    /// <summary>Waits for one frame if the card's units have an entrance to play. Nothing is shown.</summary>
    public static IEnumerator CreateDeployClock(uint cardId, Vector3 pos, BaseUnit? unit)
    {
        if (LingConfig.GetConfig(cardId)?.EnemyOccurId is [var first, ..] && OccurConfig.GetConfig(first) != null) yield return null;
    }
}
