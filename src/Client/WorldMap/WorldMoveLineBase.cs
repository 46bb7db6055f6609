namespace Mox.World;

/// <summary>A march on the map: a strip whose pattern runs from start to end, and a moving marker for the interface.</summary>
public abstract class WorldMoveLineBase : Component
{
    [NotData] public WorldMoveLineType lineType;
    /// <summary>When the march begins and ends, in seconds by the server's clock.</summary>
    [NotData] public double startTs, endTs;
    [NotData] public Vector3 startPos, endPos;
    /// <summary>The raids where the march begins and ends. In another player's march, 0 stands for his home.</summary>
    [NotData] public int fromRaidId, toRaidId;

    protected string _materialName = "";
    /// <summary>The strip's width, and the length after which its pattern repeats.</summary>
    protected Vector2 _materialSize;
    /// <summary>How many repeats of the pattern pass per second.</summary>
    protected float _updateSpeed = 1;

    SceneObject? _hudTarget;
    MapStrip? _lineGo;
    /// <summary>How far the pattern has moved, in repeats.</summary>
    float _deltaY;
    int secondsLeft = -1;

    protected Transform Marker => _hudTarget!.Transform;
    protected string TimeLeft { get; private set; } = "";

    protected abstract void InitMaterialInfo();
    /// <summary>Called in every frame until the arrival.</summary>
    protected abstract void OnUpdateNotice();
    protected abstract void OnArrivingNotice();
    /// <summary>Called once a second, when <see cref="TimeLeft"/> has changed. For work that would take too long to do in every frame.</summary>
    protected virtual void OnNextSecond() { }

    protected void SetMaterialInfo(string name, float size, float speed)
    {
        _materialName = name;
        _materialSize = new Vector2(size);
        _updateSpeed = speed;
    }

    /// <summary>Creates the marker and the strip. Call this when the times and both ends are set.</summary>
    protected void Begin()
    {
        InitMaterialInfo();
        _hudTarget = new SceneObject("_hudTarget", Transform);
        MoveMarker(Data.GetClientSeconds());
        CoroutineMgr.Instance.StartCoroutine(BuildStrip());
    }

    /// <summary>
    /// Destroys the march immediately. If it lived until the end of the frame, it would report its arrival again, or take the marker's widget from the march
    /// that replaces it.
    /// </summary>
    internal void Remove() => Object.DestroyNow();

    /// <summary>How much of the march is done, from 0 to 1. A march that takes no time is complete.</summary>
    public float Progress(double now) => endTs <= startTs ? 1 : (float)Math.Clamp((now - startTs) / (endTs - startTs), 0, 1);

    public override void FrameStep()
    {
        UpdateLine();
        UpdateHudTarget();
    }

    void UpdateHudTarget()
    {
        if (_hudTarget == null) return;
        var now = Data.GetClientSeconds();
        if (endTs <= now)
        {
            OnArrivingNotice();
            return;
        }
        MoveMarker(now);
        OnUpdateNotice();
    }

    void MoveMarker(double now)
    {
        Marker.Position = Vector3.Lerp(startPos, endPos, Progress(now));
        var seconds = Math.Max(0, (int)Math.Ceiling(endTs - now));
        if (seconds == secondsLeft) return;
        secondsLeft = seconds;
        TimeLeft = TimeUtils.GetTimeDesc(seconds);
        OnNextSecond();
    }

    IEnumerator BuildStrip()
    {
        var load = ResourceMgr.Instance.Load<Material>($"Res/Material/WorldMaterial/{_materialName}.mat");
        yield return load;
        if (this.Alive()) _lineGo = new MapStrip("_lineGo", Transform, startPos, endPos, _materialSize, load.Resource as Material);
    }

    void UpdateLine()
    {
        if (_lineGo?.ShowIfSeen() == true) _lineGo.Scroll(_deltaY = (_deltaY + Clock.Delta * _updateSpeed) % 1);
    }
}
