namespace Nerrin.Engine;

/// <summary>Holds a font on an object, so that a template can include it.</summary>
public sealed class LabelFont : Component
{
    public FontWeight Weight;
}
