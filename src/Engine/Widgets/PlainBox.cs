namespace Nerrin.Engine;

/// <summary>A rectangle of one colour.</summary>
public sealed class PlainBox : Widget
{
    internal override void Paint(Brush brush)
    {
        var (min, max) = Rectangle;
        brush.Quad(InkAtlas.Picture, min, max, InkAtlas.White, InkAtlas.White, Color);
    }
}
