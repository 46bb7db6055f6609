namespace Mox.Units;

/// <summary>Something that a skill puts into the scene, as the fight code plays it.</summary>
public class CreationInfo
{
    public bool ClientEnter, ClientLeave;
    public uint creationId;
    public ulong id, parentId;
    public Vector3 position, endPos;
    public float range;
    public Vector3 rotate;
    public uint skillId;
    public ulong targetId;
    public float time;
    public bool ignoreTarget;
    public Vector3? offsetPt, endPointOffset;
    public uint effectId, delayEffectId;
    public float delayTime;

    public void Init(SceneCreationInfo info)
    {
        (ClientEnter, ClientLeave) = (info.ClientEnter, info.ClientLeave);
        (creationId, id, parentId, skillId, targetId) = (info.CreationId, info.Id, info.ParentId, info.SkillStateId, info.TargetId);
        (position, endPos, rotate) = (info.ParentPosition, info.Position, new Vector3(0, info.Rotate, 0));
        (range, time, ignoreTarget) = (info.Range, info.Time, info.WithoutTarget);
    }

    /// <summary>For the effects that belong to this one.</summary>
    public CreationInfo Clone() => (CreationInfo)MemberwiseClone();
}
