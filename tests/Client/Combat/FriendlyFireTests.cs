extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Which other heroes the player's blows hurt, for every weapon and skill and every relation between the two.</summary>
public sealed class FriendlyFireTests : Social.SocialGame
{
    const int DryCreek = 23000104, Barrow = 23005301, Man = 50, Club = 2502;
    const uint Shambler = 10700001;

    /// <summary>The weapons by their items, 0 for none; a hero strikes with them while Space is held. Then the keys of the skills.</summary>
    internal static readonly int[] Weapons = [0, 2501, Club, 2503];
    internal const string Skills = "123";

    static BaseUnit He => Data.GetPlayerUnit((ulong)Man)!;
    Peer peer = null!;

    void Meet(bool asMates, int place = DryCreek)
    {
        if (asMates) Clans.CreateClanRequest("Owls", "", "Open to all");
        game.TravelTo((uint)place);
        game.Click("MessageBox/Yes");
        game.Pacify();
        peer = Companion(Man, place);
        game.Until("the hero to be free", () => Hero.State.CanMove(false));
        game.OnServer((world, me) => world.Get<Shelter>().Leave(world.Find(Man)!));
        game.OnServer((world, me) => world.Get<Shelter>().Leave(me));
    }

    /// <summary>Heals both heroes and puts them side by side.</summary>
    void PutBeside(float metres = 1.1f)
    {
        game.OnServer((world, me) =>
        {
            (Fights.Of(me).Hp, Fights.Of(world.Find(Man)!).Hp) = (1000, 1000);
            (Fights.Of(world.Find(Man)!).Position, Fights.Of(world.Find(Man)!).Angle) = (me.Position + Vector2.UnitX * metres, 270);
        });
        He.ForceStopUnitMove();
        He.LocalPosition = He.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX * metres;
        Hero.SetFacing(90);
    }

    float Hp(long uid) => game.Ask((world, _) => Fights.Of(world.Find(uid)!).Hp);

    void Wield(int item) => game.OnServer((world, me) =>
    {
        var piece = item == 0 ? null : Bags.Of(me).Make(item, durability: 1000);
        if (piece != null) Bags.Tell(me, made: [piece]);
        Outfit.Set(me.Hero, Outfit.Weapon, piece);
        world.Get<Heroes>().Tell(me);
    });

    /// <summary>The weapons and skills with which the hero hurts the other one, once the two stand in that relation.</summary>
    string[] Harm(Action relate)
    {
        List<string> harm = [];
        void Try(string what, Action strike)
        {
            PutBeside();
            relate();
            var before = Hp(Man);
            strike();
            game.Play(0.8);
            if (Hp(Man) < before) harm.Add(what);
            // By then any quarrel is over, and no target is chosen.
            game.Play(FightRule.Quarrel + 0.5);
            Data.MouseClickTargetId = 0;
            Data.CanCheckLockUnit = true;
        }
        foreach (var item in Weapons)
        {
            Wield(item);
            game.Play(0.5);
            Try($"{item}", () => game.Hold(Key.Space, 0.9));
        }
        foreach (var key in Skills) Try($"key {key}", () => game.Press((Key)key));
        return [.. harm];
    }

    internal static readonly string[] All = [.. Weapons.Select(item => $"{item}"), .. Skills.Select(key => $"key {key}")];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Weapons_and_skills_hurt_other_players_only_on_purpose_and_never_clan_mates(bool areMates)
    {
        Meet(areMates);
        Assert.Equal([], Harm(() => game.Play(0.1)));
        Assert.Equal(areMates ? [] : All, Harm(() => He.OnHit()));
        Assert.Equal([], Harm(() => game.Press(Key.Tab)));
        if (!areMates) Assert.Equal(All, Harm(Provoke));
    }

    /// <summary>The other hero's blow sweeps an area; its request only names his target.</summary>
    void HeStrikes() => Send(peer, ClientRequestId.SCENE_CAST_COMMON_ATTACK, new map.C2S_castNormalAttack { targetId = Data.LoginUid, skillId = (int)Ring.FlameFan });

    void Provoke()
    {
        var before = Hp(Data.LoginUid);
        HeStrikes();
        game.Until("his blow", () => Hp(Data.LoginUid) < before);
        Recover();
    }

    /// <summary>Gives both heroes time, since the last blow may have made one of them stagger, and puts them beside each other again.</summary>
    void Recover()
    {
        game.Play(0.8);
        PutBeside();
    }

    /// <summary>Here the server decides whether a blow lands.</summary>
    [Fact]
    public void Each_blow_is_heard_once_when_it_lands()
    {
        Meet(asMates: false);
        using var ear = new Assets.Ear();
        foreach (var item in Weapons)
        {
            Wield(item);
            game.Play(0.5);
            PutBeside();
            He.OnHit();
            ear.Heard.Clear();
            game.Press(Key.Space);
            List<double> landings = [];
            var hp = Hp(Man);
            for (var end = Clock.Time + 2; Clock.Time < end; hp = Hp(Man))
            {
                game.Frame();
                if (Hp(Man) < hp) landings.Add(Clock.Time);
            }
            ear.Matches(landings, $"weapon {item}");
            game.Play(FightRule.Quarrel + 0.5);
        }
    }

    [Fact]
    public void Bystanders_and_newcomers_are_spared_in_a_fight()
    {
        Meet(asMates: false);
        Wield(Club);
        PutBeside();
        var shambler = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, me.Position + Vector2.UnitY, 180));
        game.Holding(Key.Space, () =>
        {
            game.Until("its end", () => !game.Ask((_, _) => shambler.IsAlive));
            game.Play(2);
        });
        Assert.Equal(1000, Hp(Man));

        game.OnServer((world, _) => world.Get<Shelter>().Begin(world.Find(Man)!));
        PutBeside();
        He.OnHit();
        game.Holding(Key.Space, () => game.UntilText("You can't hurt them just yet"));
        Assert.Equal(1000, Hp(Man));
        game.HoldUntil(Key.Space, "the end of his shelter", () => Hp(Man) < 1000);
    }

    [Fact]
    public void A_quarrel_targets_the_other_player_for_a_while_and_a_chosen_target_is_dropped_out_of_range()
    {
        Meet(asMates: false);
        PutBeside();
        Assert.Equal(0ul, Data.AutoCheckLockUnitId);
        Provoke();
        Assert.Equal(He.Pid, Data.AutoCheckLockUnitId);
        game.Play(FightRule.Quarrel);
        Assert.Equal(0ul, Data.AutoCheckLockUnitId);

        He.OnHit();
        game.Play(FightRule.Quiet);
        Assert.Equal(He.Pid, Data.AutoCheckLockUnitId);
        PutBeside(GameConfig.ClickCastRange + 3);
        game.Play(0.1);
        PutBeside();
        game.Play(0.1);
        Assert.Equal((0ul, 0ul), (Data.AutoCheckLockUnitId, Data.MouseClickTargetId));
    }

    /// <summary>The other player's window shows his own health just as the hero's window shows the hero's.</summary>
    [Fact]
    public void An_attacker_reads_the_same_health_as_his_target_does()
    {
        Meet(asMates: false);
        PutBeside();
        He.OnHit();
        foreach (var (left, shown) in ((float, string)[])[(92.5f, "92"), (40, "40"), (0.5f, "1")])
        {
            game.OnServer((world, me) =>
            {
                var (hero, man) = (Fights.Of(me), Fights.Of(world.Find(Man)!));
                world.Get<Fights>().Wound(hero, man, man.Hp - left);
                world.Get<Fights>().Wound(man, hero, hero.Hp - left);
            });
            game.Play(0.2);
            Assert.Equal(($"{shown} / 100", shown), (Shown("Hud/Status/Bars/Health/Number"), Shown("Hud/Target/Life/Number")));
        }

        string Shown(string label) => game.Find(label).GetComponent<Label>()!.ShownText;
    }

    [Fact]
    public void Clicking_a_distant_player_says_he_is_too_far_away_and_offers_a_fight_only_from_nearer()
    {
        Meet(asMates: false);
        ClickAhead(GameConfig.ClickCastRange + 4, "Out of reach");
        ClickAhead(GameConfig.ClickCastRange - 1, "To fight, click again");
        game.Click(He.LocalPosition + Vector3.UnitY);
        game.Play(0.1);
        Assert.Equal(He.Pid, Data.AutoCheckLockUnitId);

        // More of the ground ahead is on the screen than beside the hero.
        void ClickAhead(float metres, string answer)
        {
            game.OnServer((world, me) => Fights.Of(world.Find(Man)!).Position = me.Position + Vector2.UnitY * metres);
            He.ForceStopUnitMove();
            He.LocalPosition = He.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitZ * metres;
            game.Play(0.1);
            game.Click(He.LocalPosition + Vector3.UnitY);
            game.UntilText(answer);
        }
    }

    /// <summary>The hero has struck another player, who has run away, and no blow has fallen for a few seconds.</summary>
    void Flee(int weapon, float metres)
    {
        Meet(asMates: false);
        Wield(weapon);
        PutBeside();
        He.OnHit();
        game.Hold(Key.Space, 0.1);
        game.Until("a blow", () => Hp(Man) < 1000, 2);
        PutBeside(metres);
        game.Play(FightRule.Quiet + 1);
    }

    [Theory]
    [InlineData(2501, "tap")]
    [InlineData(Club, "tap")]
    [InlineData(2501, "key 1")]
    [InlineData(2501, "key 3")]
    [InlineData(2501, "follows")]
    [InlineData(Club, "follows")]
    public void A_challenged_player_is_still_the_target_after_a_short_pause(int weapon, string way)
    {
        Flee(weapon, metres: 1.1f);
        Assert.Equal((He.Pid, false), (Data.AutoCheckLockUnitId, Foes.IsAtPeace(He)));
        if (way == "follows")
        {
            PutBeside(10);
            game.Hold(Key.D, 0.2);
            game.Hold(Key.D, 0.2);
        }
        else PutBeside();
        if (way.StartsWith("key", StringComparison.Ordinal)) game.Press((Key)way[^1]);
        else game.Holding(Key.Space, () => game.Until("a blow", () => Hp(Man) < 1000, 6));
        game.Until("a blow", () => Hp(Man) < 1000, 2);
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("a click on the ground")]
    [InlineData("flight")]
    [InlineData("a long pause")]
    public void A_challenged_player_stops_being_the_target_after(string way)
    {
        Flee(2501, metres: 3);
        if (way == "Escape") game.Press(Key.Escape);
        else if (way == "flight") PutBeside(GameConfig.ClickCastRange + 3);
        else if (way == "a long pause") game.Play(FightRule.Quarrel);
        else game.Click(Hero.LocalPosition - Vector3.UnitX * 3);
        game.Play(0.2);
        PutBeside();
        game.Hold(Key.Space, 1);
        Assert.Equal((0ul, 1000f), (Data.AutoCheckLockUnitId, Hp(Man)));
    }

    [Fact]
    public void A_blow_begun_in_a_quarrel_still_lands()
    {
        Meet(asMates: false);
        Wield(Club);
        PutBeside();
        Provoke();
        game.Play(FightRule.Quarrel - 0.4 - 0.8);
        game.Press(Key.Space);
        game.Play(1.5);
        Assert.True(Hp(Man) < 1000);
    }

    [Fact]
    public void A_player_thrown_back_again_and_again_still_gets_a_blow_in()
    {
        Meet(asMates: false);
        Wield(Club);
        PutBeside();
        He.OnHit();
        game.Holding(Key.Space, () =>
        {
            game.Until("a blow", () => Hp(Man) < 1000);
            for (var tries = 0; tries < 40 && Hp(Data.LoginUid) == 1000; tries++)
            {
                HeStrikes();
                game.Play(0.25);
            }
        });
        Assert.True(Hp(Data.LoginUid) < 1000);
    }

    [Theory]
    [InlineData(1, 300)]
    [InlineData(2, 0)]
    public void Against_clubs_the_hero_still_gets_his_turns(int clubs, double milliseconds)
    {
        Meet(asMates: false);
        Wield(Club);
        Peer[] rivals = clubs == 1 ? [peer] : [peer, Companion(Man + 1, DryCreek)];
        Player[] Rivals(World world) => [.. rivals.Select((_, i) => world.Find(Man + i)!)];
        game.OnServer((world, me) =>
        {
            foreach (var rival in Rivals(world))
            {
                Outfit.Set(rival.Hero, Outfit.Weapon, Bags.Of(rival).Make(Club, durability: 1000));
                world.Get<Shelter>().Leave(rival);
            }
        });
        PutBeside();
        He.OnHit();
        game.Line.Delay(milliseconds);
        var (turns, before) = (0, 1000f);
        game.Holding(Key.Space, () =>
        {
            for (var tenth = 0; tenth < 100; tenth++)
            {
                game.OnServer((world, me) =>
                {
                    // The rivals follow the hero, except while a blow throws them back.
                    foreach (var rival in Rivals(world).Select(Fights.Of).Where(rival => Fights.May(rival, server::JqConfig.TwoDimConfig.UnitState.Move)))
                    {
                        (rival.Position, rival.Angle) = (me.Position + Fighter.Direction(rival.Id * 180) * 0.9f, rival.Id * 180 + 180);
                        me.Place.Tell(server::Mox.Network.ServerPushId.SCENE_MOVE, new server::map.S2C_moveAction { actorId = rival.Id, x = rival.Position.X, y = rival.Position.Y, angle = rival.Angle });
                    }
                    var left = Fights.Of(world.Find(Man)!).Hp;
                    if (left < before) turns++;
                    (before, Fights.Of(me).Hp) = (left, 1000);
                });
                if (tenth % 5 < clubs) rivals[tenth % 5].Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, new map.C2S_castNormalAttack { targetId = Data.LoginUid, skillId = (int)Ring.Whirl }).GetAwaiter().GetResult();
                game.Play(0.1);
            }
        });
        game.Line.Delay(0);
        Assert.InRange(turns, 4, 100);
    }

    [Theory]
    [InlineData(2501)]
    [InlineData(Club)]
    [InlineData(2503)]
    public void Disconnecting_does_not_dodge_a_blow_that_has_begun(int weapon)
    {
        Meet(asMates: false);
        Wield(weapon);
        PutBeside();
        He.OnHit();
        game.Press(Key.Space);
        game.Until("a swing", () => Hero.State.InSkill());
        game.Server.Drop(Man);
        game.Play(1);
        Assert.InRange(game.Ask((world, _) => world.FindAccount(Man)!.Hero.hp), 1, 999);
    }

    /// <summary>The hero and a friend have exchanged a practice blow or two. Then a shambler comes and bites the hero, but the friend stands nearer.</summary>
    [Theory]
    [InlineData(false, 0, 2501)]
    [InlineData(false, 60, 2501)]
    [InlineData(true, 60, 2501)]
    [InlineData(false, 0, Club)]
    public void An_enemy_that_bites_is_targeted_before_a_nearer_sparring_partner(bool strikesBack, double later, int weapon)
    {
        Meet(asMates: false);
        Wield(weapon);
        PutBeside();
        He.OnHit();
        game.Press(Key.Space);
        game.Until("a blow", () => Hp(Man) < 1000, 2);
        // A whirl of the club leads on to a second blow, which is meant for the friend as well.
        game.Until("the end of the swing", () => !Hero.State.InSkill());
        game.Play(0.5);
        Recover();
        if (strikesBack) Provoke();
        game.Play(later);
        PutBeside();
        var foe = game.Ask((world, me) =>
        {
            var foe = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, me.Position - Vector2.UnitX * 1.5f, 90);
            Casts.Rouse(foe, Fights.Of(me));
            return foe;
        });
        game.Until("a bite", () => Hp(Data.LoginUid) < 1000);
        game.HoldUntil(Key.Space, "its end", () => !game.Ask((_, _) => foe.IsAlive), 10);
        Assert.Equal(1000, Hp(Man));
    }

    [Theory]
    [InlineData(Key.E)]
    [InlineData(Key.T)]
    public void Starting_work_or_Auto_drops_a_stranger_as_the_target(Key wish)
    {
        Meet(asMates: false);
        game.Approach("Berry bush");
        PutBeside();
        He.OnHit();
        game.Play(0.1);
        Assert.Equal(He.Pid, Data.AutoCheckLockUnitId);
        game.Press(wish);
        game.Play(0.3);
        Assert.Equal((0ul, 0ul), (Data.AutoCheckLockUnitId, Data.MouseClickTargetId));
    }

    [Fact]
    public void On_Auto_the_hero_returns_each_blow_of_a_stranger_once_even_if_he_heals()
    {
        Meet(asMates: false);
        game.Click("Hud/Auto");
        for (var blow = 0; blow < 2; blow++)
        {
            PutBeside();
            HeStrikes();
            game.Until("the answer", () => Hp(Man) < 1000);
            game.OnServer((world, _) => Fights.Of(world.Find(Man)!).Hp = 1000);
            game.Play(6);
            Assert.Equal((true, 1000f), (Data.IsInAuto, Hp(Man)));
        }
    }

    [Fact]
    public void On_Auto_the_hero_ignores_a_blow_that_answers_his_own()
    {
        Meet(asMates: false);
        PutBeside();
        He.OnHit();
        game.Press(Key.Space);
        game.Until("his blow", () => Hp(Man) < 1000);
        game.Click("Hud/Auto");
        Recover();
        HeStrikes();
        game.Until("the answer", () => Hp(Data.LoginUid) < 1000);
        game.Play(3);
        Assert.Equal((true, 1000f), (Data.IsInAuto, Hp(Man)));
    }

    [Fact]
    public void Auto_does_not_continue_an_earlier_duel()
    {
        Meet(asMates: false);
        PutBeside();
        Provoke();
        game.Press(Key.T);
        game.Play(FightRule.Quarrel - 1);
        Assert.Equal((true, 1000f), (Data.IsInAuto, Hp(Man)));
    }

    [Theory]
    [InlineData(2501)]
    [InlineData(Club)]
    public void A_held_attack_strikes_an_enemy_biting_the_heros_friend(int weapon)
    {
        Meet(asMates: false);
        Wield(weapon);
        var start = Hero.LocalPosition;
        foreach (var (metres, from) in ((float, float)[])[(1.5f, 0), (1.5f, 180), (3, 0), (3, 270), (7, 0), (7, 90)])
        {
            Hero.LocalPosition = start;
            Hero.TellPlace();
            game.Play(0.2);
            PutBeside(metres);
            var foe = game.Ask((world, me) =>
            {
                var friend = Fights.Of(world.Find(Man)!);
                var foe = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, friend.Position + Fighter.Direction(from) * 2);
                foe.Hp = 80;
                Casts.Rouse(foe, friend);
                return foe;
            });
            game.Until($"bite from {from} degrees, {metres} m away", () => Hp(Man) + Hp(Data.LoginUid) < 2000);
            game.Until($"foe from {from} degrees, {metres} m away, where blows meet him",
                () => Data.GetPlayerUnit((ulong)foe.Id)!.LocalPosition is var shown && Vector2.Distance(new(shown.X, shown.Z), game.Ask((_, _) => foe.Position)) < 0.05f, 1);
            game.HoldUntil(Key.Space, $"the death of the foe from {from} degrees, {metres} m away", () => !game.Ask((_, _) => foe.IsAlive), 10);
        }
    }

    [Fact]
    public void Clan_mates_cannot_harm_the_hero_and_a_click_on_one_says_so()
    {
        Meet(asMates: true);
        PutBeside();
        HeStrikes();
        game.Play(1.5);
        Assert.Equal(1000, Hp(Data.LoginUid));
        He.OnHit();
        game.UntilText("You're on the same side");
        Assert.Equal((0ul, 0ul), (Data.AutoCheckLockUnitId, Data.MouseClickTargetId));
        game.Click(He.LocalPosition + Vector3.UnitY);
        game.UntilText("Clan members can't fight each other");
    }

    [Fact]
    public void In_the_Barrow_clicking_a_clan_mate_keeps_the_king_targeted()
    {
        Meet(asMates: true, Barrow);
        PutBeside();
        var foe = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, me.Position + Vector2.UnitY, 180).Id);
        game.Until("the ring", () => Data.AutoCheckLockUnitId == (ulong)foe);
        He.OnHit();
        game.Press(Key.Tab);
        game.Play(0.1);
        Assert.Equal((ulong)foe, Data.AutoCheckLockUnitId);
    }
}
