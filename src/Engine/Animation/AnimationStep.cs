namespace Nerrin.Engine;

/// <summary>Moves all players on, once a frame. Models that no camera sees keep their time, but are not posed.</summary>
static class AnimationStep
{
    public static readonly List<AnimationPlayer> Players = [];
    static readonly List<Frustum> views = [];

    public static void Run()
    {
        views.Clear();
        // The interface's own camera shows no world.
        foreach (var camera in Camera.InOrder) if (camera.CullingMask != 0) views.Add(camera.Frustum);
        for (var i = 0; i < Players.Count; i++)
        {
            var player = Players[i];
            if (player.Advance(Clock.Delta) && Seen(player)) player.Sample();
        }
    }

    /// <summary>Without any camera everything counts as seen; so does what shows nothing itself, such as a camera's carrier.</summary>
    static bool Seen(AnimationPlayer player)
    {
        if (views.Count == 0 || player.PosesUnseen || player.Reach == 0) return true;
        var at = player.Transform.Position;
        var bounds = new Bounds(at, at).Grow(player.Reach * player.Transform.LargestScale);
        foreach (var view in views) if (view.Sees(bounds)) return true;
        return false;
    }
}
