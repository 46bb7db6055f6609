namespace Mox.Pay;

/// <summary>The names of outside services in requests.</summary>
public static class PlatformDef
{
    public const string PLATFROM_NONE = "???", PLATFROM_GOOGLE = "GP", PLATFROM_APPLE = "iOS", PLATFROM_WIN32 = "win32", PLATFROM_FACEBOOK = "facebook";
}
