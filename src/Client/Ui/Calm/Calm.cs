namespace Mox.Manager;

/// <summary>Conditions for which a panel that opens by itself can wait. Each panel's file in world/panels lists them in "waitsFor".</summary>
[Flags]
public enum Calm
{
    /// <summary>The hero lives, and is in no fight.</summary>
    Peace = 1,
    /// <summary>No enemy near the hero is about to attack him, or strikes at his home or his friends. Whatever covers the game waits for this, and needn't say so.</summary>
    Safety = 2,
    /// <summary>No enemy has come to the home where he is, his own or a friend's, or the player has left them to it.</summary>
    Walls = 4,
    /// <summary>The hero has arrived and stands still, and the player neither builds nor plays a game of skill.</summary>
    Rest = 8,
    /// <summary>The player is being told or shown nothing: no film, no flight of the camera, no dialogue, no banner, and nothing else that has opened by itself.</summary>
    Silence = 16,
    /// <summary>
    /// No window covers the game, no place is being loaded, the player isn't showing where fire is to fall, and the hero isn't opening a box, whose own window
    /// would appear next.
    /// </summary>
    View = 32,
    /// <summary>
    /// The player holds nothing, and has pressed nothing for a moment, so that no press can be meant for something else. Whatever covers the game waits
    /// for this, and needn't say so.
    /// </summary>
    Hands = 64,
    /// <summary>No enemy is near the hero, not even one who hasn't noticed him, and none is marked with the ring.</summary>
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

    /// <summary>Whether all of these conditions hold now. It is asked in every frame, and so must make no garbage.</summary>
    public static bool Reigns(this Calm wanted)
    {
        foreach (var (condition, reigns) in rules) if ((wanted & condition) != 0 && !reigns()) return false;
        return true;
    }
}
