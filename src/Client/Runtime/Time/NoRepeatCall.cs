namespace JqClient.Utils;

public static class NoRepeatCall
{
    /// <summary>
    /// Makes an action that runs at most once in this many real seconds. Calls in between are dropped, and so are calls just after the program's
    /// start.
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
