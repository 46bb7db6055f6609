namespace Mox.Utils;

public partial class UnitUtils
{
    /// <summary>Attaches the effect to the bone named in its row. If the transform has no such child, the effect stays where it is.</summary>
    public static void SetEffectParent(EffectData? child, Transform? parent, Vector3 rot, EffectConfig? effect)
    {
        if (child is not { EmptyRes: false, init: true } || string.IsNullOrEmpty(effect?.BindBone)) return;
        if (parent.OrNull()?.FindChild(effect.BindBone) is not { } bone) return;
        child.Attach(bone, Vector3.Zero, rot - bone.LocalEulerAngles);
        child.BindBone = child.noMove = true;
    }

    /// <summary>
    /// Attaches the effect to a bone, or only moves it there if its row says so. While the model is loading, the effect is attached to the unit's
    /// root.
    /// </summary>
    public static void SetBindBone(EffectData? child, Unit? parent, string? nodeName, EffectConfig effect, Vector3 localPos, Vector3 localEuler)
    {
        if (child is not { EmptyRes: false, moveTarget.IsDestroyed: false }) return;
        if (parent is not { IsDestroy: false })
        {
            LogUtils.Debug("SetBindBone BaseUnit is null or IsDestroy", child.TemplateId, child.allTime, child.BindUnitId);
            return;
        }
        if (!child.init) return;
        var bone = string.IsNullOrEmpty(nodeName) ? null : parent.CanUseRes ? NameToBone(nodeName, parent) : WaitForBone(child, parent);
        if (bone != null && !effect.OnlyUseBonePosition && !effect.OnlyUseBonePositionForever)
        {
            child.Attach(bone, localPos, localEuler);
            child.BindBone = child.noMove = true;
            return;
        }
        if (bone != null) PutAt(bone, child, effect);
        if (child is { faceScript: null, BindBone: false } && !effect.NotUseUserRotation) child.LocalEuler = parent.LocalEulerAngles;
    }

    static Transform WaitForBone(EffectData effect, Unit unit)
    {
        if (!unit.LoadCompleteAddEffect.Contains(effect)) unit.LoadCompleteAddEffect.Add(effect);
        return unit.PlayerObj;
    }

    static void PutAt(Transform bone, EffectData child, EffectConfig effect)
    {
        child.BindBone |= effect.OnlyUseBonePositionForever;
        child.LocalPosition = child.startPos = bone.ToWorld(child.OffsetPt);
        if (!effect.UseBoneRotation) return;
        child.EulerAngles = bone.EulerAngles;
        if (child.faceScript == null) child.LocalEuler = child.EulerAngles.Value;
    }
}
