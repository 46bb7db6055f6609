namespace Mox.Engine;

/// <summary>Runs loading tasks, which continue through a change of scene. A task's first step runs at once, inside the call that starts it.</summary>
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
