using System.Linq;
using common;
using Mox.Game;
using Mox.GUI;
using Mox.Network;

namespace Mox.Build;

// What the panels do with the thing in the player's hand.
partial class BuildModeMgr
{
    Held? held;

    internal Held? InHand => held;
    int _itemId => held?.Thing.GetItemId() ?? 0;

    /// <summary>A new piece or furniture comes out of the list, at a point of the screen.</summary>
    public void StartBuild(int itemId, Vector2 gesturePos)
    {
        LogUtils.Debug("StartBuild");
        if (itemId == _itemId) return;
        CancelBuild();
        var point = GetFloorHitPt(new Vector3(gesturePos, 0));
        held = CurBuildMode switch
        {
            BUILD_MODE.BUILD_BUILDING => HeldPiece.New(itemId, point),
            BUILD_MODE.BUILD_FURNITURE => HeldFurniture.New(itemId, point),
            _ => null,
        };
        if (held == null) return;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DRAG);
        PlayerItemManager.Instance.RemoveItem(itemId);
    }

    public void StartBuild(int itemId, int equipUUID, Vector2 gesturePos)
    {
        LogUtils.Debug("StartBuild Drawing");
        if (itemId == _itemId) return;
        CancelBuild();
        if (CurBuildMode == BUILD_MODE.BUILD_DRAWING) held = HeldDrawing.New(itemId, equipUUID, GetFloorHitPt(new Vector3(gesturePos, 0)));
    }

    /// <summary>The server has yet to be asked for what is in the hand.</summary>
    public bool HoldsNew => held is { IsNew: true };

    /// <summary>What is in the hand goes to the place nearest to the hero where it may stand.</summary>
    public void BringToHero()
    {
        const int Reach = 5;
        if (held == null || Data.myPlayerUnit is not { } hero) return;
        var steps = Enumerable.Range(-Reach, 2 * Reach + 1);
        var around = from x in steps from z in steps where (x, z) != (0, 0) orderby x * x + z * z select new Vector3(x, 0, z) * GameConfig.GridLength;
        foreach (var way in around)
        {
            held.MoveTo(hero.LocalPosition + way);
            if (held.Fits) return;
        }
        held.MoveTo(hero.LocalPosition);
    }

    /// <param name="state">The <see cref="FURNITURE_PLACE_STATE"/> in which the caller believes it to be.</param>
    public void DoBuild(int itemId, int state)
    {
        LogUtils.Debug("DoBuild");
        if (itemId == _itemId) held?.Place(state);
    }

    public void RotateBuilding()
    {
        LogUtils.Debug("RotateBuild");
        held?.Rotate();
    }

    /// <summary>What was moved goes back to its place, what is new into the list.</summary>
    public void CancelBuild()
    {
        LogUtils.Debug("CancelBuild");
        held?.Cancel();
        AfterTakeFurniture();
    }

    public void CancelBuildByError()
    {
        EventConstants.BC_MESSAGE_CANCEL_BUILD.Send();
        CancelBuild();
    }

    /// <summary>The hand is empty.</summary>
    public void AfterTakeFurniture()
    {
        PanelManager.Close(PanelId.BUILDING_MENU);
        held = null;
    }

    /// <summary>The server has taken it back, or refused it. By then the player may have something else in his hand.</summary>
    internal void Forget(BuildingBase thing)
    {
        if (Holds(thing)) AfterTakeFurniture();
    }

    internal bool Holds(BuildingBase thing) => held?.Thing == thing;

    public void RemoveBuilding() => (held as HeldPiece)?.TakeBack();
    public void TakeDrawing() => (held as HeldDrawing)?.Drawing.TakeBuild();
    /// <param name="Type">Of its item: a chest or a workbench must be empty.</param>
    public void TakeBuilding(int Type) => (held as HeldFurniture)?.TakeBack((FurnitureType)Type);

    public void Repair(string buildGlobalIdStr)
    {
        if (long.Parse(buildGlobalIdStr, System.Globalization.CultureInfo.InvariantCulture) is > 0 and var id)
            Data.SendData(new LongInfo { value = id }, ClientRequestId.REPAIR_GENERAL_BUILDING);
    }
}
