using System.Net;
using Mox.GUI;

namespace Mox.Pay;

/// <summary>What the stand-ins for store and adverts have in common.</summary>
static class Pretence
{
    /// <summary>Only the server on this machine plays along.</summary>
    public static bool IsAllowed => GameDataMgr.Instance.loginIP is var host
        && (host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    public static void Ask(OutsideScreen screen, Action<int> answered) => screen.Ask(choice => MainThread.Post(() => ComeBack(() => answered(choice))));

    /// <summary>A real service's screen lies over the game, which hears when it is in front again.</summary>
    public static void ComeBack(Action then)
    {
        GameLoop.TellPause(false);
        then();
    }
}
