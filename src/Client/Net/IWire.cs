namespace Mox.Network;

/// <summary>
/// Delays the data of a connection, so that a scripted play can show how the game does with a poor connection. Without an object of this type, data
/// arrives at once.
/// </summary>
interface IWire
{
    /// <summary>Calls back when the bytes arrive, if they do, on any thread. Bytes that travel in the same direction keep their order.</summary>
    void Carry(LineEnd end, bool outwards, Action arrive);

    /// <summary>Delivers what this end has sent so far, since the connection is about to be closed.</summary>
    void Finish(LineEnd end);
}
