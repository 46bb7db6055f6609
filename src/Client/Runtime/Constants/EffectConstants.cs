namespace JqClient.Constants;

public static class EffectConstants
{
    /// <summary>An effect whose length is this many seconds or more never ends by itself.</summary>
    public const uint NoDestroyMaxTime = 9999;
}
