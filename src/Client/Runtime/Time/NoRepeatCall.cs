namespace JqClient.Utils;

public static class NoRepeatCall
{
    /// <summary>
    /// Wraps an action so that it runs at most once in the given number of real seconds. Calls in between are dropped, and so are calls right after
    /// the program starts.
    /// </summary>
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
