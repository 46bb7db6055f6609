namespace Mox.CutGrass;

/// <summary>Makes a patch of grass differ a little from its neighbours. Each patch looks the same to all players.</summary>
public sealed class FastGrass : Component
{
    /// <summary>Limits for a shader that bends single blades. This client's shader reads none of them.</summary>
    public const int GRASS_INT_MAX_STATE = 256, GRASS_INT_MAX_ROTATION = 64;
    public const float GRASS_FLOAT_MAX_HEIGHT = 1;

    [NotData] public bool initialized;

    public void InitializeGrass(float x, float z, float xLen, float zLen, int randomSeed, Transform blades)
    {
        // The seed is multiplied, since neighbouring seeds would start with nearly the same random number.
        var random = new CSimpleRandom(randomSeed * 7919);
        blades.LocalScale *= new Vector3(1, random.Randomf(0.85f, 1.15f), 1);
        initialized = true;
    }
}

/// <summary>Random numbers that are the same for the same seed, on every machine.</summary>
public sealed class CSimpleRandom(int seed = 0)
{
    const int Greatest = 0x7FFF;

    public int State = seed, Seed = seed;

    public void Reset() => State = Seed;
    public void Reset(int seed) => State = Seed = seed;

    /// <summary>A random number from 0 to 32767.</summary>
    public int Random()
    {
        State = unchecked(State * 214013 + 2531011);
        return (State >> 16) & Greatest;
    }

    /// <summary>A random number from 0 to 1, both included.</summary>
    public float Randomf() => Random() / (float)Greatest;
    public float Randomf(float min, float max) => (max - min) * Randomf() + min;
    public int Random(int min, int max) => (int)Randomf(min, max);
}
