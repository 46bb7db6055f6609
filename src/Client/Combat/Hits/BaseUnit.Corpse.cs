namespace Mox.Units;

// What has to be undone when a dead unit is revived.
public partial class BaseUnit
{
    /// <summary>Whether this death has already been shown and counted, and has dropped its loot.</summary>
    internal bool deathShown;

    /// <summary>The game time at which the player's hero, who has just died, lies on the ground.</summary>
    internal double FallsUntil;
    internal bool IsFalling => IsDead && Clock.Time < FallsUntil;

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
        // The weapon that the unit dropped when it died comes back when the parts of the model are reloaded.
        if (ItemSlotList.Exists(item => item.Alive() && DestroyList.Contains(item.Transform))) LoadModel(GeneralModelId, true);
    }
}
