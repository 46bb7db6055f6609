using System.Collections.Generic;
using System.Linq;
using common;
using Jq.Game;
using map;
using Mox.Network;

namespace Nerrin.Server;

// Entering a place takes two steps: the client is sent there, and when it has loaded the scene it is told what is in it.
partial class World
{
    /// <summary>The state of a list that adds what it holds.</summary>
    const int Added = 1;

    readonly List<Place> places = [];

    void AddSceneCommands()
    {
        On<C2S_ready>(ClientRequestId.SCENE_READY, ShowPlace);
        // The counts of his deaths: nobody dies yet.
        On<C2S_ready>(ClientRequestId.SCENE_UNIT_LOAD_SUCEESS,
            (player, _) => player.Send(ServerPushId.SYNC_UNIT_DEAD_INFO, new S2C_syncUnitDead()));
    }

    /// <summary>Sends the client to the raid that its account is in.</summary>
    void Enter(Player player, Raid raid)
    {
        LeavePlace(player);
        var account = player.Account;
        player.Place = FindOrOpenPlace(account, raid);
        player.Place.Players.Add(player);
        if (IsMap(raid))
        {
            IntroduceNewNeighbors(player);
            ShowOpenPlaces(player);
        }
        player.Send(ServerPushId.ENTER_SCENE, new S2C_sceneInfo
        {
            raidId = raid.Id, lastRaidId = account.MapPlace, actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle,
        });
        if (IsMap(raid)) ShowMarches(player);
        else account.ArriveAt(raid.Id);
    }

    Place FindOrOpenPlace(Account account, Raid raid)
    {
        var owner = Neighbor(account, raid)?.Uid ?? (raid.Shared ? 0 : account.Uid);
        // One visitor's first neighbour is another's second: they come to the same house.
        bool IsSame(Raid other) => other == raid || other.IsNeighborHome && raid.IsNeighborHome;
        if (places.Find(place => place.Owner == owner && IsSame(place.Raid)) is { } open) return open;
        var opened = new Place(raid, owner);
        Populate(opened);
        places.Add(opened);
        return opened;
    }

    void ShowPlace(Player player, C2S_ready ready)
    {
        var place = player.Place!;
        // Some scenes make the client say it once more, with the scene's id; the units would enter twice as well.
        if (player.IsReady) return;
        // Said just before the client learned that it has to go elsewhere.
        if (ready.raidId != player.Account.RaidId && ready.raidId != place.Raid.SceneId) return;
        Log($"{Who(player.Session)} is in raid {player.Account.RaidId}");
        // The loading screen waits for each of the three, even when there is nothing to tell.
        player.Send(ServerPushId.SCENE_RES, new ResourceList { state = Added });
        player.Send(ServerPushId.SYNC_SCENE_GRASS, new GrassList { state = Added });
        player.Send(ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, DescribeHouse(place));

        var present = new S2C_actorEnterScene();
        present.units.AddRange(place.Witnesses.SelectMany(Party));
        if (DescribePet(player) is { } pet) present.units.Add(pet);
        present.units.AddRange(place.Creatures.Select(Describe));
        player.Send(ServerPushId.ENTER_SCENE_ACTOR_LIST, present);

        var arrival = new S2C_actorEnterScene();
        arrival.units.AddRange(Party(player));
        place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, arrival);
        player.IsReady = true;
    }

    void LeavePlace(Player player)
    {
        if (player.Place is not { } place) return;
        place.Players.Remove(player);
        if (place.Players.Count == 0) places.Remove(place);
        if (player.IsReady)
        {
            var departure = new S2C_actorLeaveScene();
            departure.actorIds.AddRange(Party(player).Select(unit => unit.actorId));
            place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, departure);
        }
        player.Place = null;
        player.PetPlace = null;
        player.IsReady = player.IsWalking = player.HasMoved = false;
    }

    /// <summary>The player's hero as others see him, and his pet.</summary>
    IEnumerable<ProtoSceneUnit> Party(Player player)
    {
        var account = player.Account;
        yield return new ProtoSceneUnit
        {
            actorId = account.Uid, type = (int)EntityType.Player, configId = account.Hero.heroId,
            mainHero = account.Hero, hp = account.Hero.hp,
            // The one message that has the angle of a standing unit in radians.
            x = account.X, z = account.Z, angle = float.DegreesToRadians(account.Angle),
        };
        if (DescribePet(player) is { } pet) yield return pet;
    }
}
