namespace Mox.Gather;

// What scripts show over a resource: how long a corpse is kept for its owner, and hints for beginners.
partial class GatherRes
{
    const string CountDowns = "gatherHudPanle", Hints = "raidHudPanel";

    /// <summary>Whether the resource has a countdown, and whether it is marked as a corpse that may be searched in a clan raid.</summary>
    public bool IsShowHud, IsClanShowHud;

    /// <summary>Whether this may be searched in a clan raid: only monsters and the corpse of the player's hero may.</summary>
    internal bool IsClanLoot =>
        resource.configId == GatherConfig.MonsterCorpse || (resource.configId == GatherConfig.Corpse && (ulong)resource.uid == Data.myId);

    static void Tell(string panel, string function, params object?[] args) => GuiMgr.Instance.CallLuaUIMgrParamFunction(panel, function, args);

    /// <summary>Shows the countdown. Called when the server's record has come, and again when the model has loaded.</summary>
    internal void AddCountDownHud()
    {
        IsShowHud = resource.uid > 0 && RaidConfig.GetConfig(Data.CurrentRaidId) is { CorpseCountDown: 1 };
        IsClanShowHud = WorldMapMgr.Instance.IsInClanRaid() && IsClanLoot;
        if (IsShowHud || IsClanShowHud) Tell(CountDowns, "AddGatherHud", Id);
    }

    void AddHintHud(Transform model)
    {
        if (resource.objId <= 0 || WorldMapMgr.Instance.IsInNeighborHome() || WorldMapMgr.Instance.IsInClanRaid()) return;
        if (IsAmong(GameConfig.GuideHandTips)) Tell(Hints, "AddHud", Id, model);
        if (IsAmong(GameConfig.HaystackFireTips)) Tell(Hints, "AddGatherType5Hud", Id, model);

        bool IsAmong(string? ids) => ids?.Split(';').Contains(resource.objId.ToString(CultureInfo.InvariantCulture)) == true;
    }

    void RemoveHuds()
    {
        Tell(Hints, "RemoveHud", Id);
        if (IsShowHud || IsClanShowHud) Tell(CountDowns, "RemoveGatherHud", Id);
    }

    /// <summary>Whether the hero is near enough to take something out of the open box. A blow may have knocked him back since he opened it.</summary>
    bool IsAtHand => _objTransform.OrNull() is not { } box || Data.myPlayerUnit is not { } me
        || BaseUnitUtils.GetXZDistance(box.Position, me.LocalPosition) <= resource.Row?.ObjRange + Reach.BesideBox;

    /// <summary>Called once a second: closes an open box that the hero can no longer reach, and updates the countdown.</summary>
    public void OnTick()
    {
        if (IsOpen && PanelManager.IsPanelOpened(PanelId.BOX) && !IsAtHand) EventConstants.BC_MESSAGE_BOX_CLOSE.Send(Id);
        if (resource.uid <= 0 || !IsShowHud) return;
        Tell(CountDowns, "OnTickGatherHud", Id, resource.LeftFreezeTime > 0 ? resource.GetLeftFreezeTimeStr() : null);
    }
}
