using System.Linq;

namespace Nerrin.Engine;

/// <summary>Shows in turn all sprites of the sheet whose names start alike, in the order of their names.</summary>
public sealed class SpriteAnimation : Component
{
    string[]? frames;
    double seconds;

    public float FramesPerSecond = 12;
    /// <summary>Whether the animation starts again at its end. If not, the last sprite stays.</summary>
    public bool Loop = true;

    public string NamePrefix
    {
        get;
        set
        {
            field = value;
            Restart();
        }
    } = "";

    public void Restart()
    {
        frames = null;
        seconds = 0;
    }

    public override void FrameStep()
    {
        if (GetComponent<Sprite>() is not { } sprite) return;
        frames ??= [.. sprite.Sheet.StartingWith(NamePrefix).Select(shape => shape.Name)];
        if (frames.Length == 0) return;
        var frame = (int)(seconds * FramesPerSecond);
        sprite.SpriteName = frames[Loop ? frame % frames.Length : Math.Min(frame, frames.Length - 1)];
        seconds += Clock.UnscaledDelta;
    }
}
