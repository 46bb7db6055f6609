namespace Mox.GUI;

/// <summary>Shows one notice for a while. However it ends, the queue of notices is told, and shows the next one.</summary>
sealed class Display(Component owner, SceneObject? root, NoticeUIMsgQueueType? notice = null)
{
    Routine? running;
    bool shown;

    /// <summary>Shows the object until the steps are done. If it is still showing from an earlier call, the steps start over.</summary>
    public void Play(IEnumerator steps)
    {
        running?.Stop();
        shown = true;
        root?.SetActive(true);
        running = owner.StartRoutine(Run(steps));
    }

    IEnumerator Run(IEnumerator steps)
    {
        yield return steps;
        End();
    }

    public void End()
    {
        if (!shown) return;
        shown = false;
        running?.Stop();
        root.OrNull()?.SetActive(false);
        Skip();
    }

    /// <summary>Call this when there is nothing to show, so that the queue continues.</summary>
    public void Skip()
    {
        if (notice is { } type) NoticeUIMsgQueue.Instance?.PanelClose(type);
    }
}
