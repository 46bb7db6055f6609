namespace Mox.Network;

/// <summary>
/// What lies between this end of a connection and the other. Without one everything gets through at once;
/// a play puts a poor one in, to see how the game fares on it.
/// </summary>
interface IWire
{
    /// <summary>Calls back, on any thread, when it gets there, if it does. What goes the same way keeps its order.</summary>
    void Carry(LineEnd end, bool outwards, Action arrive);

    /// <summary>Whoever hangs up has said before all that he had to say.</summary>
    void Finish(LineEnd end);
}
