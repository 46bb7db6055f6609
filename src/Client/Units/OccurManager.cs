namespace Mox.Engine;

/// <summary>Whether a staged appearance waits for a unit. Nothing stages one, so units load visible.</summary>
public class OccurManager
{
    public bool HasOccur(ulong pid) => false;
    public void Clear() { }
}
