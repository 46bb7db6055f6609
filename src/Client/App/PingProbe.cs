using System.Net.NetworkInformation;
using System.Threading.Tasks;

namespace Mox;

/// <summary>
/// Measures how long the server takes to answer, over the game's own connection, as the player's requests use it too. If the server doesn't answer
/// the game's pings, its machine is pinged instead.
/// </summary>
sealed class PingProbe
{
    const int LongestWait = 900;

    public PingProbe()
    {
        // "WhenAnswered" can't be used here: without an answer to the ping, the reply to the player's next click would count as one.
        if (!Data.ServerKnowsAdditions)
        {
            if (NetworkManager.Instance is { finishLogin: true } && Data.SendPongData("ping", ClientRequestId.CMD_PONG)) _ = AskMachine(MoxMain.Instance.accountIP);
            return;
        }
        var sent = Clock.RealNow;
        NetworkManager.Instance?.WhenAnswered(() =>
        {
            // This is also called when no answer can come any more. The time ends when the answer arrived, not in the frame that handles it.
            if (Data is { tcpClient.Connected: true, ServerKnowsAdditions: true } && NetworkManager.Instance is { } line)
                Milliseconds = (int)(Math.Max(0, line.ArrivedAt - sent) * 1000);
        });
    }

    /// <summary>How long the answer took; null until it arrives.</summary>
    public int? Milliseconds { get; private set; }

    /// <summary>Whether the answer has arrived, or none will come.</summary>
    public bool IsOver => Milliseconds != null || isInVain;
    volatile bool isInVain;

    async Task AskMachine(string address)
    {
        try
        {
            using var ping = new Ping();
            var answer = await ping.SendPingAsync(address, LongestWait);
            if (answer.Status == IPStatus.Success) Milliseconds = (int)answer.RoundtripTime;
        }
        // Many machines answer no pings, and not every system lets a program send them.
        catch (Exception e) when (e is PingException or PlatformNotSupportedException or ArgumentException) { }
        isInVain = Milliseconds == null;
    }
}
