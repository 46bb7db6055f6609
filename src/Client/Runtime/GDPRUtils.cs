namespace Mox.Utils;

public static class GDPRUtils
{
    /// <summary>
    /// Whether the law of the player's country demands that he is asked for his consent. A web service tells the country; if it fails, the answer
    /// is no. If no service is set, the country in the system's settings counts.
    /// </summary>
    public static bool CheckEuropeCountry() => GDPRConstants.EUCountryCode.Contains(GeoIp.IsSet ? GeoIp.CountryCode() : Platform.Machine.Country);
}
