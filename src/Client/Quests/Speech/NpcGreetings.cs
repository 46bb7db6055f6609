namespace Mox.GUI;

/// <summary>Makes the server's NPCs turn to the hero when he comes near, and say something to him.</summary>
public sealed class NpcGreetings : Component
{
    const float Seconds = 4, FadeSeconds = 0.6f;

    public PopDialogBehavier bubble = null!;

    NpcUnit? near;
    /// <summary>Whether the NPC has noticed the hero but hasn't greeted him yet, because the player is busy.</summary>
    bool owesWord;

    public override void FrameStep()
    {
        var chosen = Data.GetPlayerUnit(GatherMgr.Instance.CurrentNPCId) as NpcUnit;
        if (chosen != near) Notice(chosen);
        if (owesWord && near is { } npc && Units.Npc.NpcChat.IsTimeForSmallTalk) Greet(npc);
    }

    void Notice(NpcUnit? npc)
    {
        near?.ClearTarget();
        near = npc;
        npc?.SetTarget();
        owesWord = npc != null && bubble.PlayerUnit != npc;
    }

    void Greet(NpcUnit npc)
    {
        owesWord = false;
        if (npc.normalNpcConfig is not { Chat.Length: > 0 } row) return;
        if (ChatConfig.GetConfig(Chance.OneOf(row.Chat)) is not { Content.Length: > 0 } chat) return;
        (bubble.PlayerUnit, bubble.TargetUnit) = (npc, npc.PlayerObj);
        bubble.ShowText(Units.Npc.NpcChat.TextOf(chat), PopDialogBehavier.Type.Npc);
        bubble.HideDialog(Seconds, toFade: true, FadeSeconds);
    }
}
