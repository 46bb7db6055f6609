using System.Net.Http;
using System.Text.Json;

namespace JqClient.Utils;

/// <summary>Asks a web service which country this machine is in.</summary>
public static class GeoIp
{
    /// <summary>The setting that holds the service's address. Without an address, nothing is sent.</summary>
    public const string EndpointKey = "GeoIpEndpoint";

    public static bool IsSet => Prefs.GetString(EndpointKey) != "";

    internal static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(3);

    sealed record Answer(string? status, string? countryCode);

    /// <summary>The country's two-letter code, or null if the service gives no valid answer in time. Blocks until then.</summary>
    public static string? CountryCode()
    {
        if (!Uri.TryCreate(Prefs.GetString(EndpointKey), UriKind.Absolute, out var endpoint)) return null;
        try
        {
            using var http = new HttpClient { Timeout = Patience };
            using var response = http.Send(new HttpRequestMessage(HttpMethod.Get, endpoint)).EnsureSuccessStatusCode();
            var answer = JsonSerializer.Deserialize<Answer>(response.Content.ReadAsStream());
            return answer?.status == "success" ? answer.countryCode : null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or NotSupportedException or JsonException)
        {
            return null;
        }
    }
}
