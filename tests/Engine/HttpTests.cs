/*
 * Tests Http against a small server on the local machine. The constructor finds a port and starts
 * Serve, which answers in the background until Dispose closes the listener. Finish runs game
 * frames until an answer is done and reduces it to status, text and whether it is free of errors.
 */
using System;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class HttpTests : IDisposable
{
    readonly HttpListener server = new();
    readonly string address;

    public HttpTests()
    {
        // HttpListener needs a definite port in its address. Port 0 lets the system pick a free
        // one, and the probe releases it before the server starts.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        server.Prefixes.Add(address);
        server.Start();
        _ = Serve();
    }

    public void Dispose()
    {
        // Closing makes the waiting GetContextAsync throw, and that ends the loop in Serve.
        server.Close();
        GameLoop.Reset();
    }

    /// <summary>Echoes what was sent. "/busy" fails, and "/mute" never answers.</summary>
    async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try { call = await server.GetContextAsync(); }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { return; }
            // The response is left open, so the caller's own time limit has to end the request.
            if (call.Request.Url!.AbsolutePath == "/mute") continue;
            if (call.Request.Url.AbsolutePath == "/busy") call.Response.StatusCode = 503;
            var sent = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
            await call.Response.OutputStream.WriteAsync(System.Text.Encoding.UTF8.GetBytes($"{call.Request.HttpMethod} {sent}"));
            call.Response.Close();
        }
    }

    static (int, string, bool) Finish(HttpAnswer answer)
    {
        SpinWait.SpinUntil(() => { GameLoop.RunFrame(0.01f); return answer.IsDone; }, TimeSpan.FromMinutes(1));
        Assert.True(answer.IsDone);
        return (answer.Status, answer.Text, answer.Error == null);
    }

    [Fact]
    public void Every_request_ends_with_an_answer_or_an_error()
    {
        var post = Http.Post(address, [new("t", "木头 & more"), new("a", "1")]);
        // Even a quick answer is not done straight after the call.
        Assert.False(post.IsDone);
        // The form is encoded as UTF-8: a space becomes +, and the & inside the value becomes %26,
        // so it can't be taken for a separator.
        Assert.Equal((200, "POST t=%E6%9C%A8%E5%A4%B4+%26+more&a=1", true), Finish(post));
        // A 503 counts as an error but keeps its status and text. Without any answer, as in the
        // next two cases, the status is 0 and the text empty; a malformed address is reported this
        // way too, not thrown.
        Assert.Equal((503, "GET ", false), Finish(Http.Get(address + "busy")));
        Assert.Equal((0, "", false), Finish(Http.Get(address + "mute", 0.2f)));
        Assert.Equal((0, "", false), Finish(Http.Get("no address")));
    }
}
