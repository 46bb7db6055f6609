using Jq.Game;
using map;
using Mox.Network;

namespace Nerrin.Server;

// Where players meet, the server leads the creatures, so that all see the same ones in the same places.
partial class World
{
    /// <summary>The part of a place that creatures keep to: they leave the way in alone.</summary>
    const float CreatureRange = 0.6f;

    long nextCreature = UnitIds.FirstCreature;

    void Populate(Place place)
    {
        if (!place.Raid.Shared) return;
        foreach (var species in place.Raid.Creatures)
            place.Creatures.Add(new Creature(nextCreature++, species, place.Raid.Edge * CreatureRange, place.Raid.Scenery, random));
    }

    void MoveCreatures(Place place)
    {
        foreach (var creature in place.Creatures)
        {
            if (!creature.Step((float)rules.PushInterval.TotalSeconds)) continue;
            place.Tell(ServerPushId.SCENE_MOVE, new S2C_moveAction
            {
                actorId = creature.Id, x = creature.Position.X, y = creature.Position.Y, angle = creature.Angle,
                onMove = creature.IsWalking, speed = creature.Species.Speed,
            });
        }
    }

    static ProtoSceneUnit Describe(Creature creature) => new()
    {
        actorId = creature.Id, type = (int)EntityType.Enemy, configId = creature.Species.Id, hp = creature.Species.Hp,
        x = creature.Position.X, z = creature.Position.Y, angle = float.DegreesToRadians(creature.Angle),
    };
}
