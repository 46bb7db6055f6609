using static Mox.Build.BUILDING_STATE;

namespace Mox.Build;

// The hit points give an object's state (whole, damaged, ruined), and the state gives its model. Blueprints have no hit points.
partial class BuildingBase
{
    /// <summary>The hit points in the server's record, or <see cref="GeneralBuildingConfig.Unharmed"/>.</summary>
    private protected virtual int RecordedHp => 0;
    private protected virtual string PlainModel => "";

    public int GetHp() => RecordedHp == GeneralBuildingConfig.Unharmed ? GetHpMax() : RecordedHp;
    public int GetHpMax() => (int)(GeneralRow?.Durability ?? 1);
    public bool NeedRepair() => GetHp() < GetHpMax();

    /// <summary>Whether the object is whole enough to be used.</summary>
    public bool CanWork() => GeneralRow?.Works(RecordedHp) == true;

    /// <summary>Whether the object stops walkers. Some can be walked over when they lie in ruins.</summary>
    internal bool IsSolid => RecordedHp != 0 || GeneralRow?.RemoveCollision != true;

    public BUILDING_STATE GetBuildingStateByHp(int hp)
    {
        if (hp == GeneralBuildingConfig.Unharmed) return BUILDING_STATE_NORMAL;
        if (hp == 0) return BUILDING_STATE_DESTROYED;
        if (hp >= GetHpMax()) return BUILDING_STATE_NORMAL;
        return hp > GetHpMax() * (GeneralRow?.HurtedPercent ?? 0) ? BUILDING_STATE_INJURED : BUILDING_STATE_DAMAGED;
    }

    public string GetModelNameByState(BUILDING_STATE state)
    {
        var row = GeneralRow;
        if (state == BUILDING_STATE_DESTROYED && !string.IsNullOrEmpty(row?.ObjDestroyMod)) return row.ObjDestroyMod;
        if (!string.IsNullOrEmpty(row?.ObjMod)) return row.ObjMod;
        LogUtils.Error($"item {GetItemId()} needs an 'ObjMod' in the table Building or Furniture");
        return PlainModel;
    }

    /// <summary>Called after every change of the record. An object without a row in the tables stays as it is.</summary>
    public void CheckState()
    {
        if (GeneralRow is not { } row) return;
        var (old, state) = (_buildingState, GetBuildingStateByHp(RecordedHp));
        _buildingState = state;
        if (state == BUILDING_STATE_DESTROYED && old is BUILDING_STATE_NORMAL or BUILDING_STATE_INJURED)
            CoroutineMgr.Instance.StartCoroutine(AddBuildingDestroyEffectCoroutine(row.ObjBrokenMod));
        if (state != old && (state == BUILDING_STATE_NORMAL || old == BUILDING_STATE_NORMAL))
        {
            OnDamagedOrRepaired();
            EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(GetGlobalId());
        }
        ShowModel(GetModelNameByState(state));
    }

    /// <summary>Whether the hero could do anything with it now: use it, or repair it with what is in his bag.</summary>
    internal virtual bool IsOfUse => CanWork() || PlayerItemManager.Instance.Has(GetRepairNeedItems());

    /// <summary>Called when the object is no longer whole, or whole again.</summary>
    private protected virtual void OnDamagedOrRepaired() { }

    /// <summary>What a repair costs: item ids with counts. Null when there is nothing to repair.</summary>
    public Dictionary<int, int>? GetRepairNeedItems()
    {
        if (GeneralRow is not { } row || ItemCounts.Parse(row.FixMaterial) is not { Count: > 0 } materials) return null;
        var portions = row.PortionsToRepair(RecordedHp);
        if (portions <= 0) return null;
        var needed = new Dictionary<int, int>();
        foreach (var (id, count) in materials) needed[id] = needed.GetValueOrDefault(id) + count * portions;
        return needed;
    }
}
