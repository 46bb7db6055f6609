namespace Mox.Effect;

/// <summary>One step of the reduction. Of the particles between the last step's limit and particleCount, only the share emissionRate is kept.</summary>
public readonly record struct ParticleQulaityInfo(float particleCount, float emissionRate);

/// <summary>Reduces the number of particles for a quality level; 1 is the best. Small numbers hardly change, while large ones are limited.</summary>
public static class SetParticleSize
{
    public static int quality = 2;

    static readonly ParticleQulaityInfo[] infoH = [new(100, 1)],
        infoM = [new(2, 1), new(10, 0.5f), new(20, 0.3f), new(50, 0.1f), new(100, 0.04f)],
        infoL = [new(1, 1), new(10, 0.15f), new(20, 0.07f), new(50, 0.033f), new(100, 0.01f)];

    public static void SetQuality(int _qualtiy) => quality = _qualtiy;

    public static ParticleQulaityInfo[] GetInfos(int _quality) => _quality switch { 1 => infoH, 2 => infoM, _ => infoL };

    public static float GetNewCount(float realCount, int _quality)
    {
        float sum = 0, from = 0;
        foreach (var (to, factor) in GetInfos(_quality))
        {
            sum += (Math.Min(realCount, to) - from) * factor;
            if (realCount < to) break;
            from = to;
        }
        return sum;
    }

    /// <summary>
    /// Reduces the particles of an object. Call this only once per object, since a second call would reduce them again. Disabled parts are left
    /// alone. A system whose rate follows a curve can't be reduced, so it is switched off.
    /// </summary>
    public static void SetParticleByQuality(SceneObject obj, int selfQuality)
    {
        if (selfQuality != 1 || quality != 1) Thin(obj, Math.Max(selfQuality, quality));
    }

    static void Thin(SceneObject obj, int level)
    {
        foreach (var system in obj.GetComponents<ParticleSystem>())
        {
            if (system.RateCurve != null)
            {
                system.Object.SetActive(false);
                LogUtils.Error($"{system} is switched off: its rate must be fixed, not a curve");
                continue;
            }
            system.Rate = GetNewCount(system.Rate, level);
            if (system.HighestRate is { } highest) system.HighestRate = GetNewCount(highest, level);
            foreach (ref var burst in system.Bursts.AsSpan())
                (burst.Y, burst.Z) = ((int)GetNewCount(burst.Y, level), (int)GetNewCount(burst.Z, level));
        }
        foreach (var child in obj.Transform.Children)
            if (child.Object.ActiveSelf) Thin(child.Object, level);
    }
}
