namespace Mox.Units;

// What has to be undone when a dead unit gets up again.
public partial class BaseUnit
{
    /// <summary>Whether this death has been shown already, with its loot, and was counted.</summary>
    internal bool deathShown;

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
        if (Data.deathUnit.Remove(Pid)) Data.deathBodyVisiableCount--;
        // The weapon that fell from the unit's hands comes back when the model's parts are loaded again.
        if (ItemSlotList.Exists(item => item.Alive() && DestroyList.Contains(item.Transform))) LoadModel(GeneralModelId, true);
    }
}
