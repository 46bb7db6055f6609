namespace JqClient.Utils;

public static class NoRepeatCall
{
    /// <summary>Drops calls that come within so many real seconds after one that ran; right after the program's start also the first.</summary>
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
