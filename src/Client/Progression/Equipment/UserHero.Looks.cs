using static Mox.Manager.EQUIP_POS;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace common;

// Shows the hero's equipment on his unit. Clothes replace parts of the model; bag and weapon are attached to it.
public partial class UserHero
{
    int tempWeaponItemId;

    /// <summary>The tool that the hero holds in place of his weapon; 0 for none.</summary>
    public int TempWeaponItemId => tempWeaponItemId;

    static BaseUnit? UnitById(ulong id) => Data.GetPlayerUnit(id);
    static ItemConfig? Item(int id) => Rows.Found(ItemConfig.GetConfig((uint)id), id);

    /// <summary>The endings of the names of hair and jackets, one for each set of colours. The jacket without an ending is red, as in the game's artwork.</summary>
    static readonly string[] dyes = ["", " 2", " 3", " 4"];

    /// <summary>
    /// A hero's colours depend on his player's number, so that he looks the same to everybody. The first player is red, and any sixteen in a row look different.
    /// </summary>
    string Dye(EQUIP_POS pos)
    {
        var number = (ulong)userId - 1;
        return pos switch
        {
            EQUIP_POS_CLOTHES => dyes[number % 4],
            EQUIP_POS_HAT => dyes[(number + number / 4) % 4],
            _ => "",
        };
    }

    /// <summary>
    /// The name of the model part for an item; for an empty position, the part that the hero's job wears there. Hair, jackets and the hats that let hair show come in
    /// the hero's colours, if the model has them.
    /// </summary>
    public string getEquipMeshNameById(int equipSlotItemId, EQUIP_POS pos)
    {
        var part = equipSlotItemId < 1 ? Plain(pos) : Item(equipSlotItemId)?.ModelName ?? "";
        return Unit?.ModelSlot.OrNull()?.HasPart(part + Dye(pos)) == true ? part + Dye(pos) : part;
    }

    /// <summary>The part that the hero's job wears at a position, before it is dyed.</summary>
    string Plain(EQUIP_POS pos)
    {
        if (Array.IndexOf(Clothes, pos) < 0 || Job is not { } job) return "";
        var model = Rows.Found(GeneralModelConfig.GetConfig(job.ModelId), job.ModelId);
        return pos switch
        {
            EQUIP_POS_HAT => model?.DefaultHeadMesh,
            EQUIP_POS_CLOTHES => model?.DefaultBodyMesh,
            EQUIP_POS_TROUSERS => model?.DefaultLegMesh,
            _ => model?.DefaultFootMesh,
        } ?? "";
    }

    public string getEquipMeshMaterialNameById(int equipSlotItemId) => equipSlotItemId < 1 ? "" : Item(equipSlotItemId)?.ModelMaterial ?? "";

    public void RefreshAllEquipMesh(ulong unitId)
    {
        foreach (var pos in Worn) RefreshEquipMeshRenderer(GetEquipSlotItemId(pos), pos, unitId);
    }

    /// <summary>The model that wears the hero's clothes. Null while he is an animal, since clothes would hide its body.</summary>
    static ModelSlot? DressedModel(BaseUnit unit) => unit.ClientData.ModelChanged ? null : unit.ModelSlot;

    /// <summary>Shows what the hero wears at one position, whatever the model showed there before.</summary>
    public void RefreshEquipMeshRenderer(int equipSlotItemId, EQUIP_POS pos, ulong unitId)
    {
        if (UnitById(unitId) is not { } unit) return;
        var mesh = getEquipMeshNameById(equipSlotItemId, pos);
        if (pos == EQUIP_POS_BAG) unit.ShowBag(mesh);
        else if (pos == EQUIP_POS_WEAPON) unit.ShowWeapon(mesh, equipSlotItemId);
        else if (mesh == "") LogUtils.Error($"Item model doesn't exist, equipSlotItemId is: {equipSlotItemId}");
        else if (DressedModel(unit) is { } parts)
        {
            HideClothes(parts, pos);
            parts.activeSkinnedMeshRenderer(mesh, getEquipMeshMaterialNameById(equipSlotItemId));
        }
    }

    /// <summary>Hides everything that the model may show at a position. A cached model may still wear another hero's clothes.</summary>
    void HideClothes(ModelSlot parts, EQUIP_POS pos)
    {
        foreach (var dye in dyes) parts.inactiveSkinnedMeshRenderer(Plain(pos) + dye);
        foreach (var item in ItemConfig.All)
            if (item.Categry == ItemCategryConstants.ItemCategry_2 && item.Type == (uint)pos)
                foreach (var dye in dyes) parts.inactiveSkinnedMeshRenderer(item.ModelName + dye);
    }

    /// <summary>Replaces what the hero wears at one position. In bed and under the shower he isn't dressed until he gets up.</summary>
    public void UpdateEquipMeshRenderer(int newEquipSlotItemId, int oldEquipSlotItemId, EQUIP_POS pos, ulong unitId)
    {
        if (newEquipSlotItemId == oldEquipSlotItemId || UnitById(unitId) is not { StateMachine: { } states } unit) return;
        if (states.HasState(Row.Shower) || states.HasState(Row.Sleep)) return;
        var (mesh, oldMesh) = (getEquipMeshNameById(newEquipSlotItemId, pos), getEquipMeshNameById(oldEquipSlotItemId, pos));
        if (pos == EQUIP_POS_BAG) unit.ShowBag(mesh);
        else if (pos == EQUIP_POS_WEAPON)
        {
            var worksWithIt = states.HasState(Row.GatherS) && tempWeaponItemId != 0 && oldEquipSlotItemId == tempWeaponItemId;
            if (!worksWithIt) unit.ShowWeapon(mesh, newEquipSlotItemId);
        }
        else if (mesh == "") LogUtils.Error($"Item model doesn't exist, newEquipSlotItemId is: {newEquipSlotItemId}");
        else if (oldMesh == "") LogUtils.Error($"Item model doesn't exist, oldEquipSlotItemId is: {oldEquipSlotItemId}");
        else
        {
            var material = getEquipMeshMaterialNameById(newEquipSlotItemId);
            DressedModel(unit)?.changeSkinnedMeshRenderer(mesh, oldMesh, material);
            if (unitId == Data.myId) EventConstants.MESSAGE_HERO_EQUIP_UPDATE_FOR_AVATAR.Send(new[] { mesh, oldMesh, material });
        }
    }

    /// <summary>Undresses the hero for the bed or the shower.</summary>
    public void ShowDefaultAvata()
    {
        if (Unit is not { } unit) return;
        foreach (var pos in Clothes)
            DressedModel(unit)?.changeSkinnedMeshRenderer(getEquipMeshNameById(0, pos), getEquipMeshNameById(GetEquipSlotItemId(pos), pos), "");
        unit.ShowBag("");
        unit.ShowWeapon("", 0);
    }

    /// <summary>Hides the bare body of <see cref="ShowDefaultAvata"/>. <see cref="RefreshAllEquipMesh"/> has to dress the hero next.</summary>
    public void HideDefaultAvata()
    {
        if (Unit is not { } unit) return;
        foreach (var pos in Clothes) DressedModel(unit)?.inactiveSkinnedMeshRenderer(getEquipMeshNameById(0, pos));
    }

    /// <summary>Puts a tool into the hero's hand in place of his weapon.</summary>
    public void UpdateTempWeaponMeshRender(ulong unitId, int newItemId)
    {
        if (UnitById(unitId) is not { } unit || ItemConfig.GetConfig((uint)newItemId) is not { } tool || newItemId == tempWeaponItemId) return;
        // If the tool is the hero's own weapon and he holds no other tool, it is already in his hand.
        if (newItemId != equipSlot6ItemId || tempWeaponItemId != 0) unit.ShowWeapon(tool.ModelName ?? "", newItemId);
        tempWeaponItemId = newItemId;
    }

    /// <summary>Puts the weapon back into the hero's hand, unless he is still gathering.</summary>
    /// <param name="isForceToRemove">Has no effect.</param>
    public void ResetWeaponMeshRender(ulong unitId, bool isForceToRemove)
    {
        if (tempWeaponItemId == 0 || UnitById(unitId) is not { } unit || unit.StateMachine.HasState(Row.GatherS)) return;
        if (tempWeaponItemId != equipSlot6ItemId) unit.ShowWeapon(getEquipMeshNameById(equipSlot6ItemId, EQUIP_POS_WEAPON), equipSlot6ItemId);
        tempWeaponItemId = 0;
    }

    /// <summary>Chooses the hero's animations by his weapon. If the weapon isn't in the tables, he moves as if he had bare hands.</summary>
    public void UpdateActionEquipId()
    {
        if (Unit is not { } unit) return;
        var weapon = equipSlot6ItemId >= 1 ? Item(equipSlot6ItemId) : null;
        unit.State.ActionEquipId = weapon == null ? 0 : Rows.Found(EquipConfig.GetConfig(weapon.RelatedId), weapon.RelatedId)?.ActionEquipId ?? 0;
        if (unit.StateMachine.HasState(Row.GatherS) || unit.StateMachine.HasState(Row.CastSkill)) IsChangeEquip = true;
        else if (!unit.IsDead) unit.AnimationControl.ResetAnimationCfg(true);
    }
}
