namespace Nerrin.Engine;

/// <summary>Moves all players on, once a frame. Models that the camera doesn't see keep their time, but are not posed.</summary>
static class AnimationStep
{
    public static readonly List<AnimationPlayer> Players = [];

    static AnimationStep()
    {
        GameLoop.Animate += Run;
        GameLoop.Resetting += Players.Clear;
    }

    static readonly List<Frustum> views = [];

    static void Run()
    {
        views.Clear();
        // The interface's own camera shows no world.
        foreach (var camera in Camera.InOrder) if (camera.CullingMask != 0) views.Add(camera.Frustum);
        for (var i = 0; i < Players.Count; i++)
        {
            Players[i].Advance(Clock.Delta);
            if (Seen(Players[i])) Players[i].Sample();
        }
    }

    /// <summary>Without any camera everything counts as seen.</summary>
    static bool Seen(AnimationPlayer player)
    {
        if (views.Count == 0 || player.PosesUnseen) return true;
        var bounds = new Bounds(player.Transform.Position, player.Transform.Position).Grow(player.Reach * player.Transform.Scale.Y);
        foreach (var view in views) if (view.Sees(bounds)) return true;
        return false;
    }
}
