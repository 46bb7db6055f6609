/*
 * Plays the desktop's message bus on a Unix socket and checks what SessionBus sends and how it
 * takes the answer. An environment variable leads the caller to the socket, then Until waits for
 * the words that show how far the caller has got before the next answer goes out. The variable
 * belongs to the whole process, so it's put back even when the test fails.
 */
using System;
using System.IO;
using System.Linq;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class SessionBusTests
{
    const string Variable = "DBUS_SESSION_BUS_ADDRESS";

    /// <summary>An answer from the bus: no body, and one field that says which call it belongs to.</summary>
    static byte[] Answer(byte kind, byte call) => [(byte)'l', kind, 1, 1, 0, 0, 0, 0, 9, 0, 0, 0, 8, 0, 0, 0, 5, 1, (byte)'u', 0, call, 0, 0, 0];

    [Theory]
    [InlineData(2, true, "Notify")]
    [InlineData(3, false, "Notify")]
    [InlineData(2, true, "Inhibit")]
    public async Task A_text_reaches_the_desktop_unchanged(byte kind, bool isShown, string call)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such bus");
        const string Text = "$(rm -rf ~) '; \"Muertos\" – ¡ya vienen!";
        var (file, before) = (Path.Combine(Path.GetTempPath(), $"bus {Guid.NewGuid():N}"), Environment.GetEnvironmentVariable(Variable));
        using var bus = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        bus.Bind(new UnixDomainSocketEndPoint(file));
        bus.Listen();
        try
        {
            // The tcp address has to be passed over for the second one. The file name contains a
            // space, so the caller must also undo the escaping.
            Environment.SetEnvironmentVariable(Variable, $"tcp:host=nowhere;unix:path={Uri.EscapeDataString(file)},guid=1");
            var answer = call == "Notify" ? SessionBus.Notify("Nerrin", Text) : SessionBus.KeepScreenOn("Nerrin", Text, TimeSpan.FromSeconds(0.1));
            using var caller = await bus.AcceptAsync(TestContext.Current.CancellationToken);
            byte[] said = [];
            await Until("BEGIN\r\n");
            await caller.SendAsync("DATA\r\nOK 1\r\n"u8.ToArray());
            await Until(call);
            // Call 1 gets its reply, then comes a signal that answers nothing. The reply to call 2
            // decides the result: kind 2 is a success, 3 an error.
            await caller.SendAsync((byte[])[.. Answer(2, 1), .. Answer(4, 0), .. Answer(kind, 2)]);
            Assert.Equal(isShown, await answer);
            await Until(Text + "\0");

            async Task Until(string words)
            {
                // What was received piles up in said, so words split over two reads, or read along
                // with earlier ones, are still found.
                var part = new byte[4096];
                while (said.AsSpan().IndexOf(Encoding.UTF8.GetBytes(words)) < 0) said = [.. said, .. part.Take(await caller.ReceiveAsync(part))];
            }
        }
        finally
        {
            Environment.SetEnvironmentVariable(Variable, before);
            File.Delete(file);
        }
    }
}
