/*
 * Tries the weapons and skills on a stranger standing beside the hero and checks which of them
 * harm him, depending on how the two stand to each other. Harm places one stranger and repeats the
 * same trial for each attack, with the relation passed in as a delegate. The expected lists come
 * from FriendlyFireTests, so both classes cover the same attacks.
 */
using Jq.ConfigGen;
using Mox.Engine;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>The same as <see cref="FriendlyFireTests"/> in a place where the hero is alone and his client decides the fight: the other hero is a stranger.</summary>
public sealed class StrangerTests : IDisposable
{
    const uint Kind = 10707001;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    /// <summary>
    /// Returns the names of the attacks that cost the stranger health, in the order tried. The
    /// relation is set up anew before each strike, because the pause after it lets the last one
    /// lapse.
    /// </summary>
    string[] Harm(Action<BaseUnit> relate)
    {
        List<string> harm = [];
        var he = ring.AddStranger(Kind, 1.1f, 90);
        void Try(string what, Action strike)
        {
            Hero.SetFacing(90);
            he.ForceStopUnitMove();
            he.LocalPosition = he.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX * 1.1f;
            // Full health each time means that any loss comes from this attempt alone.
            he.ClientData.Hp = he.ClientData.MaxHp = 1000;
            relate(he);
            strike();
            Game.Play(0.8);
            if (Lost(he) > 0) harm.Add(what);
            // Waits out the quarrel with half a second to spare, then drops the selection, so that
            // one attempt can't make him an enemy in the next.
            Game.Play(FightRule.Quarrel + 0.5);
            Data.MouseClickTargetId = 0;
            Data.CanCheckLockUnit = true;
        }
        foreach (var item in FriendlyFireTests.Weapons)
        {
            ring.Wield(item);
            Game.Play(0.5);
            Try($"{item}", () => Game.Hold(Key.Space, 0.9));
        }
        foreach (var key in FriendlyFireTests.Skills) Try($"key {key}", () => Game.Press((Key)key));
        he.DestroyUnit(false);
        return [.. harm];
    }

    [Fact]
    public void Every_weapon_and_skill_spares_a_stranger_unless_he_is_targeted()
    {
        // Four relations are tried: left alone, clicked, Tab pressed, and having struck the hero
        // first. Only the click and his own blow make him a target.
        Assert.Equal([], Harm(he => Game.Play(0.1)));
        Assert.Equal(FriendlyFireTests.All, Harm(he => he.OnHit()));
        Assert.Equal([], Harm(he => Game.Press(Key.Tab)));
        Assert.Equal(FriendlyFireTests.All, Harm(he =>
        {
            he.lockTargetId = Hero.Pid;
            FightManager.ClientCastSkill(he.Pid, Sword, default, default, true, 0, true);
            Game.Until("his blow", () => Lost(Hero) > 0);
            Game.Play(0.8);
            // His blow has cost health and may have thrown the hero, so health and distance are
            // restored before the hero's attack is tried.
            Hero.ClientData.Hp = Hero.ClientData.MaxHp;
            he.LocalPosition = he.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX * 1.1f;
        }));
    }

    [Fact]
    public void A_stranger_chasing_the_hero_stays_an_enemy_however_long_he_runs()
    {
        var he = ring.AddStranger(Kind, 1.1f, 90, thinks: true);
        he.OnHit();
        Game.HoldUntil(Key.Space, "a blow", () => Lost(he) > 0);
        // Each frame puts him back 4 m from the hero, for two seconds longer than a quarrel lasts.
        // No blow is needed to renew it: he stays an enemy because he is hunting.
        for (var end = Clock.Time + FightRule.Quarrel + 2; Clock.Time < end; Game.Frame()) he.LocalPosition = he.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX * 4;
        Assert.Equal((true, false, he.Pid), (he.HuntsHero, Foes.IsAtPeace(he), Data.AutoCheckLockUnitId));
    }
}
