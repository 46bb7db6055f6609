namespace Mox;

/// <param name="Host">Null to use the address from the settings.</param>
/// <param name="Name">The profile's settings keep what belongs to this server under this name. It stays the same when the player's own server moves to another port.</param>
public sealed record GivenServer(string? Host, int Port, string Name);

partial class MoxMain
{
    const string DefaultServer = "s1";

    /// <summary>A test server that developers' builds once used. A client that still has it in its settings chooses another server.</summary>
    public static string DevelopmentServer { get; set; } = "";

    /// <summary>The server that the program was told to use for this run.</summary>
    public static GivenServer? GivenServer { get; set; }

    /// <summary>The name under which the profile's settings keep what belongs to this server.</summary>
    public static string ServerName => GivenServer?.Name ?? "";

    /// <summary>The damage found in the save when this program's own server started; see <see cref="GameDataMgr.TellOfDamage"/>.</summary>
    public static (string File, int Since)? FoundDamage { get; set; }

    /// <summary>
    /// Tells whether other players are on the server that runs in this program; null if no server runs here. Their games stop for a moment when this
    /// player quits.
    /// </summary>
    public static Func<bool>? HasGuests { get; set; }

    /// <summary>
    /// Sets the server's address to the stored one. At the first start, it chooses one near the player's country if a look-up service is set.
    /// </summary>
    public void InitIPAndPort()
    {
        var stored = Prefs.GetString(PlayerPrefsKeyConstants.LoginIP);
        accountPort = GivenServer?.Port ?? accountPort;
        if (GivenServer?.Host is { } given) accountIP = given;
        else if (stored == "" || stored == DevelopmentServer)
        {
            accountIP = ServerNear(Data.LoginUid == 0 ? GeoIp.CountryCode() : null);
            Prefs.SetString(PlayerPrefsKeyConstants.LoginIP, accountIP);
        }
        else accountIP = stored;

        if (Data.luaDataMgr is { } scripts)
        {
            scripts["accountIp"] = accountIP;
            scripts["accountPort"] = accountPort;
        }
        Data.loginIP = accountIP;
        Data.loginPort = accountPort;
        AIhelpService.Instance?.SetServerId(accountIP.Split('.')[0]);
    }

    static string ServerNear(string? country)
    {
        var prefix = country == null ? null : CountryCodeConfig.Prefix(country);
        return $"{(string.IsNullOrEmpty(prefix) ? DefaultServer : prefix)}.{GameConfig.ServerDomain}";
    }
}
