namespace Mox.Units;

/// <summary>Something that a skill puts into the scene, such as a trap or a cloud, as the fight code plays it.</summary>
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
        DataMembers.Copy(info, this);
        position = info.ParentPosition;
        endPos = info.Position;
        rotate = new Vector3(0, info.Rotate, 0);
        skillId = info.SkillStateId;
        ignoreTarget = info.WithoutTarget;
    }

    public CreationInfo Clone() => (CreationInfo)MemberwiseClone();
}
