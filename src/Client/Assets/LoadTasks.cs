namespace Mox.Engine;

/// <summary>Runs the loaders' step-wise tasks, across scene changes. The first step runs inside the start call.</summary>
static class LoadTasks
{
    sealed class Host : Component;

    static Host? host;

    public static Routine Start(IEnumerator steps)
    {
        if (!host.Alive())
        {
            var o = new SceneObject("LoadTasks");
            o.KeepAcrossScenes();
            host = o.AddComponent<Host>();
        }
        return host.StartRoutine(steps);
    }
}
