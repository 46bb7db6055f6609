namespace Mox.Engine;

/// <summary>Units that stay hidden after loading until the scene brings them on. No scene of this game does that, so all units load visible.</summary>
public class OccurManager
{
    public bool HasOccur(ulong pid) => false;
    public void Clear() { }
}
