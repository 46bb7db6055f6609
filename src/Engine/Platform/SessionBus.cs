using System.IO;
using System.Linq;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Engine;

/// <summary>
/// Asks the desktop of a Linux system to show a message, or to leave the screen on. Its programs communicate over a socket, the session bus, in a
/// binary protocol ("D-Bus"). This implements just enough of it for one call at a time.
/// </summary>
static class SessionBus
{
    const byte Call = 1, Failure = 3;
    const int Seconds = 10, HeadBytes = 16;
    const string Bus = "org.freedesktop.DBus", Notifications = "org.freedesktop.Notifications", ScreenSaver = "org.freedesktop.ScreenSaver";

    /// <summary>Returns false if there is no bus, or nothing on it that shows messages.</summary>
    public static Task<bool> Notify(string from, string text)
    {
        var said = new Words().Text(from).Number(0).Text("").Text(text).Text("").Number(0).Number(0).Align(8).Number(uint.MaxValue);
        return Ask(Message(2, "/org/freedesktop/Notifications", Notifications, "Notify", "susssasa{sv}i", said), TimeSpan.Zero);
    }

    /// <summary>Keeps the screen from going dark for a while. Returns false if there is no bus, or nothing on it that can do that.</summary>
    public static Task<bool> KeepScreenOn(string from, string why, TimeSpan time) =>
        Ask(Message(2, "/org/freedesktop/ScreenSaver", ScreenSaver, "Inhibit", "ss", new Words().Text(from).Text(why)), time);

    /// <param name="stay">How long the connection stays open afterwards, since the request ends with it.</param>
    static async Task<bool> Ask(byte[] call, TimeSpan stay)
    {
        if (Address is not { } address) return false;
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(Seconds));
        using var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        await socket.ConnectAsync(new UnixDomainSocketEndPoint(address), limit.Token);
        await using var stream = new NetworkStream(socket);
        // The bus recognises the user by the socket, so no name is sent.
        await stream.WriteAsync("\0AUTH EXTERNAL\r\nDATA\r\nBEGIN\r\n"u8.ToArray(), limit.Token);
        foreach (var expected in (string[])["DATA", "OK"])
            if (!(await ReadLine(stream, limit.Token)).StartsWith(expected, StringComparison.Ordinal)) return false;

        await stream.WriteAsync(Message(1, "/org/freedesktop/DBus", Bus, "Hello", "", new Words()), limit.Token);
        await stream.WriteAsync(call, limit.Token);
        if (!await Answer(stream, limit.Token) || !await Answer(stream, limit.Token)) return false;
        await Task.Delay(stay, CancellationToken.None);
        return true;
    }

    /// <summary>The path of the bus's socket. It begins with a zero byte if the socket isn't a file.</summary>
    static string? Address
    {
        get
        {
            var options = (Environment.GetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS") ?? "").Split(';')
                .Where(static way => way.StartsWith("unix:", StringComparison.Ordinal)).SelectMany(static way => way[5..].Split(','));
            foreach (var option in options)
                if (option.Split('=', 2) is ["path" or "abstract", var path]) return (option[0] == 'a' ? "\0" : "") + Uri.UnescapeDataString(path);
            var usual = Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "", "bus");
            return Path.IsPathRooted(usual) && File.Exists(usual) ? usual : null;
        }
    }

    static async Task<string> ReadLine(Stream stream, CancellationToken limit)
    {
        var line = new StringBuilder();
        for (var letter = new byte[1]; letter[0] != '\n'; line.Append((char)letter[0])) await stream.ReadExactlyAsync(letter, limit);
        return line.ToString();
    }

    static byte[] Message(uint number, string path, string receiver, string method, string types, Words said)
    {
        var fields = new Words().Field(1, "o", path).Field(2, "s", receiver).Field(3, "s", method).Field(6, "s", receiver);
        if (types != "") fields.Field(8, "g", types);
        var head = new Words().Bytes((byte)'l', Call, 0, 1).Number((uint)said.Count).Number(number).Number((uint)fields.Count);
        return [.. head, .. fields.Align(8), .. said];
    }

    /// <summary>Waits for the answer to the oldest unanswered call, and skips everything else that the bus sends.</summary>
    static async Task<bool> Answer(Stream stream, CancellationToken limit)
    {
        while (true)
        {
            var head = new byte[HeadBytes];
            await stream.ReadExactlyAsync(head, limit);
            var (body, fields) = (BitConverter.ToInt32(head, 4), BitConverter.ToInt32(head, 12));
            await stream.ReadExactlyAsync(new byte[(fields + 7 & ~7) + body], limit);
            if (head[1] is > Call and <= Failure) return head[1] != Failure;
        }
    }

    /// <summary>Values in the bus's own format: numbers start at a multiple of four bytes, and texts end with a zero.</summary>
    sealed class Words : List<byte>
    {
        public Words Bytes(params ReadOnlySpan<byte> bytes)
        {
            this.AddRange(bytes);
            return this;
        }

        public Words Align(int size)
        {
            while (Count % size != 0) Add(0);
            return this;
        }

        public Words Number(uint value) => Align(4).Bytes(BitConverter.GetBytes(value));

        public Words Text(string text)
        {
            var letters = Encoding.UTF8.GetBytes(text);
            return Number((uint)letters.Length).Bytes(letters).Bytes(0);
        }

        /// <summary>A field of a message's head: its number, the type of its value, and the value, which is a text or names types.</summary>
        public Words Field(byte number, string type, string value)
        {
            Align(8).Bytes(number, 1, (byte)type[0], 0);
            return type == "g" ? Bytes((byte)value.Length).Bytes(Encoding.ASCII.GetBytes(value)).Bytes(0) : Text(value);
        }
    }
}
