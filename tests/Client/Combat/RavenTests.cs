/*
 * Tests the old raven, the guards that join it, and which blows can hurt it. The constructor
 * prepares the saved state, walks in and takes the hero to the tree, then waits for the first two
 * guards, so every test starts from that count. Guards are counted on the server, while the old
 * raven's health is read from the client's unit.
 */
extern alias server;
using ZrServerScriptBase;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;
using Vector3 = System.Numerics.Vector3;

namespace Nerrin.Client.Tests.Combat;

/// <summary>The ravens in the dead tree of the White Pass.</summary>
public sealed class RavenTests : PlayedTests
{
    const uint Old = 10717108, Called = 10717106, White = 10717107, Whirl = 51940017, Pound = 51940030;

    public RavenTests()
    {
        // The raid, place and bag must be prepared before WalkIn, which enters the game with them.
        game.Prepare("""{ "RaidId": 23000171, "X": 0, "Z": -10, "Saved": { "Bag": { "Items": "1951,1" } } }""");
        game.WalkIn();
        game.StandAt(new Vector3(-9.4f, 0, -5.4f));
        game.Until("its guards", () => Guards == 2);
    }

    static PlayerUnit Me => Data.myPlayerUnit!;
    /// <summary>
    /// Single throws unless exactly one old raven is present on the client.
    /// </summary>
    static EnemyUnit OldRaven => Data.playerUnits.GetUnits().OfType<EnemyUnit>().Single(enemy => enemy.ClientData.SubType == Old);

    /// <summary>How many have come to protect the old raven, including the dead.</summary>
    int Guards => game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Count(one => one.Row.Id is Called or White));

    [Fact]
    public void More_ravens_come_as_long_as_the_old_one_lives() => game.Until("the next two", () => Guards == 4, 10);

    [Fact]
    public void No_more_ravens_come_after_the_old_one_dies()
    {
        // The death is told to the client by a push message and carried out on the server by Kill,
        // so both sides know of it.
        Data.pushDelegate.OnSyncUnitDead(new map.S2C_syncUnitDead { theDeadId = (long)OldRaven.Pid, killerId = (long)Me.Pid });
        game.OnServer((world, me) =>
        {
            var old = Creatures.In(me.Place).OfType<Creature>().Single(one => one.Row.Id == Old);
            world.Get<Fights>().Kill(old, me.Uid, me);
        });
        // Ten seconds is as long as the test above allows the next two guards to arrive, so a
        // count still at 2 means that they have stopped coming.
        game.Play(10);
        Assert.Equal(2, Guards);
    }

    [Fact]
    public void A_blow_that_shakes_the_ground_does_not_hurt_flying_creatures()
    {
        game.Until("the raven", () => OldRaven.CanUseRes);
        void Strike(uint skill) => ServerScriptMgr.DoAction($"{ServerScriptMgr.HurtScript}{skill}", Me, OldRaven, skill);
        // Puts the enemies one metre from the hero, so that distance can't be the reason why a
        // blow does no harm.
        foreach (var enemy in Data.playerUnits.GetUnits().OfType<EnemyUnit>()) enemy.LocalPosition = Me.LocalPosition + Vector3.UnitX;
        var hp = OldRaven.ClientData.Hp;
        Strike(Pound);
        Assert.Equal(hp, OldRaven.ClientData.Hp);
        // The second strike is the control: from the same place another skill does hurt the raven,
        // so the first was harmless because of its kind.
        Strike(Whirl);
        Assert.True(OldRaven.ClientData.Hp < hp);
    }
}
