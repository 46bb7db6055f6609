using System.Globalization;

namespace Mox.Utils;

/// <summary>Geometry of a square around the scene's origin, given by half its side.</summary>
static class Field
{
    /// <summary>The border counts as inside.</summary>
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>The side of the present scene's square; -1 when the tables don't know it.</summary>
    public static float Length =>
        RaidConfig.GetConfig(GameDataMgr.Instance.CurrentRaidId) is { } raid && SceneConfig.GetConfig(raid.SceneId) is { } scene
            ? scene.FieldLength : -1f;

    /// <summary>In which of the three by three parts of the square a point lies: 0 to 8, column after column.</summary>
    public static int NinthOf(float x, float z, float length)
    {
        return Third(z) + Third(x) * 3;

        int Third(float along) => (int)MathF.Floor((length / 2 + along) / length * 3) % 3;
    }

    /// <summary>Sets a copy of a model on the ground, named by its id.</summary>
    public static Transform Plant(SceneObject template, int id, float x, float z, float yaw)
    {
        var model = template.Clone(GameDataMgr.Instance.FurnitureLayer.Transform);
        model.Name = id.ToString(CultureInfo.InvariantCulture);
        model.Transform.LocalPosition = new Vector3(x, 0, z);
        model.Transform.LocalEulerAngles = new Vector3(0, yaw, 0);
        model.SetActive(true);
        return model.Transform;
    }

    /// <summary>Anywhere on the border.</summary>
    public static Vector3 AnyPointOfBorder(int half)
    {
        var (across, along) = (half * AI.Chance.Sign(), AI.Chance.Between(-half, half));
        return AI.Chance.Sign() > 0 ? new(across, 0, along) : new(along, 0, across);
    }

    /// <summary>Anywhere inside, in whole metres.</summary>
    public static Vector3 AnyPoint(int half) => new(Dice.Shared.Next(-half, half), 0, Dice.Shared.Next(-half, half));
}
