namespace Mox.Network;

/// <summary>
/// Delays the connection's data, so that a scripted play can show how the game copes with a poor connection. Without one, data arrives at once.
/// </summary>
interface IWire
{
    /// <summary>
    /// Calls <c>arrive</c>, on any thread, once the bytes have arrived; lost bytes never do. Bytes that travel in the same direction keep their
    /// order.
    /// </summary>
    void Carry(LineEnd end, bool outwards, Action arrive);

    /// <summary>Delivers what this end has sent so far, since the connection is about to be closed.</summary>
    void Finish(LineEnd end);
}
