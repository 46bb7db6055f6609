namespace Nerrin.Engine;

/// <summary>The names of the 32 layers. Cameras and queries choose layers by masks. The game registers its own names at the start.</summary>
public static class Layers
{
    /// <summary>The layer that only the interface's own camera shows.</summary>
    internal const int Interface = 5;

    static readonly string?[] names = new string?[32];

    static Layers() => Reset();

    /// <summary>The number of a layer; -1 if there is none with that name.</summary>
    public static int Number(string name) => Array.IndexOf(names, name);
    public static string Name(int layer) => names[layer] ?? "";
    public static int Mask(params ReadOnlySpan<string> layers)
    {
        var mask = 0;
        foreach (var layer in layers) if (Number(layer) is >= 0 and var n) mask |= 1 << n;
        return mask;
    }

    public static void Register(int layer, string name) => names[layer] = name;

    internal static void Reset()
    {
        Array.Clear(names);
        names[0] = "Default";
        names[1] = "TransparentFX";
        names[2] = "Ignore Raycast";
        names[Interface] = "UI";
    }
}
