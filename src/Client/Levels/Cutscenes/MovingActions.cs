namespace Mox.Cutscenes;

/// <summary>A component that is controlled by the clips of a cutscene.</summary>
public abstract class CutsceneAction : Component
{
    /// <summary>Called in every frame while a clip that targets this action is playing.</summary>
    public virtual void OnTimeOverCurveClip(CurveClip curveClip) { }
}

/// <summary>Moves its object along a path.</summary>
public abstract class CurveAction : CutsceneAction
{
    public Curve? curve;
    /// <summary>Whether the object turns gradually to face where it should look, rather than instantly.</summary>
    public bool softFocus;
    public float targetFocusStrength = 2;
    /// <summary>How far along the path the object is, from 0 to 1.</summary>
    public float position;

    protected float TurnShare => softFocus ? Math.Min(1, targetFocusStrength * Clock.Delta) : 1;

    public virtual void SetPositionOnCurve(float value)
    {
        position = value;
        FrameStep();
    }

    public override void FrameStep()
    {
        if (curve.Alive()) Transform.Position = curve.GetPosition(position = Math.Clamp(position, 0, 1));
        Look();
    }

    protected abstract void Look();
}

/// <summary>A camera that flies along a path and looks in one direction.</summary>
public sealed class Action_CameraCurveAnimation : CurveAction
{
    public Vector3 TargetRotation;
    /// <summary>Whether the flight begins at the game's main camera, with the same field of view.</summary>
    public bool UseMainCamreaPosition;
    public float currentFocus;
    public bool started;

    public override void SetPositionOnCurve(float value)
    {
        if (value > 0 && position == 0) Init();
        base.SetPositionOnCurve(value);
    }

    public void Init()
    {
        started = true;
        if (!UseMainCamreaPosition || Camera.Main is not { } main) return;
        curve.OrNull()?.points[0].Position = main.Transform.Position;
        if (GetComponent<Camera>() is not { } own) return;
        // The camera's depth isn't copied, since the clip sets it.
        (own.FieldOfView, own.Near, own.Far, own.Orthographic, own.OrthographicSize) = (main.FieldOfView, main.Near, main.Far, main.Orthographic, main.OrthographicSize);
        (own.CullingMask, own.Clear, own.Background, Transform.Rotation) = (main.CullingMask, main.Clear, main.Background, main.Transform.Rotation);
    }

    protected override void Look()
    {
        if (started && curve.Alive()) Transform.LocalRotation = Quaternion.Slerp(Transform.LocalRotation, Angles.FromEuler(TargetRotation), TurnShare);
    }
}

/// <summary>Moves its object along a path. The object looks at a target, or ahead.</summary>
public sealed class Action_FollowCurve : CurveAction
{
    const float Ahead = 0.01f;

    public bool autoLookCurveDirection;
    public Transform? target;
    public Vector3 debugLookPos;

    public void SetCurve(Curve? curve)
    {
        this.curve = curve;
        FrameStep();
    }

    public void SetTarget(Transform? target)
    {
        this.target = target;
        FrameStep();
    }

    protected override void Look()
    {
        var wanted = Vector3.Zero;
        if (target.Alive()) wanted = Curve.Unit((debugLookPos = target.Position) - Transform.Position);
        else if (autoLookCurveDirection && curve.Alive()) wanted = curve.GetForwardNormal(position, Ahead);
        if (wanted != Vector3.Zero) Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Angles.Look(wanted, Vector3.UnitY), TurnShare);
    }
}

/// <summary>Poses its object with an animation. The clip's value sets the moment of the animation; 1 stands for the length of the clip.</summary>
public sealed class Action_PlayAnimation : CutsceneAction
{
    public string animClipName = "", animtionWrapMode = "once";
    public float totalTime;

    AnimationPlayer? ani;

    public AnimationPlayer? GetAnimation() => ani ??= GetComponent<AnimationPlayer>();

    public override void OnTimeOverCurveClip(CurveClip curveClip)
    {
        if (curveClip.GetCustomProperty("overrideAnimClipName") is { Length: > 0 } name) animClipName = name;
        if (curveClip.GetCustomProperty("overrideWrapMode") is { Length: > 0 } wrap) animtionWrapMode = wrap;
        totalTime = curveClip.length;
    }

    public void SetAnimationTime(float value)
    {
        if (!Cutscene.timeIsOverCurrentClip || GetAnimation() is not { } player) return;
        if (animClipName == "") LogUtils.Error($"{this} needs an 'animClipName', or an 'overrideAnimClipName' in its clip of the cutscene");
        else if (player[animClipName] is not { } state) LogUtils.Error($"{this}: there is no animation '{animClipName}'");
        else
        {
            player.Play(animClipName);
            (state.Wrap, state.Time) = (animtionWrapMode == "loop" ? WrapMode.Loop : WrapMode.Default, totalTime * value);
            player.Sample();
            // The cutscene sets each pose, so the animation mustn't advance by itself.
            state.Enabled = false;
        }
    }
}
