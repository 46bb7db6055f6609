using System.Net.NetworkInformation;
using System.Threading.Tasks;

namespace Mox;

/// <summary>One echo request. It never ends when nobody answers.</summary>
sealed class PingProbe
{
    volatile int time = -1;

    public PingProbe(string host) => _ = Measure(host);

    public int? Milliseconds => time < 0 ? null : time;

    async Task Measure(string host)
    {
        try
        {
            using var ping = new Ping();
            var reply = await ping.SendPingAsync(host, 5000).ConfigureAwait(false);
            if (reply.Status == IPStatus.Success) time = (int)reply.RoundtripTime;
        }
        catch (Exception e) when (e is PingException or PlatformNotSupportedException) { Log.Debug($"no echo from {host}: {e.Message}"); }
    }
}
