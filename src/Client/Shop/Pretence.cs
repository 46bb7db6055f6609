using System.Net;
using Mox.GUI;

namespace Mox.Pay;

/// <summary>What the stand-ins for store and adverts have in common.</summary>
static class Pretence
{
    public const PanelId Store = (PanelId)1620, Advert = (PanelId)1621;

    /// <summary>Only the server on this machine plays along.</summary>
    public static bool IsAllowed => GameDataMgr.Instance.loginIP is var host
        && (host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    /// <summary>The panel's script reads a list: the text, and the function that hears how it ended.</summary>
    public static void Ask(PanelId panel, string text, Action<string> answered) => PanelManager.CheckShow(panel, new object[]
    {
        text, (string answer) => MainThread.Post(() => ComeBack(() => answered(answer))),
    });

    /// <summary>A real service's screen lies over the game, which hears when it is in front again.</summary>
    public static void ComeBack(Action then)
    {
        GameLoop.TellPause(false);
        then();
    }
}
