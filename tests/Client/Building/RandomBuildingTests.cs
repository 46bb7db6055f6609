extern alias server;
using common;
using Mox.Build;
using Mox.Game;
using Mox.Manager.Collision;
using Mox.Network;
using response;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Building;

/// <summary>
/// A player who does all sorts of things, fast. Answers come with the next frame, so everything he does within one frame
/// happens before the server has answered; and the server refuses what the client couldn't have known.
/// </summary>
public sealed class RandomBuildingTests : PlayedTests
{
    const int Rounds = 30, ActionsPerRound = 100;
    const string Stock = "1001,20;1002,20;1703,20;4101,2;4103,2;4104,1;4108,1";

    static readonly int[] Pieces = [40001, 40001, 40001, 40011, 40012, 40021, 40031], Furnishings = [4101, 4103, 4104, 4108];

    readonly Random dice = new(41);
    readonly HashSet<string> refusals = [];

    static BuildModeMgr Mode => BuildModeMgr.Instance;
    static PlayerItemManager Bag => PlayerItemManager.Instance;

    [Fact]
    public void After_thousands_of_actions_client_and_server_agree()
    {
        game.Prepare($$"""{ "Saved": { "Bag": { "Items": "{{Stock}};1000002" } } }""");
        game.WalkIn();
        for (var round = 0; round < Rounds; round++)
        {
            Open();
            for (var i = 0; i < ActionsPerRound; i++)
            {
                Act();
                if (dice.Next(3) == 0) game.Frame();
            }
            End(round % 5);
            game.Play(0.6);
            // Refusals are logged; nothing else may be.
            var faults = game.TakeFaults().ToLookup(fault => fault.StartsWith("Command Id", StringComparison.Ordinal) || fault.StartsWith("the server has refused", StringComparison.Ordinal));
            refusals.UnionWith(faults[true].Select(fault => fault.Split(" Error")[0]));
            Assert.Empty(faults[false]);
            AssertAgreement();
        }
        Open();
        Assert.Superset(new HashSet<string> { "Command Id: 161", "Command Id: 162", "Command Id: 165" }, refusals);
        Assert.True(game.Ask((_, me) => me.Account.Saved<House>().FurnitureMade) > 10);
    }

    void Open()
    {
        game.Play(0.6);
        // After a disconnection the player goes on building.
        if (!Mode.InBuildMode) game.Press(Key.B);
        game.Until("build mode", () => Mode.InBuildMode);
        game.Play(0.6);
    }

    void End(int how)
    {
        if (how == 0) game.LogInAgain();
        else if (how == 1)
        {
            game.OnServer((world, me) => world.Get<Fights>().Harm(me, 9999));
            game.Until("the end of build mode", () => !Mode.InBuildMode);
            PlayedGame.Data.SendData(new IntInfo(), (ClientRequestId)411);
            game.Until("the revival", () => PlayedGame.Data.myPlayerUnit is { IsDead: false } && Scenes.Find("Hud/Build") != null);
        }
        else Mode.Exit(true);
    }

    T Any<T>(IReadOnlyList<T> all) => all[dice.Next(all.Count)];

    /// <summary>A point in the first house or beside it, or on the open lot.</summary>
    Vector3 Somewhere() => (dice.Next(2) == 0 ? new Vector3(-2, 0, -2) : new Vector3(5, 0, -13)) + new Vector3(dice.NextSingle() * 7, 0, dice.NextSingle() * 8);

    static List<BuildingBase> Standing() => [.. FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values];

    void Act()
    {
        var held = Mode.InHand;
        switch (dice.Next(16))
        {
            case < 4:
                TakeNew();
                DragAndDrop();
                break;
            case 4: TakeNew(); break;
            case < 8: Choose(); break;
            case < 10: DragAndDrop(); break;
            case 10: Mode.RotateBuilding(); break;
            case 11: Mode.CancelBuild(); break;
            case 12 when held?.Thing is Furniture { userFurniture.furnitureId: > 0 and var id }: FurnitureMgr.Instance.UpgradeFurniture(id); break;
            case 12 when held != null && held.Thing is Mox.Build.Building: BuildingManager.Instance.SendUpgradeBuilding(held.Thing.GetBuildingId()); break;
            case 13 or 14:
                Mode.RemoveBuilding();
                Mode.TakeDrawing();
                Mode.TakeBuilding(0);
                break;
            // The player's things come and go without his doing.
            case 15:
                game.Ask((_, me) =>
                {
                    var isPoor = dice.Next(3) == 0;
                    Bags.Of(me).Items = string.Join(';', Bags.Of(me).Items.Split(';').Where(entry => entry != "" && !entry.Contains(',')).Concat(isPoor ? [] : [Stock]));
                    Bags.Tell(me);
                    return true;
                });
                TakeNew();
                DragAndDrop();
                break;
        }
    }

    void TakeNew()
    {
        Mode.CurBuildMode = Any([BUILD_MODE.BUILD_BUILDING, BUILD_MODE.BUILD_BUILDING, BUILD_MODE.BUILD_FURNITURE, BUILD_MODE.BUILD_FURNITURE, BUILD_MODE.BUILD_DRAWING]);
        Mode.CancelBuild();
        var middle = new Vector2(640, 360);
        if (Mode.CurBuildMode != BUILD_MODE.BUILD_DRAWING) Mode.StartBuild(Any(Mode.CurBuildMode == BUILD_MODE.BUILD_BUILDING ? Pieces : Furnishings), middle);
        else if (Bag.DrawingItems is [var plan, ..]) Mode.StartBuild(plan.m_ItemID, plan.m_EquipUUID, middle);
    }

    void Choose()
    {
        var (mode, kind) = Any([(BUILD_MODE.BUILD_BUILDING, typeof(Mox.Build.Building)), (BUILD_MODE.BUILD_FURNITURE, typeof(Furniture)), (BUILD_MODE.BUILD_DRAWING, typeof(BuildingBlueprint))]);
        Mode.CurBuildMode = mode;
        if (Standing().FindAll(thing => kind.IsInstanceOfType(thing) && thing.GetBuildingGO() != null) is not { Count: > 0 } things) return;
        Mode.Choose(Any(things) switch
        {
            Furniture furniture => new HeldFurniture(furniture),
            BuildingBlueprint drawing => new HeldDrawing(drawing),
            var piece => new HeldPiece((Mox.Build.Building)piece),
        });
    }

    void DragAndDrop()
    {
        Mode.Drag(Somewhere());
        Mode.Drop();
    }

    void AssertAgreement()
    {
        var (house, plans, items) = game.Ask((_, me) => (me.Account.Saved<House>(), me.Account.Saved<Plans>().LaidOut, Bags.Of(me).Items));
        Assert.Equal(
            house.Pieces.Select(at => Tell("piece", at.buildingId, at.itemId, at.x, at.z, at.side))
                .Concat(house.Furniture.Select(at => Tell("furniture", at.furnitureId, at.itemId, at.x, at.z, at.rotation)))
                .Concat(plans.Select(at => Tell("plan", at.buildingId, at.status, at.x, at.z, at.rotation))).Order(),
            Standing().Where(thing => thing is not BuildingBlueprint).Select(thing => thing is Furniture furniture ? Tell(furniture.userFurniture) : Tell(((Mox.Build.Building)thing).GetBuildingData))
                .Concat(Enumerable.Range(1, 9).Select(BuildingBlueprintMgr.Instance.GetDrawingById).OfType<BuildingBlueprint>().Select(plan => Tell(plan.BuidlingBlueprint))).Order());

        Assert.Equal(ItemCount.Parse(items).Select(line => (line.Item, line.Count)).Order(),
            Bag.PackItems.Where(stack => stack.m_ItemCategry is not (2 or 7)).DistinctBy(stack => stack.m_ItemID).Select(stack => (stack.m_ItemID, stack.m_ItemTotalCount)).Order());
        Assert.Equal(items.Split(';').Count(entry => entry.StartsWith("100000", StringComparison.Ordinal)), Bag.DrawingItems.Count);

        // Every piece is seen where it stands, and nothing else is seen or in the way.
        var shown = Standing().FindAll(thing => thing is not BuildingBlueprint);
        Assert.All(shown, thing => Assert.Equal(PlaceOf(thing), thing.GetBuildingGO()?.Transform.Position));
        Assert.Equal(shown.Count, PlayedGame.Data.FurnitureLayer.Transform.Children.Count(model => int.TryParse(model.Name, out _) && model.Children.Any(part => part.Object.Tag != "Drawing" && part.Name == "body")));
        var solid = shown.Where(thing => thing is not BuildingFloor && thing.GetItemId() != 4108).Select(PlaceOf).Select(at => (at.X, at.Z));
        Assert.Equal(solid.Order(), CollisionManager.Instance.Standing.Where(shape => shape.GlobalId is < UnitIds.FirstGrowing or > uint.MaxValue and < 1UL << 33)
            .Select(shape => (shape.Position.X, shape.Position.Z)).Order());
        for (var x = -2; x <= 8; x++)
            for (var z = -7; z <= 5; z++)
                Assert.Equal(game.Ask((world, _) => new HomePlan(world.Rules, house).ItemAt(x, z, 1)), BuildingManager.Instance.GetBuildingByGrid(x, z, BUILDING_SIDE.FRONT)?.GetItemId() ?? 0);
    }

    static Vector3 PlaceOf(BuildingBase thing) => thing switch
    {
        Furniture { userFurniture: var at } => Mox.Utils.BuildingUtils.GetWorldPointByGridPt(at.x, at.z, at.itemId, at.rotation),
        Mox.Build.Building { GetBuildingData: var at } piece => piece.GetPosition(at.x, at.z, (BUILDING_SIDE)at.side),
        _ => default,
    };

    static string Tell(string kind, params int[] numbers) => $"{kind} {string.Join(' ', numbers)}";
    static string Tell(PlayerBuilding at) => Tell("piece", at.buildingId, at.itemId, at.x, at.z, at.side);
    static string Tell(UserFurniture at) => Tell("furniture", at.furnitureId, at.itemId, at.x, at.z, at.rotation);
    static string Tell(PlayerBluePrintsBuilding at) => Tell("plan", at.buildingId, at.status, at.x, at.z, at.rotation);
}
