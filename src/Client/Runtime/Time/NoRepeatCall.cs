namespace JqClient.Utils;

public static class NoRepeatCall
{
    /// <summary>Drops calls that come within so many real seconds of the last one that ran, or of the program's start.</summary>
    public static Action Make(Action fun, float time)
    {
        var last = 0.0;
        return () =>
        {
            if (Clock.RealNow - last <= time) return;
            last = Clock.RealNow;
            fun();
        };
    }
}
