namespace Mox.Effect;

/// <summary>How a body disappears: it fades, dissolves, sinks, or vanishes at once.</summary>
public enum DeadType { Alpha = 0, Dissolution = 1, BodySink = 2, TR_DieOff = 3 }

/// <summary>Counts down the time that a body stays on the ground, makes it disappear in the last seconds, and removes the unit.</summary>
public class PlayerDieBehaviour : Component
{
    /// <summary>How many seconds are left until the unit is removed, and how many seconds before that it starts to disappear.</summary>
    public float remainLife = 10, disappear = 3;
    public DeadType DissolveType;
    [NotData] public BaseUnit? deadUnit;
    /// <summary>Whether to remove the unit at the next step.</summary>
    public new bool DestroyNow;

    bool switchedShader;
    Texture? dissovleTexture;

    public void Init(BaseUnit unit) => (deadUnit, dissovleTexture) = (unit, GameMgr.DissovleTexture);

    public void OnUpdate(float deltaTime)
    {
        if (deadUnit is not { } unit) return;
        remainLife -= deltaTime;
        if (DestroyNow)
        {
            unit.DestroyUnit(false);
            return;
        }
        if (remainLife < disappear)
        {
            if (!switchedShader) unit.SwitchShaderForType(DissolveType, DissolveType == DeadType.Dissolution ? dissovleTexture : null);
            switchedShader = true;
            unit.AnimateModelForType(DissolveType, disappear > 0 ? Math.Clamp(remainLife / disappear, 0, 1) : 0);
        }
        if (remainLife > 0) return;
        if (unit is BaseNpc) MapUnitsManager.Remove(unit.Pid);
        else unit.DestroyUnit(false);
    }
}

/// <summary>Makes a dead mount disappear. A mount may be no registered unit, so nothing steps it, and this component counts down by itself.</summary>
public class MountDieBehaviour : PlayerDieBehaviour
{
    public override void FrameStep() => OnUpdate(Clock.Delta);
}
