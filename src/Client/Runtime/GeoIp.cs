using System.Net.Http;
using System.Text.Json;

namespace JqClient.Utils;

/// <summary>Asks a web service in which country this machine is. Without an address there is none to ask.</summary>
public static class GeoIp
{
    public static string Endpoint { get; set; } = "";

    /// <summary>A two-letter code, or null when the service doesn't answer well within three seconds. The caller waits.</summary>
    public static string? CountryCode()
    {
        if (Endpoint == "") return null;
        try
        {
            using var http = new HttpClient { Timeout = TimeSpan.FromSeconds(3) };
            using var answer = http.Send(new HttpRequestMessage(HttpMethod.Get, Endpoint));
            if (!answer.IsSuccessStatusCode) return null;
            using var json = JsonDocument.Parse(answer.Content.ReadAsStream());
            return json.RootElement.GetProperty("status").GetString() == "success" ? json.RootElement.GetProperty("countryCode").GetString() : null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or JsonException or KeyNotFoundException or InvalidOperationException or UriFormatException)
        {
            return null;
        }
    }
}
