using System.Collections.Generic;
using System.Linq;
using Jq.Game;
using map;
using Mox.Network;

namespace Nerrin.Server;

/// <summary>Where players meet, the server leads the creatures, so that all see the same ones in the same places.</summary>
sealed class Creatures : Feature
{
    /// <summary>The part of a place that creatures keep to: they leave the way in alone.</summary>
    const float Range = 0.6f;

    sealed class Herd : List<Creature>;

    long nextId = UnitIds.FirstCreature;

    public override void Open(Place place)
    {
        if (!place.Raid.Shared) return;
        foreach (var species in place.Raid.Creatures)
            place.Note<Herd>().Add(new Creature(nextId++, species, place.Raid.Edge * Range, place.Raid.Scenery, World.Random));
    }

    public override void FillScene(Player player, SceneContents contents) => contents.Units.AddRange(player.Place.Note<Herd>().Select(Describe));

    public override void Tick()
    {
        foreach (var place in World.Places)
            foreach (var creature in place.Note<Herd>())
            {
                if (!creature.Step((float)Rules.PushInterval.TotalSeconds)) continue;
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
