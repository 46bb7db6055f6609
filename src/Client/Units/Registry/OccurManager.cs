namespace Mox.Engine;

/// <summary>The units for which a staged appearance waits. Nothing stages one, so all load visible.</summary>
public class OccurManager
{
    readonly HashSet<ulong> occurParams = [];

    public bool HasOccur(ulong pid) => occurParams.Contains(pid);
    public void Clear() => occurParams.Clear();
}
