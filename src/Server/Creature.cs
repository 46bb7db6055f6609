using System;

namespace Nerrin.Server;

/// <summary>What lives in a place: a row of the enemy table, and how fast it strolls.</summary>
public sealed record Species(int Id, float Speed, float Hp);

/// <summary>One that wanders from point to point, and rests between.</summary>
sealed class Creature
{
    const float Reach = 14, LongestRest = 5;

    readonly Random random;
    readonly float edge;
    float toX, toZ, rest;

    public Creature(long id, Species species, float edge, Random random)
    {
        (Id, Species, this.edge, this.random) = (id, species, edge, random);
        (X, Z) = (toX, toZ) = (Any(0, edge), Any(0, edge));
        rest = random.NextSingle() * LongestRest;
    }

    public long Id { get; }
    public Species Species { get; }
    public float X { get; private set; }
    public float Z { get; private set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; private set; }

    public bool IsWalking { get; private set; }

    float Any(float around, float reach) => Math.Clamp(around + (random.NextSingle() * 2 - 1) * reach, -edge, edge);

    /// <summary>False while there is nothing new to tell.</summary>
    public bool Step(float seconds)
    {
        if (!IsWalking)
        {
            if ((rest -= seconds) > 0) return false;
            (toX, toZ, IsWalking) = (Any(X, Reach), Any(Z, Reach), true);
        }
        var (dx, dz) = (toX - X, toZ - Z);
        var (left, step) = (MathF.Sqrt(dx * dx + dz * dz), Species.Speed * seconds);
        if (left <= step) (X, Z, IsWalking, rest) = (toX, toZ, false, random.NextSingle() * LongestRest);
        else
        {
            (X, Z) = (X + dx / left * step, Z + dz / left * step);
            Angle = float.RadiansToDegrees(MathF.Atan2(dx, dz));
        }
        return true;
    }
}
