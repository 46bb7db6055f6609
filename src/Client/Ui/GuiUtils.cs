namespace Mox.Utils;

/// <summary>Helpers for the interface that both client and scripts use, with one file for each subject.</summary>
public static partial class GuiUtils
{
    const int MostOwners = 5;

    public static Transform? Find(string path) => Scenes.Find(path)?.Transform;

    /// <summary>Copies a template, switches the copy on, and puts it at its parent's origin.</summary>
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

    /// <summary>Moves all widgets of an object to a different depth. The lowest one gets the given depth, and the others keep their distance from it.</summary>
    public static void SetDepthRecursively(SceneObject go, int newDepth)
    {
        if (go.GetComponentsInChildren<Widget>(includeInactive: true).MinBy(widget => widget.Depth) is { } lowest) OffsetDepthRecursively(go, newDepth - lowest.Depth);
    }

    /// <summary>Whether the player has yet to complete the raid for the first time.</summary>
    public static bool IsRaidFirstPass(uint raidId) =>
        !Data.myPlayerInfo.InfoRaid.RaidChapterTracks.Any(chapter => chapter.RaidLevelTracks?.Exists(level => level.RaidLevelId == raidId) == true);

    /// <summary>
    /// Whether the player's hero owns the unit, directly or through other units. The search ends after five owners, in case they own each other.
    /// </summary>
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
        if (unit != null) LogUtils.Error($"{unit} has too many owners, one above the other");
        return false;
    }

    /// <summary>
    /// Plays an effect with its sound on the player's hero, or at the scene's origin if he isn't there. Does nothing unless isOnPlayer is true.
    /// </summary>
    public static void PlaySound(uint effectId, bool isOnPlayer)
    {
        if (!isOnPlayer) return;
        if (Data.myPlayerUnit is { } me) EffectMgr.Instance.PlayEffectsForUnit(me, effectId, me.LocalPosition, false, 0, 0);
        else PlaySoundNoOnUnit(effectId);
    }

    public static void PlaySoundNoOnUnit(uint effectId) => EffectMgr.Instance.PlayEffects(effectId, Vector3.Zero);
}
