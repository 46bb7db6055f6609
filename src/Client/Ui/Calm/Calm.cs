namespace Mox.Manager;

/// <summary>Conditions for which a panel that opens by itself may wait. Each panel's file in world/panels names its own in "waitsFor".</summary>
[Flags]
public enum Calm
{
    /// <summary>The hero lives, and is in no fight.</summary>
    Peace = 1,
    /// <summary>No enemy near the hero is about to attack him.</summary>
    Safety = 2,
    /// <summary>No enemy is at the walls of his home.</summary>
    Walls = 4,
    /// <summary>The hero stands, nobody builds, and the player has touched nothing for a moment, so no key is meant for something else.</summary>
    Rest = 8,
    /// <summary>The player is being told nothing: no dialogue, no banner, and nothing else that has opened by itself.</summary>
    Silence = 16,
    /// <summary>No window lies over the game, the hero isn't opening a box, which would show its own, and no place is loading.</summary>
    View = 32,
}

public static class CalmRules
{
    static readonly (Calm Condition, Func<bool> Reigns)[] rules =
    [
        (Calm.Peace, () => Data.pauseGame || !FightManager.IsInFight && Data.myPlayerUnit is not { ClientData.Hp: <= 0 }),
        (Calm.Safety, () => !FightManager.IsHunted),
        (Calm.Walls, () => !FightManager.IsBesieged),
        (Calm.Rest, () => Unasked.Instance.HandsAreStill && !NoticeUIMsgQueue.IsNamingPlace && Data.myPlayerUnit?.State.IsMove != true && !BuildModeMgr.Instance.InBuildMode),
        (Calm.Silence, () => !Unasked.Instance.Shows && !NoticeUIMsgQueue.Tells && !PanelManager.IsPanelOpened(PanelId.DIALOG)),
        (Calm.View, () => !WindowCover.Shows && !PanelManager.IsLoadingAny && !GatherMgr.Instance.IsOpening && !PanelManager.IsPanelOpened(PanelId.SWITCHLOADING) && GuiMgr.Instance.GetAnchor(AnchorType.CenterFront) != null),
    ];

    /// <summary>Whether all of these conditions hold now.</summary>
    public static bool Reigns(this Calm wanted) => Array.TrueForAll(rules, rule => !wanted.HasFlag(rule.Condition) || rule.Reigns());
}
