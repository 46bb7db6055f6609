using System.Linq;

namespace Mox.Utils;

public static class GDPRUtils
{
    /// <summary>
    /// Whether the player must be asked for consent first. Waits for a web service, and says no when that fails;
    /// where none is set, the system's own region counts.
    /// </summary>
    public static bool CheckEuropeCountry() => GDPRConstants.EUCountryCode.Contains(GeoIp.IsSet ? GeoIp.CountryCode() : Platform.Machine.Country);
}
