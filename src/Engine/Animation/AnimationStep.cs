namespace Nerrin.Engine;

/// <summary>Steps all animation players once a frame. A model that no camera sees only has its time advanced; its bones aren't posed.</summary>
static class AnimationStep
{
    public static readonly List<AnimationPlayer> Players = [];
    static readonly List<Frustum> views = [];

    public static void Run()
    {
        views.Clear();
        // The interface's own camera doesn't show the world.
        foreach (var camera in Camera.InOrder) if (camera.CullingMask != 0) views.Add(camera.Frustum);
        for (var i = 0; i < Players.Count; i++)
        {
            var player = Players[i];
            if (player.Advance(Clock.Delta) && Poses(player)) player.Sample();
        }
    }

    /// <summary>
    /// Whether any camera sees the model. Also true if there is no camera, and for objects that show nothing themselves, such as one that carries a camera.
    /// </summary>
    internal static bool Poses(AnimationPlayer player)
    {
        if (views.Count == 0 || player.PosesUnseen || player.Reach == 0) return true;
        var at = player.Transform.Position;
        var bounds = new Bounds(at, at).Grow(player.Reach * player.Transform.LargestScale);
        foreach (var view in views) if (view.Sees(bounds)) return true;
        return false;
    }
}
