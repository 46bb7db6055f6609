namespace Mox.Utils;

/// <summary>Helpers for units: bones by name, headings.</summary>
public partial class UnitUtils : BaseUnitUtils
{
    /// <summary>The heading in the ground plane, from 0 to just below 360.</summary>
    public static float GetAngleY(Vector3 dir) => dir.X == 0 && dir.Z == 0 ? 0 : Angles.Wrap(GetAngleYByDirection(dir));

    public static Vector3 FixY(Vector3 vec, float y) => vec with { Y = y };
    public static float GetMagnitude(Vector3 vec) => vec.Length();

    static readonly Dictionary<string, Func<BaseUnit, Transform?>> bones = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Camera"] = _ => Data.MainCamera?.Transform,
        ["UpBody"] = u => u.ModelSlot?.upbody,
        ["ShieldSlot"] = u => u.ModelSlot?.shieldSlot,
        ["HeadSlot"] = u => u.ModelSlot?.headSlot,
        ["Head"] = u => u.ModelSlot?.head,
        ["HandR"] = u => u.ModelSlot?.handr,
        ["Root"] = u => u.ModelSlot?.root,
        ["RootParent"] = u => u.PlayerObj,
        ["HandL"] = u => u.ModelSlot?.handl,
        ["WeaponBindBone"] = u => u.ModelSlot?.weaponBindBone,
        ["ShootPoint"] = u => u.ModelSlot?.shootPoint,
        ["ShootPoint1"] = u => u.ModelSlot?.shootPoint,
        ["ShootPoint2"] = u => u.ModelSlot?.shootPoint,
        ["UI"] = _ => Mox.GUI.GuiMgr.Instance.centerAnchorFront,
        ["MountSlot"] = u => u.ModelSlot?.MountPoint,
        ["NeckBreak"] = u => u.ModelSlot?.neckBreak,
        ["LeftArmBreak"] = u => u.ModelSlot?.leftArmBreak,
        ["RightArmBreak"] = u => u.ModelSlot?.rightArmBreak,
        ["LeftThighBreak"] = u => u.ModelSlot?.leftThighBreak,
        ["RightThighBreak"] = u => u.ModelSlot?.rightThighBreak,
    };

    /// <summary>Finds one of the unit's bones or points by name, ignoring case. The names of the model's slots come first.</summary>
    public static Transform? NameToBone(string? nodeName, Unit? parent)
    {
        if (nodeName == null || parent is not BaseUnit unit) return null;
        if (bones.TryGetValue(nodeName, out var bone)) return bone(unit).OrNull();
        // This is a loop because effects call it in every frame, and a lambda would create garbage each time.
        foreach (var other in unit.ModelSlot?.otherBoneList ?? [])
            if (other.Alive() && other.Name.Equals(nodeName, StringComparison.OrdinalIgnoreCase)) return other;
        return null;
    }

    /// <summary>The actions of a model that play the same clip as an earlier action. They are found once per model; null if there are none.</summary>
    public static List<BaseActionConfigData>? GetRepeats(uint modelConfigId)
    {
        var known = Data.animationRepeats;
        if (modelConfigId == 0 || GeneralModelConfig.GetConfig(modelConfigId) == null) return null;
        if (!known.TryGetValue(modelConfigId, out var repeats)) known[modelConfigId] = repeats = GetRepeatsAnimationClip(modelConfigId);
        return repeats;
    }

    public static List<BaseActionConfigData>? GetRepeatsAnimationClip(uint modelId) =>
        GeneralModelConfig.GetConfig(modelId) is { IsEmptyAction: false } row ? GetRepeatsAnimationClip(row.Model, true) : null;

    public static List<BaseActionConfigData>? GetRepeatsAnimationClip(string? modelName, bool createDate)
    {
        if (createDate) GameDataMgr.CreateActionDict();
        if (string.IsNullOrEmpty(modelName) || GameDataMgr.GetActionDicForModleId(modelName) is not { } actions) return null;
        var repeats = new List<BaseActionConfigData>(AnimationUtil.Repeats(actions));
        return repeats.Count > 0 ? repeats : null;
    }
}
