using System.Net;

namespace Mox.Pay;

/// <summary>What the pretend store and the pretend adverts have in common.</summary>
static class Pretence
{
    /// <summary>Whether pretend purchases are possible: only the server on this machine accepts them.</summary>
    public static bool IsAllowed => Data.loginIP is var host
        && (host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    public static void Ask(OutsideScreen screen, Action<int> answered) => screen.Ask(choice => MainThread.Post(() => ComeBack(() => answered(choice))));

    /// <summary>Resumes the game after a pretend outside screen. A real service's screen would have paused the game.</summary>
    public static void ComeBack(Action then)
    {
        GameLoop.TellPause(false);
        then();
    }
}
