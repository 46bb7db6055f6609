namespace Mox.Utils;

public static class GDPRUtils
{
    /// <summary>
    /// Whether the law in the player's country requires his consent. A web service names the country; if it fails, the answer is no. If no service is
    /// set, the country in the system's settings counts.
    /// </summary>
    public static bool CheckEuropeCountry() => GDPRConstants.EUCountryCode.Contains(GeoIp.IsSet ? GeoIp.CountryCode() : Platform.Machine.Country);
}
