using System.Globalization;

namespace Nerrin.Engine;

/// <summary>What there is at this moment; two of them tell what was left behind between. Memory is in bytes.</summary>
public readonly record struct Census(int Objects, int Components, int Steps, int Colliders, int Assets, long Memory, long GraphicsMemory)
{
    /// <summary>Collects all garbage first, which takes its time. Main thread.</summary>
    public static Census Take()
    {
        for (var i = 0; i < 2; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Gpu.FreeUnused();
        AssetStore.Sweep();
        var (objects, components) = (0, 0);
        foreach (var root in Scenes.Roots) Count(root.Transform);
        return new Census(objects, components, Lifecycle.Count, Queries.Colliders.Count, AssetStore.Count, LiveBytes(), Gpu.Memory);

        void Count(Transform at)
        {
            objects++;
            components += at.Object.Components.Count;
            foreach (var child in at.Children) Count(child);
        }
    }

    /// <summary>What survives a collection. The heap's own size would include its gaps, which come and go by megabytes.</summary>
    static long LiveBytes()
    {
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return GC.GetGCMemoryInfo(GCKind.FullBlocking).PromotedBytes;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"{Objects} objects, {Components} components, {Steps} steps a frame, {Colliders} colliders, {Assets} assets, " +
        $"{Memory / 1e6:F1} MB, {GraphicsMemory / 1e6:F1} MB on the card");
}
