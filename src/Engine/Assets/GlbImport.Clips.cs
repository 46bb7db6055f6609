using System.Linq;
using SharpGLTF.Schema2;

namespace Nerrin.Engine;

public static partial class GlbImport
{
    sealed partial class Builder
    {
        /// <summary>Adds the file's clips. The one called "idle", or else the first, repeats and starts by itself.</summary>
        void AddClips(SceneObject root)
        {
            if (file.LogicalAnimations.Count == 0) return;
            var player = root.AddComponent<AnimationPlayer>();
            player.Clips = [.. file.LogicalAnimations.Select(ClipOf)];
            var first = player["idle"]?.Clip ?? player.Clips[0];
            first.Wrap = WrapMode.Loop;
            player.DefaultClip = first.Name;
        }

        Clip ClipOf(Animation source) => new()
        {
            Name = source.Name ?? "clip" + source.LogicalIndex,
            Length = source.Duration,
            Tracks = [.. source.Channels.Where(c => c.TargetNode != null && objects.ContainsKey(c.TargetNode))
                .GroupBy(c => c.TargetNode).Select(TrackOf)],
        };

        Track TrackOf(IGrouping<Node, AnimationChannel> channels)
        {
            var track = new Track { Path = PathOf(objects[channels.Key].Transform) };
            foreach (var channel in channels)
                switch (channel.TargetNodePath)
                {
                    case PropertyPath.translation: track.Position = KeysOf(channel.GetTranslationSampler(), Mirrored); break;
                    case PropertyPath.rotation: track.Rotation = KeysOf(channel.GetRotationSampler(), Mirrored); break;
                    case PropertyPath.scale: track.Scale = KeysOf(channel.GetScaleSampler(), s => s); break;
                }
            return track;
        }

        static string PathOf(Transform node) => node.Parent!.Parent == null ? node.Name : PathOf(node.Parent) + "/" + node.Name;

        static Keys<T>? KeysOf<T>(IAnimationSampler<T> sampler, Func<T, T> convert) where T : struct
        {
            var keys = new List<(float Time, T Value)>();
            if (sampler.InterpolationMode == AnimationInterpolationMode.CUBICSPLINE)
            {
                // A curve becomes 30 straight pieces a second.
                var times = sampler.GetCubicKeys().Select(k => k.Item1).ToArray();
                var curve = sampler.CreateCurveSampler(true);
                if (times.Length > 0)
                    for (var (i, n) = (0, Math.Max(1, (int)MathF.Ceiling((times[^1] - times[0]) * 30))); i <= n; i++)
                    {
                        var t = times[0] + (times[^1] - times[0]) * i / n;
                        keys.Add((t, curve.GetPoint(t)));
                    }
            }
            else
                foreach (var (time, value) in sampler.GetLinearKeys())
                {
                    // In a stepped movement, the last value holds until just before the next key.
                    if (sampler.InterpolationMode == AnimationInterpolationMode.STEP && keys.Count > 0 && time - 0.0001f > keys[^1].Time)
                        keys.Add((time - 0.0001f, keys[^1].Value));
                    keys.Add((time, value));
                }
            return keys.Count == 0 ? null : new Keys<T>([.. keys.Select(k => k.Time)], [.. keys.Select(k => convert(k.Value))]);
        }
    }
}
