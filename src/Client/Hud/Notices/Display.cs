using System.Collections;

namespace Mox.GUI;

/// <summary>Something that shows for a while. However it ends, the notice queue hears of it and goes on.</summary>
sealed class Display(Component owner, SceneObject? root, NoticeUIMsgQueueType? notice = null)
{
    Routine? running;
    bool shown;

    /// <summary>Shows it until the steps are through. A display that still runs begins anew.</summary>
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

    /// <summary>There was nothing to show.</summary>
    public void Skip()
    {
        if (notice is { } type) NoticeUIMsgQueue.Instance?.PanelClose(type);
    }
}
