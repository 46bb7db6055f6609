using System.Linq;
using map;
using Mox.Network;

namespace Nerrin.Server;

// Where players meet, the server leads the creatures, so that all see the same ones in the same places.
partial class World
{
    /// <summary>Players and their pets are below, placed things above.</summary>
    const long FirstCreature = 2_000_000_001;

    long lastCreature = FirstCreature;

    void Populate(Place place)
    {
        if (place.Raid.Shared) place.Creatures.AddRange(place.Raid.Creatures.Select(species => new Creature(lastCreature++, species, place.Raid.Edge * 0.6f, random)));
    }

    void MoveCreatures()
    {
        foreach (var place in places)
            foreach (var creature in place.Creatures)
            {
                if (!creature.Step((float)rules.PushInterval.TotalSeconds)) continue;
                foreach (var player in place.Players.Where(player => player.IsReady))
                    player.Session.Send(ServerPushId.SCENE_MOVE, new S2C_moveAction
                    {
                        actorId = creature.Id, x = creature.X, y = creature.Z, angle = creature.Angle, onMove = creature.IsWalking, speed = creature.Species.Speed,
                    });
            }
    }

    static ProtoSceneUnit Describe(Creature creature) => new()
    {
        actorId = creature.Id, type = 2, configId = creature.Species.Id, hp = creature.Species.Hp,
        x = creature.X, z = creature.Z, angle = float.DegreesToRadians(creature.Angle),
    };
}
