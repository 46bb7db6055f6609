namespace Mox.Build;

/// <summary>The frame around a selected object: four corners on the ground, which move in and out along the diagonals.</summary>
public sealed class FurnitureSelectAni : Component
{
    /// <summary>The speed in radians a second, and how far a corner moves, as a share of the diagonal.</summary>
    const float PulseSpeed = 3, PulseDepth = 0.03f;

    public SceneObject? _rightBottom, _leftBottom, _leftTop, _rightTop;

    Vector3 _rightBottomPos, _leftBottomPos, _leftTopPos, _rightTopPos;
    float _totalTime;
    bool _haveInit;

    /// <summary>Fits the frame around its parent's first box. Without a box the corners stay where the template has them.</summary>
    /// <param name="offPosSize">The gap between the box and the corners.</param>
    public void Init(float offPosSize, Vector3 euler)
    {
        Transform.LocalEulerAngles = euler;
        if (Transform.Parent?.Object.GetComponentInChildren<BoxCollider>() is not { } box) return;
        var centre = (box.Transform.LocalPosition + box.Center) with { Y = 0 };
        var right = new Vector3(box.Size.X / 2 + offPosSize, 0, 0);
        var top = new Vector3(0, 0, box.Size.Z / 2 + offPosSize);
        _rightBottomPos = centre + right - top;
        _leftBottomPos = centre - right - top;
        _leftTopPos = centre - right + top;
        _rightTopPos = centre + right + top;
        _haveInit = true;
        PlaceCorners(0);
    }

    public override void FrameStep()
    {
        if (!_haveInit) return;
        _totalTime += Clock.Delta * PulseSpeed;
        PlaceCorners(PulseDepth * MathF.Sin(_totalTime));
    }

    void PlaceCorners(float inward)
    {
        _rightBottom?.Transform.LocalPosition = Vector3.Lerp(_rightBottomPos, _leftTopPos, inward);
        _leftBottom?.Transform.LocalPosition = Vector3.Lerp(_leftBottomPos, _rightTopPos, inward);
        _leftTop?.Transform.LocalPosition = Vector3.Lerp(_leftTopPos, _rightBottomPos, inward);
        _rightTop?.Transform.LocalPosition = Vector3.Lerp(_rightTopPos, _leftBottomPos, inward);
    }
}
