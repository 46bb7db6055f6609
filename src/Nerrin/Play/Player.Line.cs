using Nerrin.Driving;

namespace Nerrin.Play;

// Steps that disturb the connection to the server.
partial class Player
{
    [Step("line")]
    void DelayLine(double milliseconds) => Line.Delay(milliseconds);

    [Step("line stall")]
    void StallLine(double seconds) => Line.Stall(seconds);

    [Step("line dead")]
    void KillLine() => Line.Kill(Data.tcpClient.End);

    [Step("line good")]
    void MendLine() => Line.Delay(0);
}
