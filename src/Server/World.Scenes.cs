using System;
using System.Collections.Generic;
using System.Linq;
using common;
using map;
using Mox.Network;
using response;

namespace Nerrin.Server;

partial class World
{
    readonly List<Place> places = [];

    void AddSceneCommands()
    {
        On<C2S_ready>(ClientRequestId.SCENE_READY, ShowPlace);
        On<C2S_ready>(ClientRequestId.SCENE_UNIT_LOAD_SUCEESS, (player, _) =>
            player.Session.Send(ServerPushId.SYNC_UNIT_DEAD_INFO, new S2C_syncUnitDead()));
    }

    static void Put(Account account, Raid raid) =>
        (account.RaidId, account.X, account.Z, account.Angle) = (raid.Id, raid.X, raid.Z, raid.Angle);

    /// <summary>Sends the client to a place; it says when it has loaded it.</summary>
    void Enter(Player player, Raid raid)
    {
        LeavePlace(player);
        var account = player.Account;
        var owner = Neighbor(account, raid)?.Uid ?? (raid.Shared ? 0 : account.Uid);
        // Visitors from different sides come to the same house.
        var place = places.Find(place => place.Owner == owner && (place.Raid == raid || place.Raid.Neighbor > 0 && raid.Neighbor > 0));
        if (place == null)
        {
            places.Add(place = new Place(raid, owner));
            Populate(place);
        }
        place.Players.Add(player);
        player.Place = place;
        player.IsReady = player.IsWalking = player.HasMoved = false;
        player.PetPlace = null;
        if (IsMap(raid)) ShowOpenPlaces(player);
        player.Session.Send(ServerPushId.ENTER_SCENE, new S2C_sceneInfo
        {
            raidId = raid.Id, lastRaidId = account.MapPlace, actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle,
        });
        if (IsMap(raid)) ShowMarches(player);
        // Whoever walks in somewhere is no longer on his way.
        else (account.MapPlace, account.March) = (raid.Id, null);
    }

    void ShowPlace(Player player, C2S_ready ready)
    {
        // Some scenes make the client say it once more, with the scene's id; the units would enter twice as well.
        if (player.IsReady) return;
        // Said just before it learned that it has to go elsewhere.
        if (ready.raidId != player.Account.RaidId && ready.raidId != player.Place!.Raid.SceneId) return;
        player.IsReady = true;
        Log($"{Who(player.Session)} is in raid {player.Account.RaidId}");
        // The loading screen waits for each of the three, even when there is nothing to tell.
        player.Session.Send(ServerPushId.SCENE_RES, new ResourceList { state = 1 });
        player.Session.Send(ServerPushId.SYNC_SCENE_GRASS, new GrassList { state = 1 });
        player.Session.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, DescribePlaced(player.Place!));

        var others = Others(player).ToArray();
        var arrivals = new S2C_actorEnterScene();
        arrivals.units.AddRange(others.SelectMany(Party));
        if (DescribePet(player) is { } pet) arrivals.units.Add(pet);
        arrivals.units.AddRange(player.Place!.Creatures.Select(Describe));
        player.Session.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, arrivals);
        var entered = new S2C_actorEnterScene();
        entered.units.AddRange(Party(player));
        foreach (var other in others)
            other.Session.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, entered);
    }

    void LeavePlace(Player player)
    {
        if (player.Place is not { } place) return;
        if (player.IsReady)
        {
            var departure = new S2C_actorLeaveScene();
            departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
            foreach (var other in Others(player)) other.Session.Send(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        }
        place.Players.Remove(player);
        if (place.Players.Count == 0) places.Remove(place);
        player.Place = null;
    }

    /// <summary>Those who can see the player.</summary>
    static IEnumerable<Player> Others(Player player) => player.Place!.Players.Where(other => other != player && other.IsReady);

    /// <summary>The one message that has the angle of a standing unit in radians.</summary>
    static ProtoSceneUnit Describe(Player player) => new()
    {
        actorId = player.Account.Uid, type = 1, configId = player.Account.Hero.heroId, mainHero = player.Account.Hero, hp = player.Account.Hero.hp,
        x = player.Account.X, z = player.Account.Z, angle = float.DegreesToRadians(player.Account.Angle),
    };
}
