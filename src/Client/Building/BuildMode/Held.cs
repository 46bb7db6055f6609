namespace Mox.Build;

/// <summary>A thing that the player holds in build mode. Each kind is dragged, dropped and saved in its own way.</summary>
abstract class Held
{
    public const int Dropped = 1, ModeChanged = 3;
    public const uint CannotStand = 1005, Damaged = 1013;

    const string CanBeRepaired = "1000364", IsInTheWay = "1000367";

    public abstract BuildingBase Thing { get; }
    /// <summary>The mode in which the player can pick up this kind of thing.</summary>
    public abstract BUILD_MODE Mode { get; }

    public bool IsNew => Thing.IsNew;

    public static Held Of(BuildingBase thing) => thing switch
    {
        Building piece => new HeldPiece(piece),
        Furniture furniture => new HeldFurniture(furniture),
        _ => new HeldDrawing((BuildingBlueprint)thing),
    };

    public abstract void Select();
    /// <summary>Shows the thing elsewhere, without saving that.</summary>
    public void MoveTo(Vector3 floorPoint) => Show(At = floorPoint);
    /// <summary>The point on the floor where the thing was last moved.</summary>
    public Vector3 At { get; private set; }
    /// <summary>Where a new thing waits in the player's hand between two drags or clicks; null if he has just dragged it out of the list.</summary>
    public Vector3? Rest;
    protected abstract void Show(Vector3 floorPoint);
    /// <summary>Whether the thing may stand where it is shown. The player isn't told why not.</summary>
    public abstract bool Fits { get; }
    public abstract IEnumerable<Spot> Ground { get; }
    public virtual void Rotate() { }
    /// <summary>Whether the player may drop the thing here; if not, he has been told why.</summary>
    public abstract bool MayBeDropped();
    /// <summary>Asks the server to place a new thing, if it may stand where it is.</summary>
    public abstract void Place(int state);
    /// <summary>Tells the server where a thing was moved to, if it may stand there.</summary>
    public abstract void Save(int reason);
    public abstract void Cancel();

    /// <summary>Tells the player why something can't be done. Always returns false, so that a check can return it.</summary>
    public static bool Tip(uint errorCode)
    {
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.AddBillBoardMsg(errorCode);
        return false;
    }

    /// <summary>A ruin is easily overlooked. When the player drops a new thing on one, he is told that it can be repaired.</summary>
    protected static bool IsFree(BuildingBase? inTheWay) => inTheWay?.NeedRepair() != true || Tip(CanBeRepaired);

    /// <summary>Tells the player why the thing can't stand here. If that is because of somebody or something, it is named.</summary>
    protected bool TipWhyNot()
    {
        var names = from spot in Ground where !spot.IsFree let cell = CellAt(spot.Middle) select Data.GetNpcOn(cell.X, cell.Z)?.ClientData.Name ?? NameOfThingOn(cell.X, cell.Z);
        return names.FirstOrDefault(name => name != null) is { } inTheWay ? Tip(IsInTheWay, inTheWay) : Tip(CannotStand);
    }

    /// <summary>The name of what keeps this kind of thing off the cell; null if the player can see that for himself.</summary>
    protected virtual string? NameOfThingOn(int x, int z) => null;

    public static bool Tip(string text, params string[] values)
    {
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.LuaAddBillBoardMsg(LanguageString.GetLang(text, values));
        return false;
    }

    public static bool TipAbout(int itemId, string text) =>
        ItemConfig.GetConfig((uint)itemId) is { } item && Tip(text, LanguageString.GetLang(item.Name));

    protected static (int X, int Z) CellAt(Vector3 floorPoint) => BuildingUtils.GetGridPtFromHitPt(floorPoint) is var cell ? ((int)cell.X, (int)cell.Z) : default;
}
