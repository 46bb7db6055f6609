namespace JqClient.Engine;

/// <summary>A task that has been started. Another task can wait for its end.</summary>
public abstract class Coroutine : IWaitable
{
    /// <summary>
    /// Drops the task when set to true. Other tasks that wait for its end then wait for ever, unlike after <see
    /// cref="CoroutineMgr.CancelCoroutine"/>.
    /// </summary>
    public bool Cancelled { get; set; }
}

/// <summary>
/// Runs tasks step by step, once per frame. A task yields a condition to wait for, or null to wait for the next frame. Its first step runs when it is
/// started. Tasks survive a change of scene.
/// </summary>
public sealed class CoroutineMgr : Singleton<CoroutineMgr>
{
    public sealed class CoroutineInternal(IEnumerator routine, Action<object?>? onReady, object? data) : Coroutine
    {
        IWait? current;

        public IEnumerator Enumerator => routine;
        public bool Ready { get; internal set; }
        public override bool isDone => Ready;

        /// <summary>Runs the task until it has to wait, or until this frame's work limit is reached. True once the task has ended.</summary>
        internal bool Step()
        {
            while (!PerformanceMgr.Instance.IsBusy && current is not { IsDone: false })
            {
                if (!routine.MoveNext()) return true;
                current = (IWait?)routine.Current;
                if (current == null) break;
            }
            return false;
        }

        internal void Report(Exception e) =>
            Log.Error($"the task {routine.GetType().DeclaringType?.Name}.{routine.GetType().Name} failed", e);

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
        var ended = true;
        try { ended = task.Step(); }
        catch (Exception e) { task.Report(e); }
        if (ended) task.Finish();
        else coroutineList.Add(task);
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
            // If the task's own code throws, the task is over, which the next frame notices. If its condition throws, the next frame checks the
            // condition again.
            var ended = false;
            try
            {
                ended = task.Step();
                if (ended) task.Finish();
            }
            catch (Exception e) { task.Report(e); }
            if (!ended) coroutineList.Add(task);
        }
        pass.Clear();
    }

    /// <summary>Drops all tasks. Anything that is waiting for one of them isn't told.</summary>
    public void Clear()
    {
        coroutineList.Clear();
        coroutineListBack.Clear();
    }
}

/// <summary>
/// Limits the work that the tasks do in one frame. Heavy steps count towards the limit; once it is reached, all tasks wait for the next frame.
/// </summary>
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
