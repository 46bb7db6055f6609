using System.Globalization;

namespace Nerrin.Engine;

/// <summary>Counts what exists at one moment. The difference between two censuses shows what was left behind in between. Memory is in bytes.</summary>
public readonly record struct Census(int Objects, int Components, int Steps, int Colliders, int Assets, long Memory, long GraphicsMemory)
{
    /// <summary>Takes a census after all garbage has been collected, which takes a while. Main thread only.</summary>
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

    /// <summary>The memory of objects that survive a collection. The size of the heap would include gaps, which come and go by megabytes.</summary>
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
