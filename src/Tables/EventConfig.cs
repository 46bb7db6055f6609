using System.Globalization;
using System.Numerics;

namespace Jq.ConfigGen;

partial class EventConfig
{
    public Vector2 Spot => new(Number(XPos), Number(ZPos));
    public float Heading => Number(RandomStart);

    /// <summary>Where each of the enemies in "ZombieValue" stands: the first on the spot, and the others in a ring around it.</summary>
    public Vector2 Seat(int enemy)
    {
        if (enemy == 0) return Spot;
        var angle = float.DegreesToRadians(Heading + 360 * (enemy - 0.5f) / (ZombieValue.Length - 1));
        return Spot + new Vector2(float.Sin(angle), float.Cos(angle)) * Radius;
    }

    static float Number(string? text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
