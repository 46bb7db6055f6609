/*
 * Lets units find their way in the played game and judges them by where they arrive or how near
 * they come to one another. Conjure joins the two sides of the program: it adds a creature to the
 * server's world, then waits until the client has a usable unit with the same id. Some tests leave
 * the steering to the unit's own agent; others remove that agent first and steer the unit
 * themselves, since two of them would pull it in different directions.
 */
extern alias server;
using Jq.ConfigGen;
using Mox.AI;
using Mox.Manager.Collision;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Ai;

/// <summary>Units that walk by themselves get round obstacles in the shipped places.</summary>
public sealed class WayTests : PlayedTests
{
    const uint QuietHollow = 23000201, WalledGarden = 23005201, Dog = 10700009;
    const uint Imp = 10702006, Wolf = 10702003, Bloater = 10702004, Shaman = 10702005, Hare = 10702008, Prowler = 10702007;

    /// <summary>
    /// Both positions change together, so that the synced one doesn't still name the old place.
    /// </summary>
    static void Put(BaseUnit unit, Vector3 place) => unit.LocalPosition = unit.ServerSyncPosition = place;

    BaseUnit Conjure(uint kind, Vector3 at)
    {
        // The server's ground is flat: its Vector2 holds the client's X and Z, and the height is
        // dropped.
        var id = game.Ask((world, me) => world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(kind)!, new Vector2(at.X, at.Z)).Id);
        game.Until("the enemy", () => Driver.Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        return Driver.Data.GetPlayerUnit((ulong)id)!;
    }

    /// <summary>The hero finds the hare again and again.</summary>
    [Fact]
    public void A_hare_never_tires_of_running_away()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        // Single also checks the place itself, and throws unless exactly one hare lives there.
        var hare = Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>().Single(unit => unit.ClientData.SubType == Hare);
        for (var flight = 0; flight < 40; flight++)
        {
            var from = hare.LocalPosition;
            // The hero appears close to the hare, each time from another direction, so that it is
            // driven towards whatever stands around it and can't run the same way forty times.
            Put(Driver.Hero, from + 2 * Angles.Direction(flight * 77));
            game.Until($"flight number {flight} from {from}", () => Vector3.Distance(hare.LocalPosition, Driver.Hero.LocalPosition) > 5, 8);
        }
    }

    /// <summary>The garden beside the cottage has one gate, and between its bed and the wall there is little room.</summary>
    [Theory]
    [InlineData(-2.65f, 3)]
    [InlineData(-2.6f, 2)]
    [InlineData(-2.55f, 1)]
    [InlineData(-2.5f, 3.4f)]
    public void From_the_vegetable_garden_the_hero_finds_his_way_to_a_chest(float x, float z)
    {
        game.Prepare("""{ "Saved": { "House": { "Furniture": [ { "furnitureId": 7, "unitId": 5000000007, "itemId": 4101, "x": 6, "z": -3, "hp": -1 } ] } } }""");
        game.WalkIn();
        Put(Driver.Hero, new Vector3(x, 0, z));
        game.Play(0.5);
        // The id is the unitId of the chest saved above. The hero has to walk there by himself,
        // and the window opens only if he arrives.
        GatherMgr.Instance.UseFromAfar(5000000007);
        game.Find("Chest/Window");
    }

    /// <summary>The hero moves one step per frame, however long the frame is, and so needs more time than usual.</summary>
    [Fact]
    public void Even_on_a_slow_machine_the_hero_reaches_a_chest()
    {
        game.Prepare("""{ "Saved": { "House": { "Furniture": [ { "furnitureId": 7, "unitId": 5000000007, "itemId": 4101, "x": 6, "z": -3, "hp": -1 } ] } } }""");
        game.WalkIn();
        Put(Driver.Hero, new Vector3(-2.65f, 0, 3));
        game.Play(0.5);
        GatherMgr.Instance.UseFromAfar(5000000007);
        // At most 100 frames of 0.5 are run, which is 50 seconds of play. The loop stops as soon
        // as the window is there.
        for (var frame = 0; frame < 100 && Scenes.Find("Chest/Window") == null; frame++) game.Frame(0.5f);
        game.Find("Chest/Window");
    }

    /// <summary>For example, a chest placed on Mara's route.</summary>
    [Fact]
    public void A_strolling_NPC_picks_another_point_if_one_lies_in_the_pond()
    {
        game.WalkIn();
        var npc = Conjure(Prowler, new Vector3(-9.8f, 0, -8));
        // The enemy's own agent must be gone before the new one starts, or both would move the
        // same unit.
        npc.PlayerObj.Object.GetComponent<EnemyAgent>()!.DestroyNow();
        var agent = npc.PlayerObj.Object.AddComponent<NpcAgent>();
        agent.InitAgent(npc, new NormalNpcConfig { BehaviourId = 1, WalkSpeed = 2 }, "Npc_Aggressive", [-10, -9.6f, -4, -3]);
        // The unit can't enter the pond, so stopping at the shore has to count as arriving.
        // Otherwise it would push against the edge for ever and never choose the next point.
        game.Until("the shore", () => agent.HaveArrivedPatrolPoint);
        game.Until("another point to be chosen", () => !agent.HaveArrivedPatrolPoint);
    }

    [Fact]
    public void Mara_and_Old_Bert_keep_apart_even_with_furniture_on_their_routes()
    {
        const int Mara = 14900001, Bert = 101;
        game.Prepare("""
            { "X": -1.6, "Z": -4.1, "Saved": { "Guide": { "Step": 12700099 }, "House": { "Furniture": [
              { "furnitureId": 5, "unitId": 5000000005, "itemId": 4101, "x": -1, "z": -2, "hp": -1 }, { "furnitureId": 6, "unitId": 5000000006, "itemId": 4103, "x": -2, "z": -2, "hp": -1 },
              { "furnitureId": 7, "unitId": 5000000007, "itemId": 4104, "x": 1, "z": -3, "hp": -1 } ] } } }
            """);
        game.WalkIn();
        game.Until("both", () => Driver.Data.GetNpcUnitByStaticId(Mara) is { CanUseRes: true } && Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]?.Value is { CanUseRes: true });
        // The least distance starts at the largest float, so the first sample always replaces it.
        var (she, he, least) = (Driver.Data.GetNpcUnitByStaticId(Mara)!, Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value, float.MaxValue);
        // The two are sampled once a second for five minutes, long enough for their routes to
        // cross in many ways.
        for (var second = 0; second < 300; second++)
        {
            game.Play(1);
            least = Math.Min(least, Vector3.Distance(she.LocalPosition, he.LocalPosition));
        }
        Assert.InRange(least, 1.5f, float.MaxValue);
    }

    /// <summary>The hero stands in the middle of the area where Mara strolls.</summary>
    [Fact]
    public void Mara_walks_round_a_standing_hero()
    {
        const int Mara = 14900001;
        game.Prepare("""{ "X": -1.6, "Z": -4.1, "Saved": { "Guide": { "Step": 12700099 } } }""");
        game.WalkIn();
        game.Until("Mara", () => Driver.Data.GetNpcUnitByStaticId(Mara) is { CanUseRes: true });
        var (she, least, most) = (Driver.Data.GetNpcUnitByStaticId(Mara)!, float.MaxValue, 0f);
        // Mara must not stop to greet the hero, as she does when nothing else is as near to him.
        foreach (var greetings in Scenes.FindAll<Mox.GUI.NpcGreetings>()) greetings.Enabled = false;
        she.ClearTarget();
        var start = she.LocalPosition;
        // 600 steps of 0.2 make two minutes of strolling.
        for (var step = 0; step < 600; step++)
        {
            game.Play(0.2);
            least = Math.Min(least, Vector3.Distance(she.LocalPosition, Driver.Hero.LocalPosition));
            most = Math.Max(most, Vector3.Distance(she.LocalPosition, start));
        }
        Assert.InRange(least, 1, float.MaxValue);
        // If Mara had merely stood still, she would have kept her distance as well, so she must
        // also have gone at least 2 from her start.
        Assert.InRange(most, 2, float.MaxValue);
    }

    [Fact]
    public void The_dog_walks_home_round_the_cottage()
    {
        game.Prepare("""
            {"Saved":{"Kennel":{"Pet":{"petId":10700009,"name":"Biscuit","hp":80,"hunger":100,"state":1}},
            "House":{"Furniture":[{"furnitureId":9,"unitId":5000000009,"itemId":10030061,"x":1,"z":5,"hp":-1}]}}}
            """);
        game.WalkIn();
        game.Until("a dog", () => Driver.Data.GetPlayerPet(Driver.Data.myId) is { CanUseRes: true });
        var dog = Driver.Data.GetPlayerPet(Driver.Data.myId)!;
        // The straight line from here to the goal at z = 9 runs through the cottage, which IsOpen
        // places between z = 0 and 6, so the dog has to go round it.
        Put(dog, new Vector3(1, 0, -4));
        // The message is a function, so it tells where the dog is when the wait fails, not where
        // it was at the start.
        game.Until(() => Vector3.Distance(dog.LocalPosition, new Vector3(1, 0, 9)) <= 2.1f, () => $"it is at {dog.LocalPosition}");
    }

    /// <summary>
    /// Adds nothing to BaseMoveAI, so the unit goes only where MoveTo sends it.
    /// </summary>
    sealed class Walker(BaseUnit self) : BaseMoveAI(self);

    /// <summary>Each unit walks from one side of everything that stands there to the other.</summary>
    [Theory]
    [InlineData(0u, Prowler, Wolf)]
    [InlineData(QuietHollow, Imp, Wolf, Bloater, Shaman)]
    [InlineData(WalledGarden, Imp, Wolf)]
    public void Every_unit_gets_round_every_obstacle(uint place, params uint[] kinds)
    {
        game.WalkIn();
        // Place 0 means no journey: the units are tried where WalkIn has put the hero.
        if (place != 0) game.TravelTo(place);
        List<string> stuck = [];
        // Select is lazy, so a unit is conjured only when its turn comes, after the one before it
        // has been put back beside the hero.
        foreach (var unit in kinds.Select(kind => Conjure(kind, Driver.Hero.LocalPosition + new Vector3(0, 0, 3))))
        {
            unit.PlayerObj.Object.GetComponent<EnemyAgent>()!.DestroyNow();
            // The units' way may lead through a trap.
            unit.ClientData.Hp = 1e6f;
            foreach (var thing in Scenes.FindAll<Obstacle>())
            {
                // The start and the goal must lie clear of the obstacle with the unit's whole
                // body. A radius of 1, a smaller half diagonal and a body of 0.4 give 1 + 0.4 +
                // 0.6 = 2, so the walk is 4 long, straight through the middle.
                var reach = Math.Max(thing.Radius, thing.Size.Length() / 2) + unit.BodyRadius + 0.6f;
                foreach (var side in (Vector3[])[Vector3.UnitX * reach, Vector3.UnitZ * reach])
                {
                    var (from, to) = ((thing.Transform.Position - side) with { Y = 0 }, (thing.Transform.Position + side) with { Y = 0 });
                    // Where another obstacle, a wall or the field's edge takes up one of the ends,
                    // the walk is left out, as no unit could start or finish it.
                    if (!IsOpen(unit, from) || !IsOpen(unit, to)) continue;
                    Put(unit, from);
                    var walker = new Walker(unit);
                    // The unit has 15 seconds, or about 300 frames, and has arrived within 0.3 of
                    // the goal.
                    for (var time = 0f; time < 15 && Vector3.Distance(unit.LocalPosition, to) > 0.3f; time += 0.05f)
                    {
                        walker.MoveTo(to, 6);
                        game.Frame(0.05f);
                    }
                    // Failures are collected and asserted at the end, so that one run names all
                    // the walks that went wrong.
                    if (Vector3.Distance(unit.LocalPosition, to) > 0.3f) stuck.Add($"{unit.ClientData.Name} from {from} to {to} around {thing.Object.Name}: at {unit.LocalPosition}");
                }
            }
            Put(unit, Driver.Hero.LocalPosition);
        }
        Assert.True(stuck.Count == 0, string.Join("\n", stuck));
    }

    /// <summary>The unit can stand there, and it is neither indoors nor behind the garden's locked gate.</summary>
    static bool IsOpen(BaseUnit unit, Vector3 at) =>
        Field.Holds(at, unit.GetFieldEdgeHalf() - 1) && CollisionManager.Instance.IsFree(unit, at, at)
        && (Driver.Data.CurrentRaidId != WalledGarden || at.Z < -4.5f) && (Driver.Data.CurrentRaidId != RaidConfig.Home || at is not { X: > -2 and < 4, Z: > 0 and < 6 });
}
