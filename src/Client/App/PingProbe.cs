using System.Net.NetworkInformation;
using System.Threading.Tasks;

namespace Mox;

/// <summary>
/// Measures how long the server takes to answer, over the game's own connection, since the player's requests take the same way. If the server itself answers no
/// pings, its machine is asked.
/// </summary>
sealed class PingProbe
{
    const int LongestWait = 900;

    public PingProbe()
    {
        // Nothing waits for an answer that never comes: the next one, to a click, would be taken for it.
        if (!Data.ServerKnowsAdditions)
        {
            if (NetworkManager.Instance is { finishLogin: true } && Data.SendPongData("ping", ClientRequestId.CMD_PONG)) _ = AskMachine(MoxMain.Instance.accountIP);
            return;
        }
        var sent = Clock.RealNow;
        NetworkManager.Instance?.WhenAnswered(() =>
        {
            // The callback also comes when no answer is to be expected. The time counts up to the answer's arrival, not to the frame in which it is handled.
            if (Data is { tcpClient.Connected: true, ServerKnowsAdditions: true } && NetworkManager.Instance is { } line)
                Milliseconds = (int)(Math.Max(0, line.ArrivedAt - sent) * 1000);
        });
    }

    /// <summary>The time that the answer took; null until it is there.</summary>
    public int? Milliseconds { get; private set; }

    /// <summary>Whether the answer is there, or none will come.</summary>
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
