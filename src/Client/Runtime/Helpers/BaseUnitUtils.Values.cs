namespace JqClient.Utils;

// Converts between the engine's values and those of the tables, and reads colours and a small text format.
public partial class BaseUnitUtils
{
    public static Vector3 CreateVector3(Zr.Game.Vector3 v) => new(v.X, v.Y, v.Z);
    public static Zr.Game.Vector3 CreateVector3(Vector3 v) => new(v.X, v.Y, v.Z);

    public static Quaternion CreateQuaternion(Zr.Game.Quaternion q) => new(q.X, q.Y, q.Z, q.W);
    public static Zr.Game.Quaternion CreateQuaternionf(Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    public static Zr.Game.Vector4 CreateVector4f(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
    public static Zr.Game.Vector4 CreateVector4f(Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    public static Color CreateColor(Zr.Game.Color c) => new(c.r, c.g, c.b, c.a);

    /// <summary>Reads a colour, written as "#rrggbb".</summary>
    public static Color CreateColor(string c) => new(Byte(c, 1), Byte(c, 3), Byte(c, 5));

    static float Byte(string hex, int at) => int.Parse(hex.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;

    /// <summary>Reads a list such as "0.5,101;1,102": the delays 0.5 and 1, and the ids 101 and 102.</summary>
    public static void GetArrayElement(string? param, out float[]? delaytimes, out uint[]? ids)
    {
        delaytimes = null;
        ids = null;
        if (string.IsNullOrEmpty(param)) return;
        var pieces = param.Split(';');
        var count = pieces[^1] == "" ? pieces.Length - 1 : pieces.Length;
        delaytimes = new float[count];
        ids = new uint[count];
        for (var i = 0; i < count; i++)
        {
            if (pieces[i].Split(',') is not [var delay, var id, ..]) continue;
            delaytimes[i] = float.Parse(delay, CultureInfo.InvariantCulture);
            ids[i] = uint.Parse(id, CultureInfo.InvariantCulture);
        }
    }
}
