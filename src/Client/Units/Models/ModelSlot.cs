namespace Mox.Share;

/// <summary>The component on the root of every unit's model. Its fields come from the model's file: renderers, bones, and points where things hang.</summary>
public partial class ModelSlot : Component
{
    public List<Renderer> rendererList = [];
    /// <summary>The renderers of the body alone. Where this is set, changes of look affect only these.</summary>
    public List<Renderer>? mainRendererList;
    public Transform? headUICamera, head, headSlot, handr, back, handl, upbody, downBody, leftThigh, rightThigh, root, rootChild;
    public Transform? shieldSlot, shootPoint, body;
    public AnimationPlayer? action;
    public Transform? neckBreak, leftArmBreak, rightArmBreak, leftThighBreak, rightThighBreak;
    public Transform[]? otherBoneList;
    public Transform? explodePoint;
    public List<Transform>? colliderInfo;
    public Transform[]? DeadHitForceItem;
    public Transform? LeftFootEffectPoint, RightFootEffectPoint, LEFT_FOOT, RIGHT_FOOT, MountPoint, weaponBindBone;
    public AnimationPlayer? shootUVAction;
    [NotData] public List<Renderer> ShowerRenderList = [];
}
