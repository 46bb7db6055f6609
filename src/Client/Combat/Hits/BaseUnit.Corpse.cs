using JqClient.Constants;

namespace Mox.Units;

// A body that gets up again.
public partial class BaseUnit
{
    /// <summary>This death has been acted, dropped and counted.</summary>
    internal bool deathShown;

    /// <summary>Undoes what showing the death did.</summary>
    internal void ForgetDeath()
    {
        if (!deathShown) return;
        deathShown = false;
        AttackedId = AttackHurtId = 0;
        if (Ragdoll.Alive()) Ragdoll.RagdollEnable = false;
        if (dieBehaviour.Alive())
        {
            dieBehaviour.Destroy();
            dieBehaviour.deadUnit = null;
            dieBehaviour = null;
            HitBox.Layer = LayerConstants.Enemy;
            SwitchToNormalShader();
            ShowShadowPlane();
        }
        var game = GameDataMgr.Instance;
        if (game.deathUnit.Remove(Pid)) game.deathBodyVisiableCount--;
        // What fell from his hands comes anew with the model's parts.
        if (ItemSlotList.Exists(item => item.Alive() && DestroyList.Contains(item.Transform))) LoadModel(GeneralModelId, true);
    }
}
