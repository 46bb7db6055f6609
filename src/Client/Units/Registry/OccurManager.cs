namespace Mox.Engine;

/// <summary>Units that load hidden, because a scene is to bring them on later. No scene of this game does that, so all load visible.</summary>
public class OccurManager
{
    public bool HasOccur(ulong pid) => false;
    public void Clear() { }
}
