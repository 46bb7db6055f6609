using JqClient.Engine.Plugin;

namespace Mox.Units;

/// <summary>Shrinks a unit that falls off an edge, until this script is removed from the unit's list.</summary>
public class UnitScaleEffectBehaviour : IJqBehaviour
{
    readonly BaseUnit unit;

    public UnitScaleEffectBehaviour(BaseUnit unit)
    {
        this.unit = unit;
        unit.scriptList.Add(this);
    }

    internal static void TakeOff(BaseUnit unit)
    {
        for (var i = unit.scriptList.Count - 1; i >= 0; i--) (unit.scriptList[i] as UnitScaleEffectBehaviour)?.OnRemove();
    }

    public void OnUpdate(float deltaTime)
    {
        if (unit.PlayerObj.LocalScale.X - deltaTime > 0) unit.PlayerObj.LocalScale -= new Vector3(deltaTime);
    }

    public void OnRemove()
    {
        unit.PlayerObj.OrNull()?.LocalScale = Vector3.One;
        unit.scriptList.Remove(this);
    }

    public void OnLateUpdate(float deltaTime) { }
}
