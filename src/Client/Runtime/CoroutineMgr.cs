using System.Collections;

namespace JqClient.Engine;

/// <summary>A started task; waiting for it is waiting for its end.</summary>
public abstract class Coroutine : IWaitable
{
    /// <summary>Set by hand, it drops the task at its next step and leaves its waiters waiting; see <see cref="CoroutineMgr.CancelCoroutine"/>.</summary>
    public bool Cancelled { get; set; }
}

/// <summary>
/// Runs step-wise tasks, stepped once per frame by the root component. A task yields a condition, or null for the next frame.
/// Its first part runs inside the start call. Tasks survive scene loads.
/// </summary>
public sealed class CoroutineMgr : Singleton<CoroutineMgr>
{
    public sealed class CoroutineInternal(IEnumerator routine, Action<object?>? onReady, object? data) : Coroutine
    {
        IWait? current;

        /// <summary>Says where it was written, for the log.</summary>
        internal string Name => $"{routine.GetType().DeclaringType?.Name}.{routine.GetType().Name}";

        public bool Ready { get; internal set; }
        public override bool isDone => Ready;

        /// <summary>Is it to be stepped again later?</summary>
        internal bool Step(bool pollFirst)
        {
            if (pollFirst && !PerformanceMgr.Instance.IsBusy && current is { IsDone: false }) return true;
            while (!PerformanceMgr.Instance.IsBusy)
            {
                if (!routine.MoveNext()) return false;
                current = (IWait?)routine.Current;
                if (PerformanceMgr.Instance.IsBusy || current is not { IsDone: true }) return true;
            }
            return true;
        }

        internal void Finish()
        {
            Ready = true;
            onReady?.Invoke(data);
        }
    }

    List<CoroutineInternal> coroutineList = [], coroutineListBack = [];

    public Coroutine StartCoroutine(IEnumerator routine) => StartCoroutine(routine, null, null);

    public Coroutine StartCoroutine(IEnumerator routine, Action<object?>? onReadyCallBack, object? data)
    {
        var task = new CoroutineInternal(routine, onReadyCallBack, data);
        var again = false;
        try { again = task.Step(pollFirst: false); }
        catch (Exception e) { Log.Error($"the task {task.Name} failed", e); }
        if (again) coroutineList.Add(task);
        else task.Finish();
        return task;
    }

    public void CancelCoroutine(Coroutine? c)
    {
        if (c is CoroutineInternal { Ready: false } task) task.Cancelled = task.Ready = true;
    }

    public void Update()
    {
        (coroutineList, coroutineListBack) = (coroutineListBack, coroutineList);
        var pass = coroutineListBack;
        for (var i = 0; i < pass.Count; i++)
        {
            var task = pass[i];
            if (task.Cancelled) continue;
            // A failed step ends the routine, which the next pass finds out; a failed poll is tried again.
            var again = true;
            try
            {
                again = task.Step(pollFirst: true);
                if (!again) task.Finish();
            }
            catch (Exception e) { Log.Error($"the task {task.Name} failed", e); }
            if (again) coroutineList.Add(task);
        }
        pass.Clear();
    }

    /// <summary>Drops all tasks without any call.</summary>
    public void Clear()
    {
        coroutineList.Clear();
        coroutineListBack.Clear();
    }
}

/// <summary>The work that one frame may do: heavy steps consume it, and tasks rest until the next frame once it is spent.</summary>
public sealed class PerformanceMgr : Singleton<PerformanceMgr>
{
    int total;

    public bool IsBusy { get; set; }

    public void Reset(int total)
    {
        IsBusy = false;
        this.total = total;
    }

    public void Consume(int tick)
    {
        total -= tick;
        IsBusy = total < 1;
    }
}
