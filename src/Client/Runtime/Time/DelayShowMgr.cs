namespace JqClient.Engine;

/// <summary>Runs queued callbacks one at a time, so that a crowd of units doesn't appear in a single frame.</summary>
public sealed class DelayShowMgr : Component
{
    public float DelayTime = 0.2f;
    readonly List<(Action<object?> Call, object? Parameter)> funcs = [];

    public void Show(object? parm, Action<object?> callBack)
    {
        funcs.Add((callBack, parm));
        if (funcs.Count == 1) StartRoutine(WaitAndAction());
    }

    public void ClearList() => funcs.Clear();

    IEnumerator WaitAndAction()
    {
        yield return new WaitSeconds(DelayTime);
        if (funcs.Count > 0)
        {
            var (call, parameter) = funcs[0];
            funcs.RemoveAt(0);
            // An error in one callback must not keep the others from running.
            try { call(parameter); }
            catch (Exception e) { Log.Error("a delayed show failed", e); }
        }
        if (funcs.Count > 0) StartRoutine(WaitAndAction());
    }
}
