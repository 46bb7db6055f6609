extern alias server;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>A row of the table: what the hero is doing when a wish or an event comes.</summary>
/// <param name="Place">The raid in which it is so; 0 for his home.</param>
/// <param name="Begin">Brings it about, from a hero who has just arrived.</param>
/// <param name="Does">The activity that goes on; a wish that is refused leaves it alone.</param>
/// <param name="Shows">The window that is open; a key that it doesn't know leaves it open.</param>
sealed record State(string Name, Action<PlayedGame> Begin, Type? Does = null, string? Shows = null, uint Place = 0)
{
    const uint Hollow = 23000201, Creek = 23000104;
    const int Sentry = 10702001, Bed = 4105;
    const string Tree = "Tree", Tools = "Old Bert's tools";
    static readonly Key One = (Key)'1', Five = (Key)'5';

    public static readonly State[] All =
    [
        new("standing", _ => { }),
        new("walking", game => Keep(game, Key.W), typeof(Walking)),
        new("on an errand", GoToBert, typeof(Errand)),
        new("gathering by a click", game => { game.StandAt(new(13.2f, 0, -12)); game.Play(0.5); Click(game, Resource(Tree)); }, typeof(Mox.Engine.Gathering)),
        new("gathering by E", game => { game.StandAt(new(13.2f, 0, -12)); game.Approach(Tree); Keep(game, Key.E); }, typeof(Mox.Engine.Gathering)),
        new("opening a crate", game => { game.Approach(Tools); Keep(game, Key.E); }, typeof(Mox.Engine.Gathering)),
        new("holding Space", game => Keep(game, Key.Space), typeof(Striking)),
        new("on Auto", game => game.Press(Key.T), typeof(AutoPlay)),
        new("aiming", game => Keep(game, One), typeof(SkillUse)),
        new("letting fire fall", game => { game.Press(Five); game.Play(2); }),
        new("riding", Ride),
        new("in bed", game => { game.StandAt(new(0.2f, 0, 4.2f)); FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.DoFunction(); game.Play(2); }, typeof(Resting)),
        new("sneaking", game => game.Press(Key.C)),

        new("in a dialogue", game => GuiUtils.ShowDialog(52021), Shows: "Dialog"),
        new("at a crate", game => game.Search(Tools), Shows: "Crate"),
        new("at a chest", game => { game.StandAt(new(11, 0, -7.6f)); game.Until("its ring", () => GatherMgr.Instance.CurrentOptFurnitureId == 7); game.Press(Key.E); }, Shows: "Chest"),
        new("in the bag", game => game.Press(Key.I), Shows: "Bag"),
        new("in the recipes", game => game.Press(Key.K), Shows: "Recipes"),
        new("in the shop", game => game.Press(Key.G), Shows: "Shop"),
        new("in the chat", game => game.Press(Key.Enter), Shows: "ChatWindow"),
        new("in the midst of a line", game => { game.Press(Key.Enter); game.Type("hel"); }, Shows: "ChatWindow"),
        new("reading a notice", game => Mox.Controller.GuideController.Instance.ShowMessage("1000266", "1001854"), Shows: "MessageBox"),
        new("asked whether to leave", game => game.Press(Key.Escape), Shows: "MessageBox"),
        new("at the dog's pack", game => { game.WalkToPet(); game.Press(Key.E); }, Shows: "Pet"),
        new("at the motorbike's window", game => { game.StandAt(new(-2.6f, 0, -2.6f)); game.WalkToVehicle(); game.Press(Key.E); }, Shows: "Motor"),
        new("building", game => game.Press(Key.B), Shows: "BuildList"),

        new("in the wild", _ => { }, Place: Hollow),
        new("digging", Dig, typeof(Digging), Place: Hollow),
        new("struck", BeStruck, Place: Hollow),
        new("fighting on Auto", game => { BeStruck(game); game.Press(Key.T); }, typeof(AutoPlay), Place: Hollow),
        new("fighting", game => { BeStruck(game); Keep(game, Key.Space); }, typeof(Striking), Place: Hollow),
        new("dead", game => game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000)), Shows: "Death", Place: Hollow),

        new("among players", _ => { }, Place: Creek),
        new("riding among players", game => { Ride(game); game.TravelTo(Creek); }),
    ];

    public override string ToString() => Name;

    static void Keep(PlayedGame game, Key key)
    {
        Keys.Feed(key, true);
        game.Frame();
    }

    static void Click(PlayedGame game, Mox.Gather.GatherRes thing) => game.Click(thing._objTransform!.Position + Vector3.UnitY * 0.5f);

    static void GoToBert(PlayedGame game)
    {
        game.StandAt(new(-1, 0, -14));
        game.Play(0.5);
        TouchPickMgr.Instance.OnHitNpc(GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.Pid);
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
        BaseUnit? Bike() => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);
        if (Hero.IsRideOn) return;
        game.Until("a motorbike", () => Bike() is { CanUseRes: true });
        VehicleManager.Instance.SendUseOilMessage(1);
        Hero.RideOnRequest(Bike()!.Pid);
        game.Until("a rider", () => Hero.IsRideOn);
    }

    /// <summary>A sentry beside him has just struck.</summary>
    static void BeStruck(PlayedGame game)
    {
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        game.StandAt(Data.GetEnemyByCfgId(Sentry)!.LocalPosition - Vector3.UnitZ * 1.5f);
        var health = Hero.ClientData.Hp;
        game.Until("a blow", () => Hero.ClientData.Hp < health);
    }
}
