using Mox.AI;

namespace Mox.GUI;

/// <summary>An NPC of the server turns to the hero who comes within his reach, and has a word for him.</summary>
public sealed class NpcGreetings : Component
{
    const float Seconds = 4, FadeSeconds = 0.6f;

    public PopDialogBehavier bubble = null!;

    NpcUnit? near;

    public override void FrameStep()
    {
        var chosen = GameDataMgr.Instance.GetPlayerUnit(GatherMgr.Instance.CurrentNPCId) as NpcUnit;
        if (chosen != near) Greet(chosen);
    }

    void Greet(NpcUnit? npc)
    {
        near?.ClearTarget();
        near = npc;
        npc?.SetTarget();
        if (npc?.normalNpcConfig is not { Chat.Length: > 0 } row || bubble.PlayerUnit == npc || !Units.Npc.NpcChat.IsTimeForSmallTalk) return;
        if (ChatConfig.GetConfig(Chance.OneOf(row.Chat)) is not { Content.Length: > 0 } chat) return;
        (bubble.PlayerUnit, bubble.TargetUnit) = (npc, npc.PlayerObj);
        bubble.ShowText(Units.Npc.NpcChat.TextOf(chat), PopDialogBehavier.Type.Npc);
        bubble.HideDialog(Seconds, toFade: true, FadeSeconds);
    }
}
