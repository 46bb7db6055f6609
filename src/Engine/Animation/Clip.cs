namespace Nerrin.Engine;

/// <summary>A recorded movement of a model, and changes of its surface, as keys for its nodes. An empty clip moves nothing, but can be faded like any other.</summary>
public sealed class Clip : EngineObject
{
    public float Length;
    public WrapMode Wrap;
    public Track[] Tracks = [];

    /// <summary>A copy of this clip under another name; the two share their keys.</summary>
    public Clip As(string name) => new() { Name = name, Length = Length, Wrap = Wrap, Tracks = Tracks };
}

/// <summary>The keys of one node. A property without keys is left to the other clips.</summary>
public sealed class Track
{
    /// <summary>The path of the node below the player's object, as names joined by "/".</summary>
    public string Path = "";
    public Keys<Vector3>? Position, Scale;
    public Keys<Quaternion>? Rotation;
    /// <summary>The tint of the node's materials (red, green, blue), and how far their texture is shifted. The first keys are the values at rest.</summary>
    public Keys<Vector3>? Color, Offset;
}

/// <summary>Values and their times in seconds, in rising order. There is at least one.</summary>
public sealed class Keys<T>(float[] times, T[] values) where T : struct
{
    public readonly float[] Times = times;
    public readonly T[] Values = values;

    /// <summary>The last key that isn't after the time, and how far the time is towards the next one.</summary>
    internal int Find(float time, out float part)
    {
        var last = Times.Length - 1;
        part = 0;
        if (last <= 0 || time <= Times[0]) return 0;
        if (time >= Times[last]) return last;
        // The keys are mostly evenly spaced, so this guess is right or off by one.
        var i = Math.Clamp((int)((time - Times[0]) / (Times[last] - Times[0]) * last), 0, last - 1);
        while (time < Times[i]) i--;
        while (time >= Times[i + 1]) i++;
        part = (time - Times[i]) / (Times[i + 1] - Times[i]);
        return i;
    }
}

static class KeyValues
{
    public static Vector3 At(this Keys<Vector3> keys, float time)
    {
        var i = keys.Find(time, out var part);
        return part == 0 ? keys.Values[i] : Vector3.Lerp(keys.Values[i], keys.Values[i + 1], part);
    }

    public static Quaternion At(this Keys<Quaternion> keys, float time)
    {
        var i = keys.Find(time, out var part);
        return part == 0 ? keys.Values[i] : Quaternion.Lerp(keys.Values[i], keys.Values[i + 1], part);
    }
}
