namespace Mox.Share;

/// <summary>
/// The component on the root of every unit's model. Its fields come from the model's file: renderers, bones, and the points where things are
/// attached.
/// </summary>
public partial class ModelSlot : Component
{
    public List<Renderer> rendererList = [];
    /// <summary>The renderers of the body alone. If this is set, only these change when the unit's looks do.</summary>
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
