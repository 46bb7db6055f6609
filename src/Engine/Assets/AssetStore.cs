namespace Nerrin.Engine;

/// <summary>
/// The packaged assets, one file each, found by their path below <see cref="Root"/> (case and a trailing ".bundle" don't matter).
/// Files are read and decoded off the main thread and finished on it. What failed is named in the log, and a visible stand-in takes its place where one makes sense.
/// </summary>
public static partial class AssetStore
{
    /// <summary>The packaged folder.</summary>
    public static string Root { get; set; } = "";
}
