namespace JqClient.Engine;

/// <summary>A started task; waiting for it is waiting for its end.</summary>
public abstract class Coroutine : IWaitable
{
    /// <summary>Setting this drops the task, but whoever waits for its end waits for ever, unlike after <see cref="CoroutineMgr.CancelCoroutine"/>.</summary>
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

        public IEnumerator Enumerator => routine;
        public bool Ready { get; internal set; }
        public override bool isDone => Ready;

        /// <summary>Runs on until a wait is not met or the frame's budget is spent. True once the routine has ended.</summary>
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
            // A step that throws ends the task, as the next pass finds out. A condition that throws is asked again in the next frame.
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
