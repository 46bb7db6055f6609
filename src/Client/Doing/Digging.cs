namespace Mox.Engine;

/// <summary>The hero digs, or works on an NPC, while a progress bar fills.</summary>
sealed class Digging : Activity
{
    public override bool GoesOnBehindWindows => true;
    public override Activity? Anew => SingManager.Instance.singNpc is { } npc ? GUI.TouchPickMgr.DeedWith(npc.Pid) : null;

    public override bool Step(PlayerUnit hero) => SingManager.Instance.isSinging;
    public override void End(PlayerUnit hero) => SingManager.Instance.StopWork(hero);
}
