namespace JqClient.Utils;

public partial class BaseUnitUtils
{
    static ulong incrementValue;

    /// <summary>Unique ids for timers and client-made things, never 0.</summary>
    public static ulong GetNextLongId()
    {
        if (incrementValue == ulong.MaxValue) incrementValue = 0;
        return ++incrementValue;
    }
}
