/*
 * Lists two-letter country codes in capitals, for rules on personal data.
 */
namespace Mox.Constants;

public static class GDPRConstants
{
    /// <summary>
    /// Wider than the Union: NO, CH and TR are included.
    /// </summary>
    public static string[] EUCountryCode =
    [
        "AL", "AD", "AT", "BY", "BE", "BA", "BG", "HR", "CZ", "DK", "EE", "FO", "FI", "FR", "DE", "GI",
        "GR", "GG", "HU", "IS", "IE", "IM", "IT", "JE", "LV", "LI", "LT", "LU", "MT", "MC", "ME", "NL",
        "NO", "PL", "PT", "RO", "RU", "SM", "RS", "SK", "SI", "ES", "SJ", "SE", "CH", "TR", "UA", "GB",
    ];
}
