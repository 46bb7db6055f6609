using System.Collections;

namespace Mox.World;

/// <summary>A march on the map: a strip whose pattern runs from start to end, and a moving marker for a widget to hang on.</summary>
public abstract class WorldMoveLineBase : Component
{
    [NotData] public WorldMoveLineType lineType;
    /// <summary>In seconds of the server's clock.</summary>
    [NotData] public double startTs, endTs;
    [NotData] public Vector3 startPos, endPos;

    protected string _materialName = "";
    /// <summary>The strip's width, and the length of one repeat of its pattern.</summary>
    protected Vector2 _materialSize;
    /// <summary>Repeats of the pattern that pass in a second.</summary>
    protected float _updateSpeed = 1;

    SceneObject? _hudTarget;
    MapStrip? _lineGo;
    /// <summary>How far the pattern has run, in repeats.</summary>
    float _deltaY;
    int secondsLeft = -1;

    protected Transform Marker => _hudTarget!.Transform;
    protected string TimeLeft { get; private set; } = "";

    protected abstract void InitMaterialInfo();
    /// <summary>In every frame before the arrival.</summary>
    protected abstract void OnUpdateNotice();
    protected abstract void OnArrivingNotice();
    /// <summary>When <see cref="TimeLeft"/> has changed: the place for work that is too dear for every frame.</summary>
    protected virtual void OnNextSecond() { }

    protected void SetMaterialInfo(string name, float size, float speed)
    {
        _materialName = name;
        _materialSize = new Vector2(size);
        _updateSpeed = speed;
    }

    /// <summary>Makes marker and strip, once the times and both ends are set.</summary>
    protected void Begin()
    {
        InitMaterialInfo();
        _hudTarget = new SceneObject("_hudTarget", Transform);
        MoveMarker(GameDataMgr.Instance.GetClientSeconds());
        CoroutineMgr.Instance.StartCoroutine(BuildStrip());
    }

    /// <summary>At once: later in the frame it would report itself again, or take the widget of the line that replaces it.</summary>
    internal void Remove() => Object.DestroyNow();

    /// <summary>From 0 to 1. A march of no length is over.</summary>
    public float Progress(double now) => endTs <= startTs ? 1 : (float)Math.Clamp((now - startTs) / (endTs - startTs), 0, 1);

    public override void FrameStep()
    {
        UpdateLine();
        UpdateHudTarget();
    }

    void UpdateHudTarget()
    {
        if (_hudTarget == null) return;
        var now = GameDataMgr.Instance.GetClientSeconds();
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
