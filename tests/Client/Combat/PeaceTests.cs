/*
 * Checks when the client regards the hero as fighting or hunted, and when Auto regards him as
 * idle. The constructor walks the hero into the game; the fight tests then lead him into the house
 * and conjure a shambler outside it. Conditions are polled through game.Until, so the number at
 * the end of such a call is the longest wait and not a fixed delay.
 */
extern alias server;
using Mox.Controller;
using Mox.Engine;
using Server = server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Whether the hero is standing still, and whether he is in a fight.</summary>
public sealed class PeaceTests : PlayedTests
{
    const uint Shambler = 10700001;

    public PeaceTests() => game.WalkIn();

    /// <summary>
    /// Creates the creature on the server, then waits until the client has a usable unit with the
    /// same id, because the tests read the client's unit.
    /// </summary>
    BaseUnit Conjure(float x, float z)
    {
        var id = game.Ask((world, me) =>
            world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, new Vector2(x, z), 180).Id);
        game.Until("the shambler", () => Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        return Data.GetPlayerUnit((ulong)id)!;
    }

    [Fact]
    public void An_enemy_that_cannot_reach_the_hero_does_not_keep_him_in_a_fight()
    {
        game.WalkTo(new Vector3(1, 0, 1.2f));
        game.WalkTo(new Vector3(1, 0, 3));
        var shambler = Conjure(1, 8.5f);
        // Puts the hero into a fight first; otherwise the wait for peace could succeed without
        // anything having ended.
        FightManager.NoteBlow();
        game.Until("peace", () => !FightManager.IsInFight && !FightManager.IsHunted, 15);
        for (var i = 0; i < 10; i++)
        {
            // Left and right alternate, so he moves again and again yet stays roughly where he is.
            // Moving must not bring the fight back.
            game.Hold(i % 2 == 0 ? Key.A : Key.D, 0.3);
            game.Play(1);
            Assert.Equal((false, false), (FightManager.IsInFight, FightManager.IsHunted));
        }
        // The shambler is still near, so the peace can't be explained by distance.
        Assert.True(Driver.Hero.DistanceTo(shambler) < Jq.ConfigGen.FightRule.Near);

        // Once the hero comes out, the shambler does hunt him.
        game.WalkTo(new Vector3(1, 0, 1.2f));
        game.WalkTo(new Vector3(1, 0, -3));
        game.Until("a hunt", () => FightManager.IsHunted);
    }

    [Fact]
    public void An_enemy_shut_out_of_the_house_breaks_in()
    {
        game.WalkTo(new Vector3(1, 0, 1.2f));
        game.WalkTo(new Vector3(1, 0, 3));
        var shambler = Conjure(1, 8.5f);
        // The shambler starts at Z 8.5, so coming below 5.8 within these X bounds means that it
        // got inside.
        game.Until(() => shambler.LocalPosition is { X: > -2 and < 4, Z: > 0 and < 5.8f }, () => $"it is at {shambler.LocalPosition}", 200);
    }

    [Fact]
    public void With_Auto_on_delayed_messages_appear_as_soon_as_the_hero_stops()
    {
        game.Click("Hud/Auto");
        game.UntilText("Idle", "Hud/Auto", 60);
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        // Auto must still be on, or the message might have appeared only because Auto had ended.
        Assert.True(Data.IsInAuto);
    }
}
