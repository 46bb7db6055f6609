namespace Mox.Utils;

public static class GDPRUtils
{
    /// <summary>
    /// Whether the player must be asked for his consent first. Asks a web service for his country, and says no when that fails. If no service is set,
    /// the country in the system's settings counts.
    /// </summary>
    public static bool CheckEuropeCountry() => GDPRConstants.EUCountryCode.Contains(GeoIp.IsSet ? GeoIp.CountryCode() : Platform.Machine.Country);
}
