namespace Mox.Units;

public partial class BaseUnit
{
    private protected const float LongestStep = 0.1f;

    /// <summary>
    /// After a long frame, the unit carries on from where it was, without a jump. Only its casts and its reactions to hits use the real time, since
    /// its locks do too.
    /// </summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!ModelBox.Alive()) return;
        var wholeFrame = deltaTime;
        deltaTime = Math.Min(deltaTime, LongestStep);
        OnPlayerMove(deltaTime);
        if (State.IsMe) BuildingManager.Instance.OnCheckDoorUpdate(this);
        if (Motor.Enabled)
        {
            TurnWithVictim();
            Motor.OnUpdate(deltaTime);
            ReportMove(deltaTime);
        }
        if (showShadowAnimation) FadeShadowIn(deltaTime);
        AnimationControl.OnUpdate(deltaTime);
        unitExpression?.OnUpdate(deltaTime);
        effectControl.OnUpdate(deltaTime);
        KeyEvent?.OnUpdate(wholeFrame);
        dieBehaviour?.OnUpdate(deltaTime);
        // The action may carry the body far away from the unit's own position, and so into another room.
        if (State.ActionStateData is { StateData.IsSkeletonCollision: true } && CanUseRes && ModelSlot?.upbody.OrNull() is { } bone)
            OnProbe(false, bone.Position, bone.Position + bone.Forward * 0.5f);
        for (var i = 0; i < scriptList.Count; i++) scriptList[i].OnUpdate(deltaTime);
    }

    public override void OnLateUpdate(float deltaTime)
    {
        if (!ModelBox.Alive()) return;
        AnimationControl.OnLateUpdate(deltaTime);
        CarryModel(deltaTime);
        for (var i = 0; i < scriptList.Count; i++) scriptList[i].OnLateUpdate(deltaTime);
    }
}
