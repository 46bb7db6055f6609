using static Mox.Build.BUILDING_STATE;

namespace Mox.Build;

// What pieces of the house and furniture have in common when they are damaged.
partial class BuildingBase
{
    /// <summary>Stands for full hit points, until the thing is damaged for the first time.</summary>
    protected const int Unhurt = -1;

    protected BUILDING_STATE StateAt(int hp)
    {
        if (hp == Unhurt) return BUILDING_STATE_NORMAL;
        if (hp == 0) return BUILDING_STATE_DESTROYED;
        if (hp >= GetHpMax()) return BUILDING_STATE_NORMAL;
        return hp > GetHpMax() * (GeneralRow?.HurtedPercent ?? 0) ? BUILDING_STATE_INJURED : BUILDING_STATE_DAMAGED;
    }

    /// <param name="plain">The model to use when the row names none. That is logged, together with the kind.</param>
    protected string ModelAt(BUILDING_STATE state, string kind, string plain)
    {
        var row = GeneralRow;
        if (state == BUILDING_STATE_DESTROYED && !string.IsNullOrEmpty(row?.ObjDestroyMod)) return row.ObjDestroyMod;
        if (!string.IsNullOrEmpty(row?.ObjMod)) return row.ObjMod;
        LogUtils.Error($"{kind} model is null : ", GetItemId());
        return plain;
    }

    /// <summary>Shows another model. An open menu closes, since it hangs on the old one.</summary>
    protected void ChangeModel(string model, bool hasMenu)
    {
        if (IsShowing(model)) return;
        if (hasMenu) PanelManager.Close(GUI.PanelId.BUILDING_MENU);
        ShowModel(model);
    }

    protected Dictionary<int, int>? RepairPrice()
    {
        if (GeneralRow is not { } row || ItemCounts.Parse(row.FixMaterial) is not { Count: > 0 } materials) return null;
        // Each portion of the materials restores the same share of the hit points.
        var portions = (int)MathF.Ceiling((GetHpMax() - GetHp()) / (float)GetHpMax() / row.FixPercent);
        if (portions <= 0) return null;
        var needed = new Dictionary<int, int>();
        foreach (var (id, count) in materials) needed[id] = needed.GetValueOrDefault(id) + count * portions;
        return needed;
    }
}
