namespace Jq.ConfigGen;

public partial class CountryCodeConfig
{
    /// <summary>The first part of the login host's name for a country such as "DE"; null for one without.</summary>
    public static string? Prefix(string code) => typeof(CountryCodeConfig).GetField(code)?.GetValue(null) as string;
}
