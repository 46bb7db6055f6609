namespace Mox.Engine;

/// <summary>The units whose appearance is to be staged, and that load hidden. Nothing in this game stages one, so all load visible.</summary>
public class OccurManager
{
    readonly HashSet<ulong> occurParams = [];

    public bool HasOccur(ulong pid) => occurParams.Contains(pid);
    public void Clear() => occurParams.Clear();
}
