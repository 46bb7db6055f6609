namespace Mox.Build;

/// <summary>The frame around a selected object: four corners on the ground, which move in and out along the diagonals.</summary>
public sealed class FurnitureSelectAni : Component
{
    /// <summary>The speed in radians a second, and how far a corner moves, as a share of the diagonal.</summary>
    const float PulseSpeed = 3, PulseDepth = 0.03f;

    public SceneObject? _rightBottom, _leftBottom, _leftTop, _rightTop;

    /// <summary>The corners, each with its offset from the centre.</summary>
    (SceneObject? Corner, Vector3 Way)[] corners = [];
    Vector3 centre;
    double _totalTime;

    /// <summary>Fits the frame around its parent's first box. Without a box the corners stay where the template has them.</summary>
    /// <param name="offPosSize">The gap between the box and the corners.</param>
    public void Init(float offPosSize, Vector3 euler)
    {
        Transform.LocalEulerAngles = euler;
        if (Transform.Parent?.Object.GetComponentInChildren<BoxCollider>() is not { } box) return;
        centre = (box.Transform.LocalPosition + box.Center) with { Y = 0 };
        var right = new Vector3(box.Size.X / 2 + offPosSize, 0, 0);
        var top = new Vector3(0, 0, box.Size.Z / 2 + offPosSize);
        corners = [(_rightBottom, right - top), (_leftBottom, -right - top), (_leftTop, top - right), (_rightTop, right + top)];
        PlaceCorners(0);
    }

    public override void FrameStep()
    {
        _totalTime += Clock.Delta * PulseSpeed;
        PlaceCorners(PulseDepth * (float)Math.Sin(_totalTime));
    }

    void PlaceCorners(float inward)
    {
        foreach (var (corner, way) in corners) corner?.Transform.LocalPosition = centre + way * (1 - 2 * inward);
    }
}
