/*
 * Represents an NPC by the config row that matches its SubType, which the constructor looks up
 * once. The getters for radius and collision group read that row through Row and return 0 if there
 * is none. After the model has loaded, the row also decides the first animation and whether the
 * NPC is shown; without a row it is shown.
 */
using JqClient.ColliderSlot;
using JqClient.Constants;

namespace Mox.Units;

/// <summary>An NPC whom the server moves.</summary>
public partial class NpcUnit : BaseUnit
{
    public NormalNpcConfig? normalNpcConfig;
    public bool VisibleUnit = true;

    public NpcUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        HitCollider.Enabled = true;
        normalNpcConfig = NormalNpcConfig.GetConfig(c.SubType);
        CapEffects();
        CanBeLocked = false;
    }

    public override float GetBodyRadius() => Row()?.NpcRadiusServer ?? 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.ModelId, m => m.CollideGroup) : 0;

    NormalNpcConfig? Row()
    {
        if (normalNpcConfig == null) LogUtils.Error("NormalNpcConfig not found, ID =", ClientData.SubType);
        return normalNpcConfig;
    }

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        LayRenderersOn(LayerConstants.Player);
        // A StartAction of 0 plays nothing, and neither does a missing row.
        if (normalNpcConfig is { StartAction: not 0 and var start }) AnimationControl.Play(start, false, 0.1f, false, false);
        // TODO NpcAgent, GuideController: the quest events of this NPC
        SetNpcVisibity(normalNpcConfig?.Visible ?? true);
    }

    /// <summary>
    /// Keeps GatherMgr in step: a shown NPC is registered under its Pid, a hidden one is removed.
    /// </summary>
    public void SetNpcVisibity(bool value)
    {
        PlayerObj.Object.SetActive(value);
        VisibleUnit = value;
        if (value) GatherMgr.Instance.AddSceneEntityTransform((long)Pid, PlayerObj, 6, normalNpcConfig?.EffectRadius ?? 0);
        else GatherMgr.Instance.RemoveSceneEntityTransform((long)Pid);
    }
}
