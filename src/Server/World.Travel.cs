using System;
using System.Collections.Generic;
using System.Linq;
using common;
using Mox.Constants;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

// A march over the map moves only the player's place on it; what lies there he enters with a request of its own.
partial class World
{
    const int Run = 1, Walk = 2;
    const short TooTired = (short)ServerErrorCode.ENERGY_NOT_ENOUGH, RaidNotFound = (short)ServerErrorCode.RAID_CONFIG_NOT_FOUND;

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
        Settle(player.Account);
        var raid = rules.FindRaid(request.raidId);
        if (Refuses(player, ClientRequestId.SCENE_ENTER_RAID,
            raid == null || raid.Neighbor > 0 && Neighbor(player.Account, raid) == null ? RaidNotFound
            : rules.MapId != 0 && raid != rules.Home && !IsMap(raid) && raid.Id != player.Account.MapPlace ? NotPossible : Fine)) return;
        Put(player.Account, raid!);
        Enter(player, raid!);
    }

    void March(Player player, WorldMoveReq request)
    {
        var account = player.Account;
        Settle(account);
        var (old, runs, now) = (account.March, request.toRaidType == Run, Now.ToUnixTimeMilliseconds() / 1000.0);
        var done = old == null ? 0 : Math.Clamp((now - old.startTime) / (old.endTime - old.startTime), 0, 0.99);
        var from = old?.fromRaidId ?? account.MapPlace;
        var cost = rules.Road(from, request.toRaidId, (float)(1 - done));
        // Who is on his way may only change his pace. Nobody has anything to ride on yet.
        if (Refuses(player, ClientRequestId.SCENE_MOVE_TO_RAID,
            !IsMap(player.Place!.Raid) || cost == null || !runs && request.toRaidType != Walk ? NotPossible
            : old != null && (old.toRaidId != request.toRaidId || old.toRaidType == request.toRaidType) ? NotPossible
            : runs && cost.Energy > EnergyOf(account).actionEnergy ? TooTired : Fine)) return;
        var left = (runs ? cost!.RunTime : cost!.WalkTime) / MarchPace;
        account.March = new WorldMoveResp
        {
            fromRaidId = from, toRaidId = request.toRaidId, toRaidType = request.toRaidType, uid = account.Uid, uname = account.Name, ulevel = account.Hero.level,
            // What lies behind him counts as done at the new pace: so he goes on from where he is.
            startTime = (int)(now - left / (1 - done) * done), endTime = (int)(now + left),
        };
        player.Session.Send(ServerPushId.SYNC_MOVE_TO_RAID, account.March);
        if (runs) Spend(player, cost.Energy);
        foreach (var other in OthersOnMap(player)) ShowMarches(other, [player]);
    }

    IEnumerable<Player> OthersOnMap(Player player) => players.Values.Where(other => other != player && IsMap(other.Place?.Raid));

    /// <summary>A march that is over has brought him there, whether he was looking or not.</summary>
    void Settle(Account account)
    {
        if (account.March is { } march && Now.ToUnixTimeSeconds() >= march.endTime) (account.MapPlace, account.March) = (march.toRaidId, null);
    }

    /// <summary>To be sent before the scene: it is built with them.</summary>
    void ShowOpenPlaces(Player player)
    {
        var now = (int)Now.ToUnixTimeSeconds();
        var open = new SyncWorldInfo();
        foreach (var raid in rules.Raids.Where(raid => raid.OpenTime > 0))
            open.timingRaid.Add(new TimingRaid { raidId = raid.Id, start = now - now % raid.OpenTime, end = now - now % raid.OpenTime + raid.OpenTime });
        if (open.timingRaid.Count > 0) player.Session.Send(ServerPushId.SYNC_WORLD_INFO, open);
    }

    /// <summary>To be sent after the scene: with the last one the client forgot all marches.</summary>
    void ShowMarches(Player player)
    {
        if (player.Account.March is { } own) player.Session.Send(ServerPushId.SYNC_MOVE_TO_RAID, own);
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
        if (marches.move.Count > 0) player.Session.Send(ServerPushId.SYNC_OTHER_MOVE_TO_RAID, marches);
    }

    /// <summary>Homes are raid 0 for others, and of the two ends they see one. A walk from home to home is nobody's business.</summary>
    WorldMoveResp? AsSeen(WorldMoveResp march)
    {
        var (from, to) = (Public(march.fromRaidId), Public(march.toRaidId));
        return from == to ? null : new WorldMoveResp
        {
            fromRaidId = to == 0 ? from : 0, toRaidId = to, toRaidType = march.toRaidType,
            startTime = march.startTime, endTime = march.endTime, uid = march.uid, uname = march.uname, ulevel = march.ulevel,
        };

        int Public(int raid) => raid == rules.Home.Id || rules.FindRaid(raid) is { Neighbor: > 0 } ? 0 : raid;
    }
}
