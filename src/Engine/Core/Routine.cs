/*
 * Runs iterators piece by piece over many frames. Start enters a routine in its owner's list and
 * the shared one, then takes its first step at once. StepAll later advances those whose wait is
 * over, and Advance runs until the next wait. Stop takes a routine off its owner, but the shared
 * list drops it only after a pass, so indices hold.
 */
using System.Collections;

namespace Nerrin.Engine;

/// <summary>
/// A task that belongs to a component and runs in steps. It ends with the component, or when the component's object is switched off.
/// </summary>
public sealed class Routine : IWait
{
    static readonly List<Routine> running = [];
    readonly Stack<IEnumerator> stack = new();
    readonly Component owner;
    IWait? wait;
    long resumeAfter;

    Routine(Component owner, IEnumerator steps)
    {
        this.owner = owner;
        stack.Push(steps);
    }

    public bool IsDone { get; private set; }
    internal static bool AtFrameEnd { get; private set; }

    internal static Routine Start(Component owner, IEnumerator steps)
    {
        var r = new Routine(owner, steps);
        (owner.Routines ??= []).Add(r);
        running.Add(r);
        r.Advance();
        // The owner is already gone, so nothing would ever end the routine.
        if (owner.IsDestroyed || owner.Ending) r.Stop();
        return r;
    }

    public void Stop()
    {
        IsDone = true;
        owner.Routines?.Remove(this);
    }

    internal static void StepAll(bool frameEnd = false)
    {
        AtFrameEnd = frameEnd;
        // Routines started during this pass have already taken their first step in Start, so they
        // are left for a later pass.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var r = running[i];
            if (r.IsDone || !r.owner.Object.ActiveInHierarchy) continue;
            // Without a wait object the frame decides: after a null in frame 10, the routine
            // resumes from frame 11 on.
            if (frameEnd ? r.wait is WaitEndOfFrame : r.wait?.IsDone ?? Clock.Frame > r.resumeAfter) r.Advance();
        }
        AtFrameEnd = false;
        running.RemoveAll(static r => r.IsDone);
    }

    void Advance()
    {
        wait = null;
        resumeAfter = Clock.Frame;
        try
        {
            while (!IsDone && stack.TryPeek(out var steps))
            {
                // A finished inner iterator hands back to the one that yielded it within the same
                // step.
                if (!steps.MoveNext()) { stack.Pop(); continue; }
                switch (steps.Current)
                {
                    case null: return;
                    case IEnumerator inner: stack.Push(inner); continue;
                    case IWait w when w.IsDone && w is not WaitEndOfFrame: continue;
                    case IWait w: wait = w; return;
                    default: throw new InvalidOperationException($"a routine can't wait for a {steps.Current.GetType().Name}");
                }
            }
        }
        catch (Exception e) { Log.Error($"{owner}: a routine failed", e); }
        // The steps have run out or one threw; either way, a routine waiting for this one can go
        // on.
        if (!IsDone) Stop();
    }

    internal static void Reset() => running.Clear();
}
