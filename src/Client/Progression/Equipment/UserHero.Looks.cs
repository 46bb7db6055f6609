using Mox.Share;
using static Mox.Manager.EQUIP_POS;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace common;

// What a hero wears, drawn on his unit. Clothes replace parts of the model; bag and weapon hang on it.
public partial class UserHero
{
    int tempWeaponItemId;

    /// <summary>The tool that he holds in place of his weapon; 0 for none.</summary>
    public int TempWeaponItemId => tempWeaponItemId;

    static BaseUnit? UnitById(ulong id) => GameDataMgr.Instance.GetPlayerUnit(id);
    static ItemConfig? Item(int id) => Rows.Found(ItemConfig.GetConfig((uint)id), id);

    /// <summary>For an empty position, the part that his job wears there.</summary>
    public string getEquipMeshNameById(int equipSlotItemId, EQUIP_POS pos)
    {
        if (equipSlotItemId >= 1) return Item(equipSlotItemId)?.ModelName ?? "";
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

    /// <summary>What wears his clothes. A beast has a "body" of its own, which no tunic may hide.</summary>
    static ModelSlot? Figure(BaseUnit unit) => unit.ClientData.ModelChanged ? null : unit.ModelSlot;

    /// <summary>Shows one position, whatever the model showed there before.</summary>
    public void RefreshEquipMeshRenderer(int equipSlotItemId, EQUIP_POS pos, ulong unitId)
    {
        if (UnitById(unitId) is not { } unit) return;
        var mesh = getEquipMeshNameById(equipSlotItemId, pos);
        if (pos == EQUIP_POS_BAG) unit.ShowBag(mesh);
        else if (pos == EQUIP_POS_WEAPON) unit.ShowWeapon(mesh, equipSlotItemId);
        else if (mesh == "") LogUtils.Error($"Item model doesn't exist, equipSlotItemId is: {equipSlotItemId}");
        else if (Figure(unit) is { } parts)
        {
            Bare(parts, pos);
            parts.activeSkinnedMeshRenderer(mesh, getEquipMeshMaterialNameById(equipSlotItemId));
        }
    }

    /// <summary>A model may come from the cache in somebody else's clothes.</summary>
    void Bare(ModelSlot parts, EQUIP_POS pos)
    {
        parts.inactiveSkinnedMeshRenderer(getEquipMeshNameById(0, pos));
        for (var i = 0; i < ItemConfig.count; i++)
            if (ConfigLoader.GetItemConfigByIndex(i) is { Categry: ItemCategryConstants.ItemCategry_2 } item && item.Type == (uint)pos)
                parts.inactiveSkinnedMeshRenderer(item.ModelName ?? "");
    }

    /// <summary>Switches one position. In bed and under the shower nothing changes: getting up redraws him whole.</summary>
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
            Figure(unit)?.changeSkinnedMeshRenderer(mesh, oldMesh, material);
            if (unitId == GameDataMgr.Instance.myId) EventConstants.MESSAGE_HERO_EQUIP_UPDATE_FOR_AVATAR.Send(new[] { mesh, oldMesh, material });
        }
    }

    /// <summary>He undresses, for the bed or the shower.</summary>
    public void ShowDefaultAvata()
    {
        if (Unit is not { } unit) return;
        foreach (var pos in Clothes)
            Figure(unit)?.changeSkinnedMeshRenderer(getEquipMeshNameById(0, pos), getEquipMeshNameById(GetEquipSlotItemId(pos), pos), "");
        unit.ShowBag("");
        unit.ShowWeapon("", 0);
    }

    /// <summary>Comes before <see cref="RefreshAllEquipMesh"/>, which dresses him again.</summary>
    public void HideDefaultAvata()
    {
        if (Unit is not { } unit) return;
        foreach (var pos in Clothes) Figure(unit)?.inactiveSkinnedMeshRenderer(getEquipMeshNameById(0, pos));
    }

    /// <summary>He takes a tool in place of his weapon.</summary>
    public void UpdateTempWeaponMeshRender(ulong unitId, int newItemId)
    {
        if (UnitById(unitId) is not { } unit || ItemConfig.GetConfig((uint)newItemId) is not { } tool || newItemId == tempWeaponItemId) return;
        // With another tool out, the weapon is not what the hand shows.
        if (newItemId != equipSlot6ItemId || tempWeaponItemId != 0) unit.ShowWeapon(tool.ModelName ?? "", newItemId);
        tempWeaponItemId = newItemId;
    }

    /// <summary>He takes his weapon again, unless he still gathers.</summary>
    /// <param name="isForceToRemove">Has no effect.</param>
    public void ResetWeaponMeshRender(ulong unitId, bool isForceToRemove)
    {
        if (tempWeaponItemId == 0 || UnitById(unitId) is not { } unit || unit.StateMachine.HasState(Row.GatherS)) return;
        if (tempWeaponItemId != equipSlot6ItemId) unit.ShowWeapon(getEquipMeshNameById(equipSlot6ItemId, EQUIP_POS_WEAPON), equipSlot6ItemId);
        tempWeaponItemId = 0;
    }

    /// <summary>The weapon decides which set of animations he moves by. One that the tables lack moves him as bare hands do.</summary>
    public void UpdateActionEquipId()
    {
        if (Unit is not { } unit) return;
        var weapon = equipSlot6ItemId >= 1 ? Item(equipSlot6ItemId) : null;
        unit.State.ActionEquipId = weapon == null ? 0 : Rows.Found(EquipConfig.GetConfig(weapon.RelatedId), weapon.RelatedId)?.ActionEquipId ?? 0;
        if (unit.StateMachine.HasState(Row.GatherS) || unit.StateMachine.HasState(Row.CastSkill)) IsChangeEquip = true;
        else if (!unit.IsDead) unit.AnimationControl.ResetAnimationCfg(false);
    }
}
