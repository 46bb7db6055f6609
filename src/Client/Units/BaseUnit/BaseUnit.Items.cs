using JqClient.Weapon;

namespace Mox.Units;

// The weapon, the bag and other parts that are attached to the model.
public partial class BaseUnit
{
    /// <summary>The row of the equipment table with the sound of fists.</summary>
    const uint BareHands = 10200000;

    /// <summary>The weapon and the bag; their children are the variants.</summary>
    public SceneObject? weaponObj, bagObj;

    void ItemLoadComplete()
    {
        ClearItemRes();
        foreach (var part in LoadList.Values)
            if (part is { LoadRes: { } item, LoadType: UnitResLoadData.LEFT_HAND or UnitResLoadData.RIGHT_HAND or UnitResLoadData.BACK })
                ItemLoadCallback(item, part.LoadType);
    }

    void ItemLoadCallback(SceneObject item, uint itemType)
    {
        item.SetActive(true);
        if (item.GetComponent<ItemSlot>() is not { } slot)
        {
            LogUtils.Warn($"{item}, which {ModelCfg!.Model} carries, needs an ItemSlot");
            // Every weapon needs an ItemSlot. The unit lists these, so that it can remove the old weapon when it gets a new one.
            slot = item.AddComponent<ItemSlot>();
        }
        foreach (var body in item.GetComponentsInChildren<RigidBody>(includeInactive: true)) BaseUnitUtils.ColliderSlotInit(body.Transform);
        ItemSlotList.Add(slot);
        ModelSlot!.shootPoint ??= slot.ShootPoint;
        ModelSlot.rendererList.AddRange(slot.RenderList);
        foreach (var renderer in slot.RenderList)
        {
            AddRenderPart(renderer);
            AddXrayPart(renderer);
        }

        if (itemType == UnitResLoadData.RIGHT_HAND) Hang(item.Transform, ModelSlot.handr, ModelCfg!.WeaponModelAngle);
        else if (itemType == UnitResLoadData.BACK) Hang(item.Transform, ModelSlot.back, ModelCfg!.BagModelAngle);
        else Hang(item.Transform, ModelSlot.handl, null);
    }

    /// <param name="angles">Null keeps the item's own rotation.</param>
    void Hang(Transform item, Transform? bone, Zr.Game.Vector3? angles)
    {
        item.SetParent(bone ?? ModelBox!.Transform, keepWorld: angles != null);
        item.LocalPosition = Vector3.Zero;
        if (angles != null) item.LocalEulerAngles = angles.Value;
    }

    void ClearItemRes()
    {
        foreach (var slot in ItemSlotList)
        {
            ModelSlot!.rendererList.RemoveAll(slot.RenderList.Contains);
            foreach (var renderer in slot.RenderList) RemoveRenderPart(renderer);
            // Shots start at the weapon's muzzle, which is removed with the weapon.
            if (ModelSlot.shootPoint == slot.ShootPoint) ModelSlot.shootPoint = null;
            if (slot.Alive()) slot.Object.Destroy();
        }
        ItemSlotList.Clear();
    }

    /// <summary>Whether a loaded part is already on the unit, rather than waiting for the other parts to load.</summary>
    bool IsWorn(SceneObject part) => part == ModelBox || ItemSlotList.Exists(slot => slot.Alive() && slot.Object == part);

    public void ShowWeaponBase(bool isShow) => weaponObj.OrNull()?.SetActive(isShow);

    /// <summary>Shows the weapon with that name and hides the others; attacks then sound like it. An empty name means bare hands.</summary>
    /// <param name="weaponID">The id of the weapon's item.</param>
    public void ShowWeapon(string weaponName, int weaponID)
    {
        ShowOnly(weaponObj, weaponName);
        var equipment = string.IsNullOrEmpty(weaponName) ? BareHands : ItemConfig.GetConfig((uint)weaponID)?.RelatedId;
        if (equipment is not { } id)
            LogUtils.Error("[HeroMgr] RefreshEquipMeshRenderer : Get null itemData when change Weapon Audio : ", weaponID);
        else if (EquipConfig.GetConfig(id) is not { } row)
            LogUtils.Error("[HeroMgr] RefreshEquipMeshRenderer : Get null equipData when change Weapon Audio : ", id);
        else AnimationControl.weaponAudioName = row.AttackAudios ?? "";
    }

    public void ShowBag(string bagName) => ShowOnly(bagObj, bagName);

    static void ShowOnly(SceneObject? holder, string name)
    {
        if (!holder.Alive()) return;
        foreach (var variant in holder.Transform.Children) variant.Object.SetActive(variant.Name == name);
    }

    /// <summary>Whether the unit already has that model, so that loading it would change nothing.</summary>
    public bool CheckIgnorLoadModel(string modelRes, bool isAvatar)
    {
        if (string.IsNullOrEmpty(BaseModelRes)) return false;
        var names = Array.FindAll(ModelCfg?.ItemNames ?? [], n => !string.IsNullOrEmpty(n));
        if (names.Length == 0) return BaseModelRes == modelRes;
        return names.Length == LoadList.Count && Array.TrueForAll(names, n => LoadList.GetValueOrDefault(n) is { BmpResId: null });
    }
}
