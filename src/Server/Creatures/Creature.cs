using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.Server;

/// <summary>A kind of creature: its row in the enemy table, and how fast it strolls.</summary>
public sealed record Species(int Id, float Speed, float Hp);

/// <summary>Wanders from point to point over free ground, and rests in between.</summary>
sealed class Creature
{
    const float LongestStroll = 14, LongestRest = 5;

    /// <summary>How far its middle keeps from whatever stands in the way.</summary>
    public const float BodyRadius = 0.6f;

    /// <summary>For finding a free spot to begin at, or a free way to go.</summary>
    const int MostTries = 50;

    readonly Random random;
    readonly float edge;
    readonly Scenery scenery;
    Vector2 goal;
    float rest;

    /// <param name="edge">How far from the middle of the place it may go.</param>
    public Creature(long id, Species species, float edge, Scenery scenery, Random random)
    {
        Id = id;
        Species = species;
        this.edge = edge;
        this.scenery = scenery;
        this.random = random;
        Position = PointsNear(Vector2.Zero, edge).FirstOrDefault(point => scenery.IsFree(point, point, BodyRadius));
        Rest();
    }

    public long Id { get; }
    public Species Species { get; }

    /// <summary>On the ground: Y is the world's z.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; private set; }

    public bool IsWalking { get; private set; }

    /// <summary>The yaw in degrees of a direction on the ground.</summary>
    public static float Heading(Vector2 way) => float.RadiansToDegrees(float.Atan2(way.X, way.Y));

    /// <summary>False while it rests, and there is nothing new to tell.</summary>
    public bool Step(float seconds)
    {
        if (!IsWalking)
        {
            rest -= seconds;
            if (rest > 0) return false;
            goal = PointsNear(Position, LongestStroll).FirstOrDefault(point => scenery.IsFree(Position, point, BodyRadius), Position);
            IsWalking = true;
        }
        var way = goal - Position;
        var step = Species.Speed * seconds;
        if (way.Length() <= step)
        {
            Position = goal;
            Rest();
            return true;
        }
        Position += Vector2.Normalize(way) * step;
        Angle = Heading(way);
        return true;
    }

    void Rest()
    {
        IsWalking = false;
        rest = random.NextSingle() * LongestRest;
    }

    IEnumerable<Vector2> PointsNear(Vector2 middle, float reach)
    {
        for (var i = 0; i < MostTries; i++)
        {
            var offset = new Vector2(random.NextSingle(), random.NextSingle()) * 2 - Vector2.One;
            yield return Vector2.Clamp(middle + offset * reach, new Vector2(-edge), new Vector2(edge));
        }
    }
}
