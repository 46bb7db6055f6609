using Mox.Engine;
using Mox.GUI;
using Mox.Manager;
using Mox.Units;
using Nerrin.Engine;

namespace Nerrin.Driving;

// Conversations with the people in the game.
partial class Driver
{
    /// <summary>Walks up to the NPC of that kind and clicks him until his dialogue appears.</summary>
    public void TalkTo(uint npc)
    {
        var people = GameMgr.Instance.NpcMgr.FindMgr;
        BaseUnit? Him() => (BaseUnit?)people[npc]?.Value ?? Data.GetNpcUnitByStaticId((int)npc);
        Until($"NPC {npc}", () => Him() is { CanUseRes: true });
        var he = Him()!;
        // The NPC may walk on before the hero has reached him.
        Until("dialogue", () =>
        {
            if (Scenes.Find("Dialog") != null) return true;
            WalkTo(he.LocalPosition, 2);
            Click(he.LocalPosition with { Y = 1 });
            Play(0.1);
            return false;
        });
    }

    /// <summary>Clicks through a dialogue, to its end or to a choice.</summary>
    public void ReadOn() => Until("end of the dialogue", () =>
    {
        if (GuiMgr.Instance.dialogPanel is not { dialogID: not 0 } || Scenes.Find("Dialog/Option1") != null) return true;
        Click("Dialog/Next");
        return false;
    });

    /// <summary>Waits until the guide speaks, and clicks through all that she says.</summary>
    public void HearTheGuide()
    {
        Find("Talk/Window/Next");
        Until("end of what she says", () =>
        {
            if (!PanelManager.IsPanelOpened(PanelId.NPC_CHATDIALOG)) return true;
            Click("Talk/Window/Next");
            return false;
        });
    }
}
