using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Linq;

namespace Nerrin.Engine;

public static partial class AssetStore
{
    const double MillisecondsAFrame = 6;

    static readonly ConcurrentQueue<Loading> ready = new();

    /// <summary>Whether each frame finishes all loads. With a driver that draws nothing, a play measures the main thread's work, and files aren't read there.</summary>
    static bool WaitsForLoads => Clock.IsDriven && !Gpu.DrawsNothing;

    /// <summary>
    /// The load of one file. Another thread reads and decodes it, then the assets that it names are loaded, and the main thread puts everything together.
    /// </summary>
    sealed class Loading(string key)
    {
        readonly Dictionary<string, LoadHandle> parts = [];
        AssetFile? file;
        string? fault;
        int missing;
        bool partsAsked;

        public LoadHandle Handle { get; } = new(key);

        public void Read(string path)
        {
            try
            {
                file = new AssetFile(key, File.ReadAllBytes(path));
                file.Decode();
            }
            catch (Exception e) { fault = e.Message; }
            ready.Enqueue(this);
        }

        public void Continue()
        {
            // The store was reset since this load began, and has forgotten it.
            if (loading.GetValueOrDefault(key) != this) return;
            if (fault == null && !partsAsked) AskForParts();
            if (missing > 0) return;
            loading.Remove(key);
            object? asset = null;
            if (fault == null)
                try { asset = file!.Finish(Part); }
                catch (Exception e) { fault = e.Message; }
            if (asset == null) Log.Error($"the asset '{key}' can't be read: {fault}");
            else loaded[key] = new WeakReference<object>(asset);
            Handle.Finish(asset, fault);
        }

        void AskForParts()
        {
            partsAsked = true;
            // Counts one too many until all parts have been requested. Otherwise, if the first part is available at once, it would seem to be the last one.
            missing = 1;
            foreach (var path in file!.Parts)
            {
                var part = Key(path);
                if (parts.ContainsKey(part) || !AssetKinds.IsAsset(part)) continue;
                if (loading.TryGetValue(part, out var other) && other.Needs(this))
                {
                    Log.Error($"the assets '{key}' and '{part}' name each other");
                    continue;
                }
                missing++;
                // The handle keeps the part in memory until the whole asset is complete.
                parts[part] = Load(part);
                parts[part].Then(_ => Arrived());
            }
            missing--;
        }

        void Arrived() { if (--missing == 0) ready.Enqueue(this); }

        bool Needs(Loading other) => this == other || parts.Keys.Any(p => loading.TryGetValue(p, out var part) && part.Needs(other));

        object? Part(string path, Type type) =>
            parts.GetValueOrDefault(Key(path))?.Resource is { } asset && AssetKinds.As(asset, type) is { } wanted
                ? wanted
                : AssetKinds.StandIn(type);
    }

    internal static void Reset()
    {
        ready.Clear();
        loading.Clear();
        loaded.Clear();
        // The next game may have other files: a developer may have packed the world again.
        indexed = "";
    }

    internal static void FinishLoads()
    {
        var from = Stopwatch.GetTimestamp();
        while (ready.TryDequeue(out var load))
        {
            load.Continue();
            if (!WaitsForLoads && Stopwatch.GetElapsedTime(from).TotalMilliseconds > MillisecondsAFrame) break;
        }
    }
}
