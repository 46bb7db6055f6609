using Mox.GUI;
using Mox.Language;

namespace Mox.Build;

/// <summary>What the player has in his hand in build mode. Each kind of thing is dragged, dropped and saved in its own way.</summary>
abstract class Held
{
    /// <summary>Why it is saved.</summary>
    public const int Dropped = 1, ModeChanged = 3;
    /// <summary>Error codes.</summary>
    public const uint CannotStand = 1005, Damaged = 1013;

    const string CanBeRepaired = "1000364";

    public abstract BuildingBase Thing { get; }
    /// <summary>Of its box.</summary>
    public abstract string Tag { get; }

    /// <summary>The server has not numbered it yet.</summary>
    public bool IsNew => Thing.GetBuildingId() == 0;

    /// <summary>It was tapped: frame and menu show.</summary>
    public abstract void Select();
    public abstract void MoveTo(Vector3 floorPoint);
    /// <summary>It may stand where it is shown; nothing is told.</summary>
    public abstract bool Fits { get; }
    /// <summary>What it covers where it is shown.</summary>
    public abstract IEnumerable<Spot> Ground { get; }
    public virtual void Rotate() { }
    /// <summary>If not, it has told the player why.</summary>
    public abstract bool MayBeDropped();
    /// <summary>Asks the server for it, if it may stand where it is.</summary>
    public abstract void Place(int state);
    /// <summary>Asks the server for its new place, if it was moved to a good one.</summary>
    public abstract void Save(int reason);
    public abstract void Cancel();

    /// <summary>All three return false, as the answer to "may it?".</summary>
    public static bool Tip(uint errorCode)
    {
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.AddBillBoardMsg(errorCode);
        return false;
    }

    /// <summary>A ruin hardly shows. Who drops a new one on it wants it repaired.</summary>
    protected static bool IsFree(BuildingBase? inTheWay) => inTheWay?.NeedRepair() != true || Tip(CanBeRepaired);

    public static bool Tip(string text, params string[] values)
    {
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.LuaAddBillBoardMsg(LanguageString.GetLang(text, values));
        return false;
    }

    public static bool TipAbout(int itemId, string text) =>
        ItemConfig.GetConfig((uint)itemId) is { } item && Tip(text, LanguageString.GetLang(item.Name));

    protected static (int X, int Z) CellAt(Vector3 floorPoint) => BuildingUtils.GetGridPtFromHitPt(floorPoint) is var cell ? ((int)cell.X, (int)cell.Z) : default;
}
