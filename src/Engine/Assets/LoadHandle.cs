namespace Nerrin.Engine;

/// <summary>A load in progress. It finishes on the main thread. A load that has failed is done as well, but has an error instead of a resource.</summary>
public class LoadHandle(string path) : IWait
{
    List<Action<LoadHandle>>? callbacks;

    public string Path => path;
    public bool IsDone { get; private set; }
    public object? Resource { get; private set; }
    public string? Error { get; private set; }

    /// <summary>Runs the callback on the main thread when the load has ended, at once if it has.</summary>
    public void Then(Action<LoadHandle> callback)
    {
        if (IsDone) callback(this);
        else (callbacks ??= []).Add(callback);
    }

    internal void Finish(object? resource, string? error = null)
    {
        if (IsDone) return;
        (IsDone, Resource, Error) = (true, resource, error);
        var waiting = callbacks;
        callbacks = null;
        if (waiting == null) return;
        foreach (var callback in waiting)
            try { callback(this); }
            catch (Exception e) { Log.Error($"a callback waiting for '{path}' failed", e); }
    }
}
