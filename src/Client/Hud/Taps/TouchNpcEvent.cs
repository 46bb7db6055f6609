namespace Mox.GUI.Npc;

/// <summary>A click on its widget is a tap on an NPC.</summary>
public sealed class TouchNpcEvent : Component
{
    public ulong npcPId;

    public void OnClick() => TouchPickMgr.Instance.OnHitNpc(npcPId);
}
