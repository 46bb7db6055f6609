namespace Mox.GUI.Npc;

/// <summary>Makes a click on its widget count as a tap on an NPC.</summary>
public sealed class TouchNpcEvent : Component
{
    public ulong npcPId;

    public void OnClick() => TouchPickMgr.Instance.OnHitNpc(npcPId);
}
