using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// A lost line, after which the place is loaded again. It remembers what the hero was doing and whether he sneaked, and lets him go on with it when he is
/// back. If he can't, the player is told why, as for any wish. The words that the player is typing stay in their window: see PanelMgr.CloseAll.
/// </summary>
sealed class Interruption : Singleton<Interruption>
{
    sealed record Interrupted(uint Place, Activity? Doing, bool Sneaks);

    Interrupted? last;

    /// <summary>To be called when the line is lost. If it is lost again before the hero is back, what he did before the first time counts.</summary>
    internal static void Begin()
    {
        if (Data.myPlayerUnit is { IsDead: false } me)
            Instance.last ??= new(Data.CurrentRaidId, Doing.Now?.Anew, me.StateMachine.HasState(States.Sneak));
        Doing.Stop();
    }

    /// <summary>To be called when the player sees the hero in a place.</summary>
    /// <param name="isBack">Whether only a lost line has brought him there. Otherwise nothing is left of what he did before.</param>
    internal static void End(bool isBack)
    {
        var last = Instance.last;
        Instance.last = null;
        if (!isBack || last?.Place != Data.CurrentRaidId || Data.myPlayerUnit is not { IsDead: false } me) return;
        if (last.Sneaks) me.OnChangeCurSneakState();
        if (last.Doing is { } activity) Doing.Wish(activity);
    }
}
