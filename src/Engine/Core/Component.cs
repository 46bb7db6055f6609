using System.Collections;

namespace Nerrin.Engine;

/// <summary>
/// Behaviour or data on a scene object. Public fields and settable properties come from scene files and are copied with a template.
/// The engine calls the steps below on the main thread; only overridden ones cost anything.
/// </summary>
public abstract class Component : EngineObject
{
    bool enabled = true;
    internal bool Awoken, Started, WasEnabled, Ending;
    internal List<Routine>? Routines;

    /// <summary>The object that carries this component; set before <see cref="Awake"/>.</summary>
    [NotData] public SceneObject Object { get; internal set; } = null!;
    public Transform Transform => Object.Transform;
    [NotData] public override string Name { get => Object.Name; set => Object.Name = value; }

    public bool Enabled
    {
        get => enabled;
        set { enabled = value; if (Object != null) Lifecycle.Refresh(this); }
    }

    public bool ActiveAndEnabled => enabled && !IsDestroyed && Object.ActiveInHierarchy;

    /// <summary>
    /// Components with a lower number are stepped earlier within a frame. The game's root component is the first, the camera the last.
    /// </summary>
    [NotData] public virtual int StepOrder => 0;

    /// <summary>Called once, when the object first becomes active. If it is already active, that is within AddComponent.</summary>
    public virtual void Awake() { }
    /// <summary>Called once, before the first step of an active and enabled component.</summary>
    public virtual void Start() { }
    public virtual void OnEnable() { }
    public virtual void OnDisable() { }
    public virtual void FixedStep() { }
    public virtual void FrameStep() { }
    /// <summary>Called in every frame after the animations have posed the bones, and before drawing.</summary>
    public virtual void LateStep() { }
    /// <summary>Called with true when the window goes to the background, and with false when it comes back.</summary>
    public virtual void OnPause(bool paused) { }
    public virtual void OnFocus(bool focused) { }
    public virtual void OnQuit() { }
    public virtual void OnDestroy() { }

    /// <summary>Raised once, after <see cref="OnDestroy"/>, so that others who know this component can forget it.</summary>
    public event Action? Destroyed;
    internal void TellEnd() => Destroyed?.Invoke();

    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();

    /// <summary>
    /// Runs a task in steps. It ends with this component, or when the component's object is switched off. The first step runs within this call. The
    /// task may yield null (to wait for the next frame), a wait, a load handle or another task.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    public void StopRoutines() { if (Routines != null) foreach (var r in Routines.ToArray()) r.Stop(); }

    public void Destroy() => Scenes.DestroyLater(this);
    public void DestroyNow() => Lifecycle.Destroy(this);

    public override string ToString() => Object == null ? GetType().Name : $"{GetType().Name} on '{Object.Path}'";
}
