/*
 * Names the tags that mark nodes and objects of a scene, and six projectors. The value counts and
 * not the constant's name: upBody holds "UPBODY", while PLAYER holds "Player". Case matters too:
 * the tags "Player" and "Building" are spelled differently from the layers "player" and "building"
 * in LayerConstants.
 */
namespace JqClient.Constants;

/// <summary>Tags of scene objects. The ones in capitals are nodes of unit models, to which other objects are attached.</summary>
public static class TagConstants
{
    public const string upBody = "UPBODY";
    public const string shieldSlot = "SHIELDSLOT";
    public const string headSlot = "HEADSLOT";
    public const string head = "HEAD";
    public const string handr = "HANDR";
    public const string handl = "HANDL";
    public const string root = "ROOT";
    /// <summary>
    /// Compared as a whole, it matches neither SHOOTPOINT1 nor SHOOTPOINT2, which are tags of their
    /// own.
    /// </summary>
    public const string shootPoint = "SHOOTPOINT";
    public const string shootPoint1 = "SHOOTPOINT1";
    public const string shootPoint2 = "SHOOTPOINT2";
    public const string weaponBindBone = "WEAPONBINDBONE";
    public const string camera = "CAMERA";
    public const string ui = "UI";
    public const string legR = "LEGR";
    public const string legL = "LEGL";
    public const string Building = "Building";
    public const string rootparent = "ROOTPARENT";
    /// <summary>
    /// The same tag as the constant ui above, so a change to one needs the same change to the
    /// other.
    /// </summary>
    public const string UI = "UI";
    public const string neckBreak = "NECKBREAK";
    public const string leftArmBreak = "LEFTARMBREAK";
    public const string rightArmBreak = "RIGHTARMBREAK";
    public const string leftThighBreak = "LEFTTHIGHBREAK";
    public const string rightThighBreak = "RIGHTTHIGHBREAK";
    public const string PLAYER = "Player";
    public const string HIT_BOX = "HitBox";
    public const string UnTagged = "UnTagged";
    public const string UNMANAGED = "UnManaged";
    public const string MODEL_EFFECT = "ModelEffect";
    public const string MOUNT_SLOT = "MOUNTSLOT";
    public const string DestroyableNode = "DestroyableObjs";
    public const string Furniture = "Furniture";
    public const string Drawing = "Drawing";
}

public static class ProjectorConstants
{
    /// <summary>
    /// The numbers run from 1 to 5 with 99 apart from them, so counting upwards doesn't reach this
    /// one.
    /// </summary>
    public const string Projector99 = "Projector99";
    public const string Projector1 = "Projector1";
    public const string Projector2 = "Projector2";
    public const string Projector3 = "Projector3";
    public const string Projector4 = "Projector4";
    public const string Projector5 = "Projector5";
}
