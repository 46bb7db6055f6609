namespace Mox.Units;

// Sneaking, falling as a ragdoll, and the end of a unit's entrance.
public partial class BaseUnit
{
    /// <summary>Call this when the player wants his hero to sneak or to stand up again.</summary>
    public void OnChangeCurSneakState() => Doing.Wish(new Sneaking());

    /// <summary>Gives the unit the posture of its new model. If it is sneaking or riding, it changes only afterwards.</summary>
    internal void TakePosture(uint actionGroup)
    {
        if (State.ActionGroupId is ActionGroups.Sneak or ActionGroups.Riding) LastActionGroupId = actionGroup;
        else State.ActionGroupId = actionGroup;
    }

    internal void ShowPosture(uint actionGroup)
    {
        TakePosture(actionGroup == 0 ? ActionGroups.Normal : actionGroup);
        if (LoadComplete) AnimationControl.ResetAnimationCfg(false);
    }

    /// <summary>Lets the body fall as a ragdoll while the unit stays alive, or stands it up again.</summary>
    public void ParkourEnable(bool enable, uint failAction)
    {
        if (!enable)
        {
            GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
            CancelActionState(0, false, false, false);
        }
        CheckHitCollider(!enable, false);
        if (Ragdoll.Alive()) Ragdoll.RagdollEnable = enable;
        SetAnimationState(!enable);
        if (enable && failAction != 0) AnimationControl.FadeIn(failAction);
        AnimationControl.SetOnlyUpBodyRotation(false);
    }

    /// <summary>Called when the unit has played its entrance. From now on it can be seen and hit.</summary>
    public override void SpawnActionComplete()
    {
        SwitchToNormalShader();
        ShowShadowPlane();
        PlayModelCfgEffect();
        CheckHitCollider(true, false);
    }
}
