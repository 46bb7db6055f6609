namespace Nerrin.Engine;

/// <summary>A cut of the game's one family of type, as an asset: a .font file holds the name of a <see cref="FontWeight"/>.</summary>
public sealed class Typeface(FontWeight weight) : EngineObject
{
    public FontWeight Weight => weight;
}
