namespace Mox.Pay;

/// <summary>How requests name the service that they concern.</summary>
public static class PlatformDef
{
    public const string PLATFROM_NONE = "???", PLATFROM_GOOGLE = "GP", PLATFROM_APPLE = "iOS", PLATFROM_WIN32 = "win32", PLATFROM_FACEBOOK = "facebook";
}
