namespace Nerrin.Engine;

/// <summary>A picture on the graphics card; without a window only its size is known.</summary>
public partial class Texture : EngineObject
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public bool Repeat { get; set; }
    public bool Smooth { get; set; } = true;
}
