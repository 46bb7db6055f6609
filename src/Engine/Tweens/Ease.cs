namespace Nerrin.Engine;

/// <summary>The numbers that data files use to choose a curve.</summary>
public enum EaseKind { Smooth = 0, InQuart = 1, OutQuart = 2, OutCubic = 3, Linear = 21 }

/// <summary>Curves for movements: each turns a share of the time into a share of the distance, both from 0 to 1.</summary>
public static class Ease
{
    public static float Linear(float t) => t;
    public static float Smooth(float t) => t * t * (3 - 2 * t);
    public static float InQuart(float t) => t * t * t * t;
    public static float OutQuart(float t) => 1 - InQuart(1 - t);
    public static float OutCubic(float t) => 1 - (1 - t) * (1 - t) * (1 - t);

    public static Func<float, float> Of(EaseKind kind) => kind switch
    {
        EaseKind.Linear => Linear,
        EaseKind.InQuart => InQuart,
        EaseKind.OutQuart => OutQuart,
        EaseKind.OutCubic => OutCubic,
        _ => Smooth,
    };
}
