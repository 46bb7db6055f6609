namespace Mox.Manager;

/// <summary>Conditions that a panel can wait for before it opens by itself. Each panel's file in world/panels lists them in "waitsFor".</summary>
[Flags]
public enum Calm
{
    /// <summary>The hero is alive and not in a fight.</summary>
    Peace = 1,
    /// <summary>
    /// No enemy near the hero is chasing him, and none is attacking his home or his friends. Panels that cover the game always wait for this; their files
    /// needn't list it.
    /// </summary>
    Safety = 2,
    /// <summary>No enemy has come to the home where the hero is, his own or a friend's, or the player is ignoring them.</summary>
    Walls = 4,
    /// <summary>The hero has arrived and is standing still, and the player is neither building nor playing a minigame.</summary>
    Rest = 8,
    /// <summary>Nothing else is being told or shown: no cutscene, camera flight, dialogue or banner, and no other panel that has opened by itself.</summary>
    Silence = 16,
    /// <summary>
    /// No window covers the game, no place is loading, the player isn't choosing where fire falls, and the hero isn't opening a box, whose window would appear
    /// next.
    /// </summary>
    View = 32,
    /// <summary>
    /// The player isn't holding a key or button, and hasn't pressed one for a moment, so no press can hit the panel by mistake. Panels that cover the game
    /// always wait for this; their files needn't list it.
    /// </summary>
    Hands = 64,
    /// <summary>No enemy is near the hero, not even one that hasn't noticed him, and none is the current target.</summary>
    Solitude = 128,
}

public static class CalmRules
{
    static readonly (Calm Condition, Func<bool> Reigns)[] rules =
    [
        (Calm.Peace, () => Data.pauseGame || !FightManager.IsInFight && Data.myPlayerUnit is not { ClientData.Hp: <= 0 }),
        (Calm.Safety, () => !FightManager.IsHunted && !FightManager.IsNeeded),
        (Calm.Walls, () => !FightManager.IsBesieged || FightManager.HasLeftThem),
        (Calm.Solitude, () => !FightManager.IsFoeNear && CurrentTarget.Ring == 0),
        (Calm.Rest, () => !NoticeUIMsgQueue.IsNamingPlace && Data.myPlayerUnit?.Stands != false && !BuildModeMgr.Instance.InBuildMode
            && Data.currentMiniGameId == 0),
        (Calm.Silence, () => !Unasked.Instance.Shows && !NoticeUIMsgQueue.Tells && !Cutscene.HoldsHero && CameraManager.Flight.LeftBy() == null
            && !PanelManager.IsPanelOpened(PanelId.DIALOG)),
        (Calm.View, () => !WindowCover.Shows && !PanelManager.IsLoadingAny && !GatherMgr.Instance.IsOpening && Doing.Now is not Conjuring
            && !PanelManager.IsLoadingShown && GuiMgr.Instance.GetAnchor(AnchorType.CenterFront) != null),
        (Calm.Hands, static () => Sight.HandsAreStill),
    ];

    /// <summary>Whether all of these conditions hold now. Checked in every frame, so it mustn't allocate memory.</summary>
    public static bool Reigns(this Calm wanted)
    {
        foreach (var (condition, reigns) in rules) if ((wanted & condition) != 0 && !reigns()) return false;
        return true;
    }
}
