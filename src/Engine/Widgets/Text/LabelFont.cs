namespace Nerrin.Engine;

/// <summary>Carries a font on an object, so that a template can bring it along.</summary>
public sealed class LabelFont : Component
{
    public FontWeight Weight;
}
