using Mox.Build;
using Mox.GUI;

namespace Mox.Manager;

/// <summary>What something that opens by itself may wait for. Each panel's file in world/panels names its own in "waitsFor".</summary>
[Flags]
public enum Calm
{
    /// <summary>The hero lives, and is in no fight.</summary>
    Peace = 1,
    /// <summary>Nobody near him means to strike.</summary>
    Safety = 2,
    /// <summary>Nobody is at the walls of his home.</summary>
    Walls = 4,
    /// <summary>He has arrived and stands, the player's hands are still, and he isn't building: no key or click is meant for something else.</summary>
    Rest = 8,
    /// <summary>Nothing is being told: no dialogue, no banner, nothing else that has opened by itself.</summary>
    Silence = 16,
    /// <summary>No window lies over the game, and no place is loading.</summary>
    View = 32,
}

public static class CalmRules
{
    static readonly (Calm Condition, Func<bool> Reigns)[] rules =
    [
        (Calm.Peace, () => GameDataMgr.Instance.pauseGame || !FightManager.IsInFight && !PanelManager.IsPanelOpened(PanelId.DEAD)),
        (Calm.Safety, () => !FightManager.IsHunted),
        (Calm.Walls, () => !FightManager.IsBesieged),
        (Calm.Rest, () => Unasked.Instance.HandsAreStill && !NoticeUIMsgQueue.IsNamingPlace && GameDataMgr.Instance.myPlayerUnit?.State.IsMove != true && !BuildModeMgr.Instance.InBuildMode),
        (Calm.Silence, () => !Unasked.Instance.Shows && !NoticeUIMsgQueue.Tells && !PanelManager.IsPanelOpened(PanelId.DIALOG)),
        (Calm.View, () => !WindowCover.Shows && !PanelManager.IsPanelOpened(PanelId.SWITCHLOADING) && GuiMgr.Instance.GetAnchor(AnchorType.CenterFront) != null),
    ];

    /// <summary>All of these hold now.</summary>
    public static bool Reigns(this Calm wanted) => Array.TrueForAll(rules, rule => !wanted.HasFlag(rule.Condition) || rule.Reigns());
}
