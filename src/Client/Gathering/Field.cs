namespace Mox.Utils;

/// <summary>Calculates with the field on which a scene plays: a square around the scene's origin, given by half the length of its side.</summary>
static class Field
{
    /// <summary>Whether the point lies in the square or on its border.</summary>
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>Whether the point is clearly inside the present field. Beyond its edge the hero would leave for the map.</summary>
    public static bool IsClearOfEdge(Vector3 point) => GatherMgr.Instance.GetFieldEdgeHalf() is var half && (half == 0 || Holds(point, half - 1));

    public static SceneConfig? Scene => RaidConfig.GetConfig(Data.CurrentRaidId) is { } raid ? SceneConfig.GetConfig(raid.SceneId) : null;

    /// <summary>
    /// Where the hero best leaves the present place: at the point of its edge that is nearest to the entrance, or in the middle of a side if the table
    /// names no entrance. Null on the world map.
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

    /// <summary>The length of a side of the present field; -1 when the tables don't know it.</summary>
    public static float Length => Scene?.FieldLength ?? -1f;

    /// <summary>In which part of the field a point lies. There are three by three parts, which are counted from 0 to 8, column after column.</summary>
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
