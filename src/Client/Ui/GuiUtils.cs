namespace Mox.Utils;

/// <summary>Small services of the interface, for client and scripts; one file per topic.</summary>
public static partial class GuiUtils
{
    const int MostOwners = 5;

    public static Transform? Find(string path) => Scenes.Find(path)?.Transform;

    /// <summary>An active copy of a template, at the parent's origin.</summary>
    public static SceneObject Instantiate(Transform? parent, SceneObject template)
    {
        var copy = template.Clone(parent);
        if (parent != null)
        {
            copy.Transform.LocalPosition = Vector3.Zero;
            copy.Transform.LocalScale = Vector3.One;
            copy.Transform.LocalRotation = Quaternion.Identity;
        }
        copy.SetActive(true);
        return copy;
    }

    public static void EnableAllAnchors(bool isEnable)
    {
        foreach (var type in Enum.GetValues<AnchorType>())
            if (GuiMgr.Instance.GetAnchor(type)?.Object.GetComponent<Anchor>() is { } anchor) anchor.Enabled = isEnable;
    }

    public static void OffsetDepthRecursively(SceneObject go, int offsetDepth)
    {
        if (offsetDepth == 0) return;
        foreach (var widget in go.GetComponentsInChildren<Widget>(includeInactive: true)) widget.Depth += offsetDepth;
    }

    /// <summary>Puts the lowest widget at a depth and moves all others by the same amount.</summary>
    public static void SetDepthRecursively(SceneObject go, int newDepth)
    {
        if (go.GetComponentsInChildren<Widget>(includeInactive: true).MinBy(widget => widget.Depth) is { } lowest) OffsetDepthRecursively(go, newDepth - lowest.Depth);
    }

    /// <summary>Whether the player has yet to complete the raid for the first time.</summary>
    public static bool IsRaidFirstPass(uint raidId) =>
        !Data.myPlayerInfo.InfoRaid.RaidChapterTracks.Any(chapter => chapter.RaidLevelTracks?.Exists(level => level.RaidLevelId == raidId) == true);

    /// <summary>Whether the own hero owns the unit, directly or through others. After five owners the chain is taken for a circle.</summary>
    public static bool IsEnemyOwnerMe(BaseUnit? unit)
    {
        for (var step = 0; step < MostOwners; step++)
        {
            if (unit == null) return false;
            var owner = unit.ClientData.OwnerId;
            if (owner == 0 || owner == unit.Pid) return false;
            if (owner == Data.myId) return true;
            unit = Data.GetUnit(owner) as BaseUnit;
        }
        if (unit != null) LogUtils.Error("Check IsEnemyOwnerMe MaxCount", unit.Pid, unit.ClientData.OwnerId);
        return false;
    }

    /// <summary>Plays an effect with its sound on the own hero, or at the origin while there is none; only if isOnPlayer is set.</summary>
    public static void PlaySound(uint effectId, bool isOnPlayer)
    {
        if (!isOnPlayer) return;
        if (Data.myPlayerUnit is { } me) EffectMgr.Instance.PlayEffectsForUnit(me, effectId, me.LocalPosition, false, 0, 0);
        else PlaySoundNoOnUnit(effectId);
    }

    public static void PlaySoundNoOnUnit(uint effectId) => EffectMgr.Instance.PlayEffects(effectId, Vector3.Zero);
}
