namespace Mox.Engine;

/// <summary>Units that load hidden, because a scene is to bring them on later. No scene of this game does that, so all load visible.</summary>
public class OccurManager
{
    readonly HashSet<ulong> occurParams = [];

    public bool HasOccur(ulong pid) => occurParams.Contains(pid);
    public void Clear() => occurParams.Clear();
}
