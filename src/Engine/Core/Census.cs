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
        var memory = GC.GetTotalMemory(forceFullCollection: false);
        return new Census(objects, components, Lifecycle.Count, Queries.Colliders.Count, AssetStore.Count, memory, Gpu.Memory);

        void Count(Transform at)
        {
            objects++;
            components += at.Object.Components.Count;
            foreach (var child in at.Children) Count(child);
        }
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"{Objects} objects, {Components} components, {Steps} steps a frame, {Colliders} colliders, {Assets} assets, " +
        $"{Memory / 1e6:F1} MB, {GraphicsMemory / 1e6:F1} MB on the card");
}
