/*
 * Holds the steps by which the table in State.All brings a hero into each state. Most helpers move
 * him with StandAt, then press keys or call the client's managers directly, and wait until the
 * game shows the result. What he needs but lacks is given to him on the server. Furniture and
 * positions fit the account that Row prepares, so the two have to change together.
 */
extern alias server;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Combinations;

// How the hero gets into each state.
partial record State
{
    /// <summary>
    /// Bed is an item's id, while Chest and Workbench are the furnitureId of single pieces in Row's
    /// account. They go to different lookups and can't be exchanged.
    /// </summary>
    const int Sentry = 10702001, Bed = 4105, Chest = 7, Workbench = 8, Wood = 1001;
    const uint Bert = 101;
    const string Crate = "Old Bert's tools";

    static GameDataMgr Data => PlayedGame.Data;
    static PlayerUnit Hero => Driver.Hero;

    /// <summary>
    /// Leaves the key down, so the state goes on while the wish is played. Cell releases all keys
    /// before it tests whether the hero is free.
    /// </summary>
    static void Keep(PlayedGame game, Key key)
    {
        Keys.Feed(key, true);
        game.Frame();
    }

    /// <summary>
    /// Without a second key the window stays open, for the caller to close in another way.
    /// </summary>
    static void OpenAndClose(PlayedGame game, Key open, Key close = Key.None)
    {
        game.Press(open);
        game.Play(1);
        if (close != Key.None) game.Press(close);
    }

    static void GoToTrees(PlayedGame game)
    {
        game.StandAt(new(13.2f, 0, -12.5f));
        game.Play(0.5);
    }

    /// <summary>
    /// Puts him 1.5 short of the resource and on the ground: one at (10, 2, 8) gives (10, 0, 6.5).
    /// </summary>
    static void GoTo(PlayedGame game, string resource) =>
        game.StandAt((Driver.Resource(resource)._objTransform!.Position - Vector3.UnitZ * 1.5f) with { Y = 0 });

    static void Click(PlayedGame game, string resource) => game.Click(Driver.Resource(resource)._objTransform!.Position + Vector3.UnitY * 0.5f);

    /// <summary>
    /// The hero stops at a distance, because the state is an Errand and has to last until the wish
    /// comes.
    /// </summary>
    static void GoToBert(PlayedGame game)
    {
        game.StandAt(new(-1, 0, -14));
        game.Play(0.5);
        TouchPickMgr.Instance.OnHitNpc(GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value.Pid);
    }

    /// <summary>Gives the player time to see the crate: a window that opens while E is held takes no keys at first.</summary>
    static void OpenCrate(PlayedGame game, string crate = Crate)
    {
        game.Search(crate);
        game.Play(0.5);
    }

    static void Open(PlayedGame game, int furniture, float x, float z)
    {
        game.StandAt(new(x, 0, z));
        // E acts on the furniture chosen at that moment, so the right piece must be chosen first.
        game.Until("its ring", () => GatherMgr.Instance.CurrentOptFurnitureId == furniture);
        game.Press(Key.E);
    }

    static void Build(PlayedGame game)
    {
        game.StandAt(new(5.2f, 0, -10.6f));
        game.Press(Key.B);
        game.Find("BuildList/Ware1");
        game.Play(0.6);
    }

    /// <summary>
    /// Ends with the piece still in hand; a caller that wants it placed has to drop it.
    /// </summary>
    static void TakeFloor(PlayedGame game, float x, float z)
    {
        Build(game);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new(x, 0, z)));
    }

    static void TakeBasket(PlayedGame game)
    {
        const int Basket = 10030012;
        game.StandAt(new(5.2f, 0, -10.6f));
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Basket)));
        // The server gives the basket, but build mode reads the client's bag, so the client must
        // have heard of it.
        game.Until("the basket", () => Mox.Game.PlayerItemManager.Instance.GetItem(Basket) != null);
        Mox.Build.BuildModeMgr.Instance.Enter(Basket);
        game.Until("the basket in the hero's hand", () => Mox.Build.BuildModeMgr.Instance.HoldsNew);
        game.Play(0.6);
    }

    /// <summary>
    /// Needs a piece already standing at x, z, and drags it 2 along x without dropping it.
    /// </summary>
    static void MoveFloor(PlayedGame game, float x, float z)
    {
        game.Grab(Driver.OnScreen(new(x, 0, z)));
        game.MoveMouse(Driver.OnScreen(new(x + 2, 0, z)));
    }

    static void Learn(PlayedGame game)
    {
        const int HatLesson = 12800012;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1702, 6)));
        Mox.Tutorial.TutorialSystem.Instance.InitTutorial(HatLesson);
        game.Find("Tutorial/Lesson");
        game.Play(0.6);
    }

    static void Make(PlayedGame game)
    {
        // Work starts before the window opens, so the window shows a busy workbench.
        FurnitureMgr.Instance.ChangeWorkbenchItem(Workbench, Wood, 7, 1, 1);
        Open(game, Workbench, 3, -3.6f);
    }

    static void March(PlayedGame game)
    {
        game.Press(Key.M);
        game.UntilHome();
        Data.SendData(new request.WorldMoveReq { toRaidId = (int)Hollow, toRaidType = 2 }, Mox.Network.ClientRequestId.SCENE_MOVE_TO_RAID);
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
    }

    /// <summary>The draught lasts longer than the longest event in the table.</summary>
    static void Drink(PlayedGame game, int draught)
    {
        var buff = Jq.ConfigGen.ItemConfig.GetConfig((uint)draught)!.GivesBuff;
        // Client and server each have their own BuffConfig, and both must agree on the new
        // duration.
        Jq.ConfigGen.BuffConfig.GetConfig(buff)!.Duration = server::Jq.ConfigGen.BuffConfig.GetConfig(buff)!.Duration = 60;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(draught, 1)));
        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(draught, Data.myProfile!.mainHeroId, 0, 0);
        game.Play(2);
    }

    static void Sleep(PlayedGame game)
    {
        game.StandAt(new(0.2f, 0, 4.2f));
        FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.DoFunction();
        game.Play(2);
    }

    static void Dig(PlayedGame game)
    {
        game.Pacify();
        var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<Mox.Units.Npc.GatherNpc>().First();
        game.StandAt(herb.LocalPosition - Vector3.UnitZ * 0.8f);
        herb.OnHit();
    }

    static void Ride(PlayedGame game)
    {
        // Looked up anew at each call, because the motorbike may not have appeared yet.
        BaseUnit? Bike() => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);
        game.Until("a motorbike", () => Bike() is { CanUseRes: true });
        VehicleManager.Instance.SendUseOilMessage(1);
        Hero.RideOnRequest(Bike()!.Pid);
        game.Until("the hero to ride", () => Hero.IsRideOn);
    }

    /// <summary>
    /// The fraction is dropped: 85.5 points do 85 of harm.
    /// </summary>
    static void Hurt(PlayedGame game, float points) => game.OnServer((world, me) => world.Get<Fights>().Harm(me, (int)points));

    static void ChooseFromAfar(PlayedGame game)
    {
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        game.StandAt(Data.GetEnemyByCfgId(Sentry)!.LocalPosition + Vector3.UnitX * 12);
        game.Play(1);
        game.Press(Key.Tab);
        game.Until("a choice", () => CurrentTarget.Chosen != 0);
    }

    /// <summary>A sentry beside the hero has just struck.</summary>
    static void BeStruck(PlayedGame game)
    {
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        game.StandAt(Data.GetEnemyByCfgId(Sentry)!.LocalPosition - Vector3.UnitZ * 1.5f);
        // Read only once he stands beside the sentry, so the wait ends with a loss of health that
        // comes after this.
        var health = Hero.ClientData.Hp;
        game.Until("a blow", () => Hero.ClientData.Hp < health);
    }
}
