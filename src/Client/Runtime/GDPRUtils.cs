using System.Linq;

namespace Mox.Utils;

public static class GDPRUtils
{
    /// <summary>Whether the player must be asked for consent first. Waits for a web service, and says no when that fails.</summary>
    public static bool CheckEuropeCountry() => GeoIp.CountryCode() is { } code && GDPRConstants.EUCountryCode.Contains(code);
}
