using System;
using System.Collections.Generic;
using System.Linq;
using Mox.Constants;
using Mox.Network;
using request;
using response;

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

    static void Refuse(Player player, ClientRequestId command, ServerErrorCode why) => player.Session.SendEmpty(command, (short)why);

    bool IsMap(Raid? raid) => raid?.Id == rules.MapId;

    void EnterRaid(Player player, EnterRaidReq request)
    {
        Settle(player.Account);
        if (rules.FindRaid(request.raidId) is not { } raid || raid.Neighbor > 0 && Neighbor(player.Account, raid) == null) Refuse(player, ClientRequestId.SCENE_ENTER_RAID, ServerErrorCode.RAID_CONFIG_NOT_FOUND);
        else if (rules.MapId != 0 && raid != rules.Home && !IsMap(raid) && raid.Id != player.Account.MapPlace) Refuse(player, ClientRequestId.SCENE_ENTER_RAID, ServerErrorCode.INVALID_OPERATION);
        else
        {
            Put(player.Account, raid);
            Enter(player, raid);
        }
    }

    void March(Player player, WorldMoveReq request)
    {
        var account = player.Account;
        Settle(account);
        // Who is on his way may only change his pace. Nobody has anything to ride on yet.
        if (!IsMap(player.Place!.Raid) || request.toRaidType is not (Run or Walk) || account.March != null && account.March.toRaidId != request.toRaidId)
        {
            Refuse(player, ClientRequestId.SCENE_MOVE_TO_RAID, ServerErrorCode.INVALID_OPERATION);
            return;
        }
        var now = Now.ToUnixTimeMilliseconds() / 1000.0;
        var done = account.March is { } old ? Math.Clamp((now - old.startTime) / (old.endTime - old.startTime), 0, 0.99) : 0;
        var from = account.March?.fromRaidId ?? account.MapPlace;
        var cost = rules.Road(from, request.toRaidId, (float)(1 - done));
        var energy = request.toRaidType == Run ? cost?.Energy ?? 0 : 0;
        if (cost == null) Refuse(player, ClientRequestId.SCENE_MOVE_TO_RAID, ServerErrorCode.INVALID_OPERATION);
        else if (energy > EnergyOf(account).actionEnergy) Refuse(player, ClientRequestId.SCENE_MOVE_TO_RAID, ServerErrorCode.ENERGY_NOT_ENOUGH);
        else
        {
            var left = (request.toRaidType == Run ? cost.RunTime : cost.WalkTime) / MarchPace;
            // What lies behind him counts as done at the new pace: so he goes on from where he is.
            var start = now - left / (1 - done) * done;
            account.March = new WorldMoveResp
            {
                fromRaidId = from, toRaidId = request.toRaidId, toRaidType = request.toRaidType, startTime = (int)start, endTime = (int)(now + left),
                uid = account.Uid, uname = account.Name, ulevel = account.Hero.level,
            };
            player.Session.Send(ServerPushId.SYNC_MOVE_TO_RAID, account.March);
            Spend(player, energy);
            foreach (var other in OthersOnMap(player)) other.Session.Send(ServerPushId.SYNC_OTHER_MOVE_TO_RAID, new OtherWorldMoveResp { move = { AsSeen(account.March) } });
        }
    }

    IEnumerable<Player> OthersOnMap(Player player) => players.Values.Where(other => other != player && IsMap(other.Place?.Raid));

    /// <summary>Others don't know the traveller's home: it is raid 0 for them.</summary>
    WorldMoveResp AsSeen(WorldMoveResp march)
    {
        var comesHome = march.toRaidId == rules.Home.Id;
        return new WorldMoveResp
        {
            fromRaidId = comesHome ? march.fromRaidId : 0, toRaidId = comesHome ? 0 : march.toRaidId, toRaidType = march.toRaidType,
            startTime = march.startTime, endTime = march.endTime, uid = march.uid, uname = march.uname, ulevel = march.ulevel,
        };
    }

    /// <summary>A march that is over has brought him there, whether he was looking or not.</summary>
    void Settle(Account account)
    {
        if (account.March is { } march && Now.ToUnixTimeSeconds() >= march.endTime) (account.MapPlace, account.March) = (march.toRaidId, null);
    }

    /// <summary>To be sent after the scene: with the last one the client forgot all marches.</summary>
    void ShowMarches(Player player)
    {
        if (player.Account.March is { } own) player.Session.Send(ServerPushId.SYNC_MOVE_TO_RAID, own);
        var others = new OtherWorldMoveResp();
        foreach (var other in OthersOnMap(player))
        {
            Settle(other.Account);
            if (other.Account.March is { } march) others.move.Add(AsSeen(march));
        }
        if (others.move.Count > 0) player.Session.Send(ServerPushId.SYNC_OTHER_MOVE_TO_RAID, others);
    }
}
