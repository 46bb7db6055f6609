namespace Mox.Utils;

/// <summary>The field of a scene: a square around its origin, given by half the length of a side.</summary>
static class Field
{
    /// <summary>Whether the point lies in the square or on its border.</summary>
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>Whether the point is well inside the current field. Beyond the edge, the hero would leave for the map.</summary>
    public static bool IsClearOfEdge(Vector3 point) => GatherMgr.Instance.GetFieldEdgeHalf() is var half && (half == 0 || Holds(point, half - 1));

    public static SceneConfig? Scene => RaidConfig.GetConfig(Data.CurrentRaidId) is { } raid ? SceneConfig.GetConfig(raid.SceneId) : null;

    /// <summary>
    /// The best way out of the current place: the point of its edge nearest to the entrance, or the middle of a side if the table has no entrance. Null on the
    /// world map.
    /// </summary>
    public static Vector3? WayOut
    {
        get
        {
            if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) || Scene is not { } scene) return null;
            var (x, z) = scene.EnterPos is [var enterX, var enterZ, ..] ? (enterX, enterZ) : (0, 0);
            float half = (int)scene.FieldEdge / 2;
            return MathF.Abs(x) > MathF.Abs(z) ? new(MathF.CopySign(half, x), 0, z) : new(x, 0, MathF.CopySign(half, z));
        }
    }

    /// <summary>The length of a side of the current field; -1 if the tables don't have it.</summary>
    public static float Length => Scene?.FieldLength ?? -1f;

    /// <summary>Which part of the field contains a point. The three by three parts are numbered from 0 to 8, column by column.</summary>
    public static int NinthOf(float x, float z, float length)
    {
        return Third(z) + Third(x) * 3;

        int Third(float along) => (int)MathF.Floor((length / 2 + along) / length * 3) % 3;
    }

    /// <summary>Puts a copy of a model on the ground, and names it by its id.</summary>
    public static Transform Plant(SceneObject template, int id, float x, float z, float yaw)
    {
        var model = template.Clone(Data.FurnitureLayer.Transform);
        model.Name = id.ToString(CultureInfo.InvariantCulture);
        model.Transform.LocalPosition = new Vector3(x, 0, z);
        model.Transform.LocalEulerAngles = new Vector3(0, yaw, 0);
        model.SetActive(true);
        return model.Transform;
    }

    public static Vector3 AnyPointOfBorder(int half)
    {
        var (across, along) = (half * AI.Chance.Sign(), AI.Chance.Between(-half, half));
        return AI.Chance.Sign() > 0 ? new(across, 0, along) : new(along, 0, across);
    }

    /// <summary>A random point in the field, in whole metres.</summary>
    public static Vector3 AnyPoint(int half) => new(Dice.Shared.Next(-half, half), 0, Dice.Shared.Next(-half, half));
}
