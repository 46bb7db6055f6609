extern alias server;
using Mox.AI;
using Mox.Network;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>The real game with the hero at the quiet entrance of the hollow, and creatures that a test places around him.</summary>
sealed class Ring : IDisposable
{
    public const int Club = 2502;
    public const uint Hollow = 23000201, Shambler = 10702001, Bloater = 10702004, Shaman = 10702005;
    public const uint Sword = 51940001, Backhand = 51940012, Cleave = 51940003, Bite = 51940002, Hex = 51940016, Whirl = 51940017,
        FlameFan = 51940018, FrostBolt = 51940019, Kick = 51940004;

    /// <param name="world">The client's world, if it is not the shipped one.</param>
    public Ring(string? world = null)
    {
        Game = new(world: world);
        Game.WalkIn();
        Game.TravelTo(Hollow);
        Game.Click("MessageBox/Yes");
        Game.Until("the end of the entrance", () => Hero.State.CanMove(false));
        Hero.SetFacing(0);
        Clear();
    }

    /// <summary>The local creatures mustn't join a test's fight or come back.</summary>
    void Clear()
    {
        Game.OnServer((_, me) =>
        {
            foreach (var dweller in Creatures.In(me.Place)) (dweller.GoesAt, dweller.Successor) = (DateTime.MinValue, null);
        });
        Game.Until("an empty place", () => Data.playerUnits.GetUnits().All(unit => unit is not (EnemyUnit or RobotUnit)));
    }

    public PlayedGame Game { get; }

    /// <summary>Adds a creature that far from the hero, at that many degrees from north. It stands idle unless it thinks.</summary>
    public EnemyUnit Add(uint row, float metres, float degrees = 0, bool thinks = false)
    {
        var unit = (EnemyUnit)Put(row, metres, degrees);
        if (!thinks) unit.PlayerObj.Object.GetComponent<EnemyAgent>()!.DestroyNow();
        return unit;
    }

    /// <summary>The same for a stranger who looks like a player.</summary>
    public RobotUnit AddStranger(uint row, float metres, float degrees = 0, bool thinks = false)
    {
        var unit = (RobotUnit)Put(row, metres, degrees);
        if (!thinks) unit.PlayerObj.Object.GetComponent<RobotAgent>()!.DestroyNow();
        return unit;
    }

    BaseUnit Put(uint row, float metres, float degrees)
    {
        var at = Hero.LocalPosition + Angles.Direction(degrees) * metres;
        var id = (ulong)Game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, Row(row), new Vector2(at.X, at.Z), degrees + 180).Id);
        Game.Until("the creature", () => Data.GetPlayerUnit(id) is { CanUseRes: true });
        return Data.GetPlayerUnit(id)!;
    }

    /// <summary>Puts a new weapon into the hero's hand; 0 takes his weapon away.</summary>
    public void Wield(int item)
    {
        var held = Game.Ask((_, me) =>
        {
            if (item == 0) return me.Hero.equipSlot6;
            var piece = Bags.Of(me).Make(item, durability: 1000);
            Bags.Of(me).PutIn(piece.equipId);
            Bags.Tell(me, made: [piece]);
            return piece.equipId;
        });
        var request = new request.EquipReq { heroId = Hero.userHeroData!.heroId, position = 6, equipmentId = held, itemSource = Bags.OwnBag };
        Data.SendData(request, item == 0 ? ClientRequestId.TAKEOFF_EQUIPMENT : ClientRequestId.PUTON_EQUIPMENT);
        Game.Until("his weapon", () => Hero.userHeroData!.equipSlot6ItemId == item);
    }

    /// <summary>Puts that weapon into the hero's hand on the server, without a request.</summary>
    public void Arm(int item) => Game.OnServer((world, me) =>
    {
        var piece = Bags.Of(me).Make(item, durability: 100);
        Bags.Tell(me, made: [piece]);
        Outfit.Set(me.Hero, Outfit.Weapon, piece);
        world.Get<Heroes>().Tell(me);
    });

    static server::Jq.ConfigGen.EnemyConfig Row(uint id) => server::Jq.ConfigGen.EnemyConfig.GetConfig(id)!;

    public float ServerHp(BaseUnit unit) => Game.Ask((_, me) => Fights.Find(me.Place, (long)unit.Pid)!.Hp);
    public static float Lost(BaseUnit unit) => unit.ClientData.MaxHp - unit.ClientData.Hp;
    public static uint Casting => Hero.State.ActionStateData?.StateData.Id ?? 0;

    /// <summary>The skills the hero casts during that time, in order.</summary>
    public uint[] Watch(double seconds)
    {
        var casts = new System.Collections.Generic.List<Mox.Actions.CastActionStateData>();
        for (var left = seconds; left > 0; left -= FrameSeconds)
        {
            Game.Frame();
            if (Hero.State.ActionStateData is { } cast && !casts.Contains(cast)) casts.Add(cast);
        }
        return [.. casts.Select(cast => cast.StateData.Id)];
    }

    public void Dispose() => Game.Dispose();
}
