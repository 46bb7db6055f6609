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

    static void Run()
    {
        var view = new ViewCone(Camera.Main);
        for (var i = 0; i < Players.Count; i++)
        {
            var player = Players[i];
            player.Advance(Clock.Delta);
            if (view.Sees(player)) player.Sample();
        }
    }
}

/// <summary>What a camera sees, a little wider than exact.</summary>
readonly struct ViewCone
{
    readonly Camera? camera;
    readonly Matrix4x4 view;
    readonly float tanX, tanY;

    public ViewCone(Camera? camera)
    {
        this.camera = camera;
        if (camera == null) return;
        view = camera.ViewMatrix;
        tanY = MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2);
        tanX = tanY * camera.Aspect;
    }

    public bool Sees(AnimationPlayer player)
    {
        // Another camera may show what this one leaves out, such as a portrait.
        if (camera == null || camera.Orthographic || (camera.CullingMask & 1 << player.Object.Layer) == 0) return true;
        var p = Vector3.Transform(player.Transform.Position, view);
        var radius = player.Reach * player.Transform.Scale.Y;
        return p.Z > -radius && p.Z < camera.Far + radius
            && MathF.Abs(p.X) < p.Z * tanX + radius * (1 + tanX) && MathF.Abs(p.Y) < p.Z * tanY + radius * (1 + tanY);
    }
}
