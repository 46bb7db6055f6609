using System.Runtime.InteropServices;

namespace Nerrin.Engine;

// What ends the program without asking the game.
public static partial class Window
{
    static PosixSignalRegistration[] signals = [];

    /// <summary>
    /// Raised when a signal is about to end the program, or when the desktop that shows its window has ended. The program ends as soon as all
    /// listeners have returned and the settings are saved. Listeners may be called on any thread, and no further frame runs: the game may be hanging.
    /// </summary>
    public static event Action? Killed;

    internal static void TellKilled()
    {
        Killed?.Invoke();
        Storage.Finish();
    }

    static void HeedSignals() => signals = Array.ConvertAll(
        [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP, PosixSignal.SIGQUIT], signal => PosixSignalRegistration.Create(signal, _ => TellKilled()));
}
