/*
 * Turns a press or drag into a colour by expressing the touch as shares of the picture's width and
 * height, which At converts. Paint fills the texture through At too, so picture and picked value
 * agree. The texture is painted once and shared.
 */
namespace Nerrin.Engine;

/// <summary>A palette in which the player picks a colour: the hue from left to right, dark at the bottom and pale at the top.</summary>
public sealed class ColorPicker : Component, IHoldsDrag
{
    const int Side = 64;

    static Texture? spectrum;

    [NotData] public Action<Color>? onChange;

    public Color Value { get; private set; } = Color.White;

    public override void Awake() => GetComponent<Picture>()?.Texture = spectrum ??= Paint();

    public void OnPress(bool pressed) => Choose();
    public void OnDrag(Vector2 pixels) => Choose();

    void Choose()
    {
        // A press that comes from a key has no touch, so it changes nothing.
        if (Touches.Current is not { } touch || GetComponent<Picture>()?.Rectangle is not var (min, max)) return;
        // Clamping lets a drag beyond the edge pick the nearest edge colour.
        var share = Vector2.Clamp((PanelSpace.OfScreen(Transform, touch.Position).AsVector2() - min) / (max - min), Vector2.Zero, Vector2.One);
        Value = At(share.X, share.Y);
        onChange?.Invoke(Value);
    }

    internal static Color At(float hue, float height)
    {
        var pure = new Color(Part(0), Part(1 / 3f), Part(2 / 3f));
        return height < 0.5f ? Color.Lerp(Color.Black, pure, height * 2) : Color.Lerp(pure, Color.White, height * 2 - 1);

        // Rounding wraps the hue into a circle. At 1/6, red and green are 1 and blue 0: yellow.
        float Part(float peak) => Math.Clamp(2 - 6 * MathF.Abs(hue - peak - MathF.Round(hue - peak)), 0, 1);
    }

    static Texture Paint()
    {
        var rgba = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
        {
            // Row 0 gets height 1, the pale end.
            var color = At(i % Side / (Side - 1f), 1 - i / Side / (Side - 1f));
            (rgba[4 * i], rgba[4 * i + 1], rgba[4 * i + 2], rgba[4 * i + 3]) = ((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), 255);
        }
        return new Texture(Side, Side, rgba, nameof(ColorPicker));
    }
}
