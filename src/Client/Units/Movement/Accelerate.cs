namespace JqClient.Effect;

/// <summary>A flight along a parabola.</summary>
public class Accelerate(Vector3 startPt, Vector3 endPt, float height, float magicNum)
{
    /// <summary>With this value for magicNum, the flight's highest point is exactly <see cref="height"/> above the straight line.</summary>
    public const float PeakAtHeight = 4;

    public Vector3 startPt = startPt, endPt = endPt;
    public float height = height, a = -height * magicNum, b = height * magicNum, c;

    public Vector3 getPos(float per)
    {
        var line = new Vector3(lerp(startPt.X, endPt.X, per), lerp(startPt.Y, endPt.Y, per), lerp(startPt.Z, endPt.Z, per));
        return line with { Y = c + b * per + line.Y + a * per * per };
    }

    public float lerp(float start, float end, float per) => (end - start) * per + start;
}
