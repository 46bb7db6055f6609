using System;
using System.Linq;
using System.Numerics;
using Mox.Build;
using Mox.Game;
using Mox.Manager;
using Nerrin.Driving;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Client.Tests.Building;

public sealed class BuildModeTests : IDisposable
{
    const int Floor = 40001, Wall = 40011, Shed = 40701, Wood = 1001;

    readonly PlayedGame game = new();

    static BuildModeMgr Mode => BuildModeMgr.Instance;
    static BuildingManager House => BuildingManager.Instance;
    static BuildingBlueprintMgr Drawings => BuildingBlueprintMgr.Instance;

    public BuildModeTests()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,3;1000002" } } }""");
        game.WalkIn();
        game.WalkTo(new Vector3(5.2f, 0, -10.6f));
        Open();
    }

    public void Dispose() => game.Dispose();

    void Open()
    {
        game.Press(Key.B);
        game.Until("list", () => Mode.InBuildMode && Scenes.Find("BuildList/Ware1") != null);
        game.Play(0.6);
    }

    void DragOut(int ware, float x, float z)
    {
        game.Grab(game.Reach($"BuildList/Ware{ware}"));
        game.MoveMouse(Driver.OnScreen(new Vector3(x, 0, z)));
        game.Drop();
        game.Play(0.2);
    }

    [Theory]
    [InlineData(1, 7.9f, -5.3f, "can't stand here")] // the well
    [InlineData(2, 9, -9.8f, "can't stand here")] // a wall without a floor
    public void What_may_not_stand_there_is_told_and_costs_nothing(int ware, float x, float z, string tip)
    {
        var before = game.Account("Saved.House")!.ToJsonString();
        DragOut(ware, x, z);
        game.UntilText(tip);
        Assert.Equal(before, game.Account("Saved.House")!.ToJsonString());
        Assert.Equal(3, PlayerItemManager.Instance.GetItem(Wood)!.m_ItemTotalCount);
        Assert.Null(PlayedGame.Data.FurnitureLayer.Transform.FindChild("0"));
    }

    [Fact]
    public void The_server_knows_the_scenery_too()
    {
        new BuildingFloor(new response.PlayerBuilding { itemId = Floor, hp = -1, x = 4, z = -2 }).DoBuild();
        game.UntilFault("Error Code: 1005");
        Assert.Equal(9, House.GetBuildingCount(Floor));
    }

    [Fact]
    public void A_turned_blueprint_counts_what_is_built_in_it_and_comes_back_into_the_bag()
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Press(Key.R);
        game.Until("turn", () => Drawings.GetCurBuildBlueprint()?.LastRotation == 90);
        game.Click("BuildList/House");
        DragOut(1, 9, -13);
        DragOut(2, 9, -13.8f);
        DragOut(2, 9.8f, -13);
        game.UntilText("Not enough: Wood");
        var plan = Drawings.GetCurBuildBlueprint()!;
        Assert.Equal([1, 1, 0], new[] { Floor, Wall, 40021 }.Select(item => plan.NeedConditions[item].OwnCnt));

        game.Click("BuildList/Plans");
        game.Click(new Vector3(9, 0.8f, -9));
        game.Click("BuildMenu/TakeBack");
        game.Until("plan in the bag", () => PlayerItemManager.Instance.DrawingItems is [{ m_ItemID: Shed }]);
        Assert.Null(Drawings.GetCurBuildBlueprint());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_blueprint_that_the_server_finishes_or_removes_leaves_the_hand(bool finished)
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Find("BuildMenu/Turn");
        var lying = Drawings.GetCurBuildBlueprint()!.BuidlingBlueprint;
        if (finished) Drawings.UpdateBlueprintBuildingInfo(new() { buildingId = lying.buildingId, unitId = lying.unitId, x = lying.x, z = lying.z, status = 1 });
        else Drawings.RemoveBlueprintBuildingInfo(lying.buildingId);
        Assert.Null(Mode.InHand);
        Assert.False(PanelManager.IsPanelOpened(Mox.GUI.PanelId.BUILDING_MENU));
    }

    [Fact]
    public void A_line_that_is_cut_in_the_middle_of_a_drag_ends_the_mode_which_can_be_entered_again()
    {
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -9)));
        game.LogInAgain();
        game.Drop();
        Assert.False(Mode.InBuildMode);
        game.Find("Hud/Build");
        game.WalkTo(new Vector3(5, 0, -10));
        Open();
        DragOut(1, 9, -9);
        Assert.Equal(10, House.GetBuildingCount(Floor));
    }
}
