namespace Mox.Units;

/// <summary>Shows an arrow that runs ahead of the hero along a long path, while no enemy is in view. The owner of this object sets the path.</summary>
public sealed class PlayerRouteTips
{
    const float disFromPlayer = 1.3f, totalTime = 1.5f, height = 1.55f, SampleSeconds = 4, ShortestRoute = 20, Near = 0.1f;
    const uint OwnCamp = 1;

    bool showRouteTips, raidComplete, destroyingEffect;
    Vector3 startPt, endPt;
    float timer;
    SceneObject? tip;
    TweenPosition tweenPosition = null!;
    EffectData? effectData;

    /// <summary>False if the scene has ended, or if the player has done everything in it.</summary>
    internal bool IsInUse => tip.Alive() && !raidComplete;

    public void Initialize()
    {
        tip = new SceneObject("route tip");
        tweenPosition = tip.AddComponent<TweenPosition>();
        tweenPosition.Enabled = false;
    }

    public void OnWayPointPos(Message msg) => (endPt, showRouteTips) = ((Vector3)msg.Body!, true);
    public void OnRaidComplete(Message msg) => raidComplete = true;

    public void OnUpdate()
    {
        if (timer >= SampleSeconds)
        {
            timer = 0;
            CheckShowTips();
        }
        timer += Clock.Delta;
        if (!tip.Alive() || effectData == null) return;
        var at = tip.Transform.LocalPosition;
        if ((tip.ActiveSelf && CameraContainEnemy()) || Vector3.Distance(at, endPt) <= Near)
        {
            effectData.DestroyNow = destroyingEffect = true;
            effectData = null;
        }
        else if (at.Y < height) tip.Transform.LocalPosition = at with { Y = height };
    }

    public void CheckShowTips()
    {
        if (!raidComplete && showRouteTips && !CameraContainEnemy() && Data.myPlayerUnit is { } me) startPt = me.LocalPosition;
    }

    public bool CameraContainEnemy() => Data.MainCamera is { } camera && Data.playerUnits.GetUnits().OfType<BaseUnit>().Any(unit =>
        unit is { CanUseRes: true, IsDead: false } && unit != Data.myPlayerUnit && (uint)unit.ClientData.Camp != OwnCamp
        && (unit.MainRenderers.FirstOrDefault() ?? unit.PlayerObj.Object.GetComponentInChildren<Renderer>()) is { } renderer && IsVisibleFrom(renderer, camera));

    public bool IsVisibleFrom(Renderer renderer, Camera camera) => camera.Frustum.Sees(renderer.Bounds);

    /// <param name="paths">The points of the path, starting at the hero. The first of them may be changed or removed.</param>
    public void TipsHandler(List<Vector3> paths)
    {
        if (paths.Count < 2 || !tip.Alive()) return;
        var first = paths[1] - paths[0];
        if (first.Length() <= disFromPlayer) paths.RemoveAt(0);
        else
        {
            startPt.Y += height;
            paths[0] = startPt + disFromPlayer * Vector3.Normalize(first);
        }
        if (paths.Count < 2 || Vector3.Distance(startPt, paths[^1]) <= ShortestRoute) return;
        (tip.Transform.LocalPosition, tip.Transform.Forward) = (paths[0], paths[1] - paths[0]);
        effectData = EffectMgr.Instance.PlayEffects(EffectConfig.fubenxunlu, paths[0], tip.Transform);
        MoveTips(paths, effectData);
    }

    public void MoveTips(List<Vector3> paths, EffectData? data)
    {
        var delay = 0f;
        for (var i = 0; i < paths.Count - 1 && delay <= totalTime && tip.Alive(); i++)
        {
            tip.SetActive(true);
            var way = paths[i + 1] - paths[i];
            if (way == Vector3.Zero) continue;
            var seconds = way.Length() / GameConfig.GuideArrowSpeed;
            TimerMgr.Instance.Delay(delay, MoveTo, (paths[i], paths[i + 1], Vector3.Normalize(way), seconds));
            delay += seconds;
        }
        TimerMgr.Instance.Delay(totalTime, MoveEnd, data);
    }

    public void MoveTo(object? oj)
    {
        if (!tip.Alive() || oj is not (Vector3 from, Vector3 to, Vector3 direction, float seconds)) return;
        (tweenPosition.From, tweenPosition.To, tweenPosition.Duration, tip.Transform.Forward) = (from, to, seconds, direction);
        tweenPosition.PlayForward();
        tweenPosition.ResetToBeginning();
    }

    public void MoveEnd(object? oj)
    {
        if (!tip.Alive()) return;
        (oj as EffectData)?.DestroyNow = true;
        effectData = null;
        // If the arrow was stopped before the end of the path, it disappears without the closing effect.
        var end = destroyingEffect ? null : EffectMgr.Instance.PlayEffects(EffectConfig.fubenxunlu2, Vector3.Zero, tip.Transform);
        destroyingEffect = true;
        TimerMgr.Instance.Delay(end?.allTime ?? 0, ResetTips);
    }

    public void ResetTips(object? oj)
    {
        destroyingEffect = false;
        if (!tip.Alive()) return;
        tip.Transform.LocalPosition = Data.myPlayerUnit?.Position ?? default;
        tip.SetActive(false);
        tweenPosition.Enabled = false;
    }
}
