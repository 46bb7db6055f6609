namespace JqClient.Constants;

public static class EffectConstants
{
    /// <summary>An effect of so many seconds or more never ends by time.</summary>
    public const uint NoDestroyMaxTime = 9999;
}
