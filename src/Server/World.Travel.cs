using System;
using System.Collections.Generic;
using System.Linq;
using common;
using Mox.Constants;
using Mox.Network;
using request;
using response;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

// A march over the map moves only the player's place on it; what lies there he enters with a request of its own.
partial class World
{
    const int Run = 1, Walk = 2;

    /// <summary>Marches are over so many times sooner.</summary>
    public double MarchPace { get; set; } = 1;

    void AddTravelCommands()
    {
        On<EnterRaidReq>(ClientRequestId.SCENE_ENTER_RAID, EnterRaid);
        On<WorldMoveReq>(ClientRequestId.SCENE_MOVE_TO_RAID, March);
    }

    bool IsMap(Raid? raid) => raid?.Id == rules.MapId;

    void EnterRaid(Player player, EnterRaidReq request)
    {
        var account = player.Account;
        Settle(account);
        var raid = FindRaid(account, request.raidId);
        if (player.IsRefused(ClientRequestId.SCENE_ENTER_RAID, Check())) return;
        account.PutAtEntrance(raid!);
        Enter(player, raid!);

        ServerErrorCode Check()
        {
            if (raid == null) return RAID_CONFIG_NOT_FOUND;
            var isAlwaysNear = rules.MapId == 0 || raid == rules.Home || IsMap(raid);
            return isAlwaysNear || raid.Id == account.MapPlace ? OK : ACTION_ERROR;
        }
    }

    /// <summary>Begins a march, or changes the pace of the one that is under way.</summary>
    void March(Player player, WorldMoveReq request)
    {
        var account = player.Account;
        Settle(account);
        var old = account.March;
        var runs = request.toRaidType == Run;
        var now = Now.ToUnixTimeMilliseconds() / 1000.0;
        var done = old == null ? 0 : Math.Clamp((now - old.startTime) / (old.endTime - old.startTime), 0, 0.99);
        var from = old?.fromRaidId ?? account.MapPlace;
        var cost = rules.Road(from, request.toRaidId, (float)(1 - done));
        if (player.IsRefused(ClientRequestId.SCENE_MOVE_TO_RAID, Check())) return;
        var left = (runs ? cost!.RunTime : cost!.WalkTime) / MarchPace;
        account.March = new WorldMoveResp
        {
            fromRaidId = from, toRaidId = request.toRaidId, toRaidType = request.toRaidType,
            uid = account.Uid, uname = account.Name, ulevel = account.Hero.level,
            // What lies behind him counts as done at the new pace: so he goes on from where he is.
            startTime = (int)(now - left / (1 - done) * done), endTime = (int)(now + left),
        };
        player.Send(ServerPushId.SYNC_MOVE_TO_RAID, account.March);
        if (runs) Spend(player, cost.Energy);
        foreach (var other in OthersOnMap(player)) ShowMarches(other, [player]);

        ServerErrorCode Check()
        {
            // Nobody has anything to ride on yet.
            if (!IsMap(player.Place!.Raid) || cost == null || request.toRaidType is not (Run or Walk)) return ACTION_ERROR;
            if (old != null && (old.toRaidId != request.toRaidId || old.toRaidType == request.toRaidType)) return ACTION_ERROR;
            return runs && cost.Energy > EnergyOf(account).actionEnergy ? ENERGY_NOT_ENOUGH : OK;
        }
    }

    IEnumerable<Player> OthersOnMap(Player player) => players.Values.Where(other => other != player && IsMap(other.Place?.Raid));

    /// <summary>A march that is over has brought him there, whether he was looking or not.</summary>
    void Settle(Account account)
    {
        if (account.March is { } march && Seconds >= march.endTime) account.ArriveAt(march.toRaidId);
    }

    /// <summary>To be sent before the scene: the map is built with them.</summary>
    void ShowOpenPlaces(Player player)
    {
        var open = new SyncWorldInfo();
        foreach (var raid in rules.Raids.Where(raid => raid.OpenTime > 0))
        {
            var opened = Seconds / raid.OpenTime * raid.OpenTime;
            open.timingRaid.Add(new TimingRaid { raidId = raid.Id, start = opened, end = opened + raid.OpenTime });
        }
        if (open.timingRaid.Count > 0) player.Send(ServerPushId.SYNC_WORLD_INFO, open);
    }

    /// <summary>To be sent after the scene: with the last one the client forgot all marches.</summary>
    void ShowMarches(Player player)
    {
        if (player.Account.March is { } own) player.Send(ServerPushId.SYNC_MOVE_TO_RAID, own);
        ShowMarches(player, OthersOnMap(player));
    }

    void ShowMarches(Player player, IEnumerable<Player> others)
    {
        var marches = new OtherWorldMoveResp();
        foreach (var other in others)
        {
            Settle(other.Account);
            if (other.Account.March is { } march && AsSeen(march) is { } seen) marches.move.Add(seen);
        }
        if (marches.move.Count > 0) player.Send(ServerPushId.SYNC_OTHER_MOVE_TO_RAID, marches);
    }

    /// <summary>Others see only one end of a march, and homes are raid 0 to them. A walk from home to home they don't see at all.</summary>
    WorldMoveResp? AsSeen(WorldMoveResp march)
    {
        var from = Public(march.fromRaidId);
        var to = Public(march.toRaidId);
        return from == to ? null : new WorldMoveResp
        {
            fromRaidId = to == 0 ? from : 0, toRaidId = to, toRaidType = march.toRaidType,
            startTime = march.startTime, endTime = march.endTime, uid = march.uid, uname = march.uname, ulevel = march.ulevel,
        };

        int Public(int raid) => raid == rules.Home.Id || rules.FindRaid(raid) is { IsNeighborHome: true } ? 0 : raid;
    }
}
