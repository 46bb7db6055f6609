namespace Mox.Engine;

/// <summary>The hero digs, or works on somebody, while a bar fills.</summary>
sealed class Digging : Activity
{
    public override bool GoesOnBehindWindows => true;
    public override Activity? Anew => SingManager.Instance.singNpc is { } npc ? GUI.TouchPickMgr.DeedWith(npc.Pid) : null;

    public override bool Step(PlayerUnit hero) => SingManager.Instance.isSinging;
    public override void End(PlayerUnit hero)
    {
        // The movement of a hero who has finished his work ends by itself, a moment after the bar.
        if (SingManager.Instance.IsDone) return;
        SingManager.Instance.CancelCasting();
        hero.CancelAndBroadCastActionState(false, false);
    }
}
