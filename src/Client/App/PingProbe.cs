namespace Mox;

/// <summary>Measures how long the server takes to answer, over the game's own connection, since the player's requests take the same way.</summary>
sealed class PingProbe
{
    public PingProbe()
    {
        var sent = Clock.RealNow;
        NetworkManager.Instance?.WhenAnswered(() =>
        {
            // The callback also comes when no answer is to be expected.
            if (!Data.tcpClient.Connected || NetworkManager.Instance is not { AnswersPings: true } line) return;
            // The time counts up to the answer's arrival, not to the frame in which it is handled.
            Milliseconds = (int)(Math.Max(0, line.ArrivedAt - sent) * 1000);
        });
    }

    /// <summary>The time that the answer took; null until it is there.</summary>
    public int? Milliseconds { get; private set; }
}
