/*
 * Hangs loaded weapon and bag parts on the unit's model and switches between their variants. Once
 * a load is complete, ItemLoadComplete throws away the parts worn so far and attaches the new ones
 * to bones of ModelSlot. ItemSlotList and ModelSlot.rendererList both record them, so ClearItemRes
 * has to undo both. ShowWeapon and ShowBag load nothing; they only toggle children of weaponObj
 * and bagObj.
 */
using JqClient.Weapon;

namespace Mox.Units;

// Weapon, bag and other parts that hang on the model.
public partial class BaseUnit
{
    public List<ItemSlot> ItemSlotList { get; } = [];

    void ItemLoadComplete()
    {
        // A load can keep the main model, and parts of the load before would then still hang on
        // it.
        ClearItemRes();
        foreach (var part in LoadList.Values)
            if (part.LoadRes != null && part.LoadType is UnitResLoadData.LEFT_HAND or UnitResLoadData.RIGHT_HAND or UnitResLoadData.BACK)
                Attach(part.LoadRes!, part.LoadType);
    }

    void Attach(SceneObject item, uint itemType)
    {
        item.SetActive(true);
        var slot = item.GetComponent<ItemSlot>();
        if (slot == null)
        {
            LogUtils.Warn(string.Format("模型id={0},或low版本,item部件={1}没有绑定ItemSlot脚本，我又不想自己绑定，所以只能警告你了，让你给资源绑一个。", ModelCfg!.Model, item));
            // ClearItemRes finds parts only through their slots, so one without a slot could not
            // be taken off again.
            slot = item.AddComponent<ItemSlot>();
        }
        foreach (var body in item.GetComponentsInChildren<RigidBody>(includeInactive: true)) BaseUnitUtils.ColliderSlotInit(body.Transform);
        ItemSlotList.Add(slot);
        ModelSlot!.shootPoint ??= slot.ShootPoint;
        ModelSlot.rendererList.AddRange(slot.RenderList);

        var (bone, angles) = itemType switch
        {
            UnitResLoadData.RIGHT_HAND => (ModelSlot.handr, ModelCfg!.WeaponModelAngle),
            UnitResLoadData.BACK => (ModelSlot!.back, ModelCfg!.BagModelAngle),
            _ => (ModelSlot!.handl, default),
        };
        // Without the bone the part hangs on the model itself. A left-hand part keeps its own
        // local rotation; the others get theirs from the model's row.
        item.Transform.SetParent(bone ?? ModelBox!.Transform, keepWorld: itemType != UnitResLoadData.LEFT_HAND);
        item.Transform.LocalPosition = Vector3.Zero;
        if (itemType != UnitResLoadData.LEFT_HAND) item.Transform.LocalEulerAngles = angles;
    }

    void ClearItemRes()
    {
        foreach (var slot in ItemSlotList)
        {
            // The part may be gone with the old model already, but its renderers must still leave
            // the list.
            ModelSlot?.rendererList.RemoveAll(slot.RenderList.Contains);
            // TODO BaseUnit.RemoveRenderPart
            if (slot.Alive()) slot.Object.Destroy();
        }
        ItemSlotList.Clear();
    }

    /// <summary>Whether a loaded part is on the unit already; others still wait for the rest of their load.</summary>
    bool IsWorn(SceneObject part) => part == ModelBox || ItemSlotList.Exists(slot => slot.Alive() && slot.Object == part);

    public void ShowWeaponBase(bool isShow) => weaponObj.OrNull()?.SetActive(isShow);

    /// <summary>Shows the one variant with that name, and strikes sound like it; an empty name means bare hands.</summary>
    /// <param name="weaponID">The item.</param>
    public void ShowWeapon(string weaponName, int weaponID)
    {
        const uint bareHands = 10200000;
        ShowOnly(weaponObj, weaponName);
        // Bare hands need no item. If a row is missing, the sound of the former weapon stays.
        var equipment = string.IsNullOrEmpty(weaponName) ? bareHands : ItemConfig.GetConfig((uint)weaponID)?.RelatedId;
        if (equipment is not { } id) LogUtils.Error("[HeroMgr] RefreshEquipMeshRenderer : Get null itemData when change Weapon Audio : ", weaponID);
        else if (EquipConfig.GetConfig(id) is { } row) AnimationControl.weaponAudioName = row.AttackAudios ?? "";
        else LogUtils.Error("[HeroMgr] RefreshEquipMeshRenderer : Get null equipData when change Weapon Audio : ", id);
    }

    public void ShowBag(string bagName) => ShowOnly(bagObj, bagName);

    static void ShowOnly(SceneObject? holder, string name)
    {
        if (!holder.Alive()) return;
        // A name that no variant has hides them all.
        foreach (var variant in holder.Transform.Children) variant.Object.SetActive(variant.Name == name);
    }

    /// <summary>Whether loading that model would change nothing.</summary>
    public bool CheckIgnorLoadModel(string modelRes, bool isAvatar)
    {
        if (string.IsNullOrEmpty(BaseModelRes)) return false;
        // Empty cells don't count: 'a', '' and 'b' make two names, so LoadList must hold exactly
        // those two, neither with a BmpResId. Without names the model alone decides.
        var names = Array.FindAll(ModelCfg?.ItemNames ?? [], n => !string.IsNullOrEmpty(n));
        if (names.Length == 0) return BaseModelRes == modelRes;
        return names.Length == LoadList.Count && Array.TrueForAll(names, n => LoadList.GetValueOrDefault(n) is { BmpResId: null });
    }
}
