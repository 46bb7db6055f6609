namespace Nerrin.Engine;

/// <summary>A weight of the game's font, as an asset: a .font file holds the name of a <see cref="FontWeight"/>.</summary>
public sealed class Typeface(FontWeight weight) : EngineObject
{
    public FontWeight Weight => weight;
}
