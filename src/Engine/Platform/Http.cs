using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Engine;

/// <summary>A request to a web service. It completes at the start of a frame, on the main thread, with an answer or an error.</summary>
public sealed class HttpAnswer : IWait
{
    public bool IsDone { get; private set; }
    /// <summary>The status of the server's answer, such as 200; 0 if it didn't answer.</summary>
    public int Status { get; private set; }
    /// <summary>The text of the server's answer, even if there is an error.</summary>
    public string Text { get; private set; } = "";
    /// <summary>What went wrong; null if nothing did.</summary>
    public string? Error { get; private set; }

    internal void Finish(int status, string text, string? error) => (IsDone, Status, Text, Error) = (true, status, text, error);
}

/// <summary>Sends requests to web services while frames keep running. A request that isn't answered in time has failed.</summary>
public static class Http
{
    static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = 1 << 22 };

    public static HttpAnswer Get(string url, float seconds = 10) => Start(HttpMethod.Get, url, null, seconds);

    /// <summary>Sends the fields as a form, in their order.</summary>
    public static HttpAnswer Post(string url, IEnumerable<KeyValuePair<string, string>> fields, float seconds = 10) =>
        Start(HttpMethod.Post, url, new FormUrlEncodedContent(fields), seconds);

    static HttpAnswer Start(HttpMethod method, string url, HttpContent? content, float seconds)
    {
        var answer = new HttpAnswer();
        Task.Run(async () =>
        {
            var (status, text, error) = (0, "", (string?)null);
            try
            {
                using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(seconds));
                using var request = new HttpRequestMessage(method, url) { Content = content };
                using var reply = await client.SendAsync(request, limit.Token);
                status = (int)reply.StatusCode;
                text = await reply.Content.ReadAsStringAsync(limit.Token);
                if (!reply.IsSuccessStatusCode) error = $"the server answered {status}";
            }
            catch (OperationCanceledException) { error = $"no answer within {seconds:0.#} s"; }
            catch (Exception e) { error = e.Message; }
            MainThread.Post(() => answer.Finish(status, text, error));
        });
        return answer;
    }
}
