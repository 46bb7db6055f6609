using System.Collections;

namespace Nerrin.Engine;

/// <summary>Moves a value over time, as a routine: <c>StartRoutine(Tween.Run(0.5f, t => …))</c>. Stopping the routine stops it where it is.</summary>
public static class Tween
{
    /// <summary>Gives the eased share, from 0 to exactly 1, once per frame of scaled time.</summary>
    public static IEnumerator Run(float seconds, Action<float> onUpdate, Func<float, float>? ease = null, float delay = 0, Action? onComplete = null)
    {
        ease ??= Ease.OutCubic;
        for (var waited = 0f; waited < delay; waited += Clock.Delta) yield return null;
        for (var run = 0f; run < seconds; run += Clock.Delta)
        {
            onUpdate(ease(run / seconds));
            yield return null;
        }
        onUpdate(1);
        onComplete?.Invoke();
    }
}
