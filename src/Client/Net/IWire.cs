namespace Mox.Network;

/// <summary>
/// Delays what goes over a connection. A scripted play can set one to see how the game does with a poor connection; without one, everything
/// arrives at once.
/// </summary>
interface IWire
{
    /// <summary>Calls back when the bytes arrive, if they do. That may be on any thread. What goes the same way keeps its order.</summary>
    void Carry(LineEnd end, bool outwards, Action arrive);

    /// <summary>Delivers what this end has sent so far, since the connection is about to be closed.</summary>
    void Finish(LineEnd end);
}
