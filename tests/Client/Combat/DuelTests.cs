extern alias server;
using Mox.Units;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Corin against a hero of his level.</summary>
public sealed class DuelTests : IDisposable
{
    const uint Corin = 10718101;
    const int Roast = 1706, Tunic = 2821, HideTrousers = 2822, FurBoots = 2823, Jerkin = 2561, WolfHood = 2565;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    /// <summary>Gives the hero the gear he could have crafted by that level, and puts Corin in front of him.</summary>
    RobotUnit Prepare(int level, int weapon)
    {
        int[] clothes = level < 4 ? [0, 0, 0, 0] : level < 6 ? [0, Tunic, HideTrousers, 0] : [level < 9 ? 0 : WolfHood, Jerkin, HideTrousers, FurBoots];
        Game.OnServer((world, me) =>
        {
            me.Hero.level = level;
            foreach (var (slot, item) in ((int[])[.. clothes, 0, weapon]).Index().Where(worn => worn.Item != 0))
            {
                var piece = Bags.Of(me).Make(item, durability: 1000);
                Bags.Tell(me, made: [piece]);
                Outfit.Set(me.Hero, slot + 1, piece);
            }
            world.Get<Bags>().Give(me, Goods.Of(Roast, 6));
            me.Hero.equipSlot8 = Roast;
            Fights.Of(me).Hp = Fights.Of(me).MaxHp;
            world.Get<Heroes>().Tell(me);
        });
        return ring.AddStranger(Corin, 3, thinks: true);
    }

    /// <summary>Holds Space until one of the two has lost. A skilled hero also uses his skills and eats.</summary>
    /// <returns>How many seconds they fought.</returns>
    float Fight(RobotUnit he, bool isSkilled)
    {
        var (seconds, next, skill, hp) = (0f, 0.5f, 0, he.ClientData.Hp);
        Game.Holding(Key.Space, () =>
        {
            for (; !he.IsDead && Hero.ClientData.Hp > he.GetAttack() && seconds < 120; seconds += FrameSeconds)
            {
                Game.Frame();
                // What Corin eats counts on the server too.
                if (he.ClientData.Hp > hp) Assert.Equal(he.ClientData.Hp, ring.ServerHp(he), 1f);
                hp = he.ClientData.Hp;
                if (!isSkilled || seconds < next) continue;
                next = seconds + 0.5f;
                Game.Press(Hero.ClientData.Hp < Hero.ClientData.MaxHp * 0.65f ? Key.Q : (Key)FriendlyFireTests.Skills[skill++ % 3]);
            }
        });
        return seconds;
    }

    [Theory]
    [InlineData(4, 2501), InlineData(4, 2502), InlineData(6, 2562), InlineData(8, 2564), InlineData(10, 2566)]
    public void Corin_falls_to_skills_and_food_but_not_at_once(int level, int weapon)
    {
        var he = Prepare(level, weapon);
        var seconds = Fight(he, isSkilled: true);
        Assert.True(he.IsDead, $"he has {he.ClientData.Hp} hit points left");
        Assert.InRange(seconds, 15, 60);
        // The server has counted Corin's blows, kicks and meals as the client did, so his death is earned.
        Assert.DoesNotContain(Game.ServerLog, static line => line.Contains("reports", StringComparison.Ordinal));
        Assert.True(Game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Single().IsEarned));
    }

    /// <summary>Another server might charge the player's own food for it.</summary>
    [Fact]
    public void Other_servers_are_not_told_that_Corin_eats()
    {
        Game.Server.IsPlain = true;
        Game.LogInAgain();
        var he = Prepare(4, 2501);
        he.ClientData.Hp = 10;
        var before = Data.RequestCount;
        he.PlayerObj.Object.GetComponent<Mox.AI.RobotAgent>()!.Eat();
        Assert.Equal((true, before), (he.ClientData.Hp > 10, Data.RequestCount));
    }

    [Fact]
    public void Corin_waits_for_the_first_blow_and_Auto_fights_him_to_the_end()
    {
        var he = Prepare(4, 2501);
        var before = (Hero.ClientData.Hp, he.LocalPosition);
        Game.Play(3);
        Assert.Equal(before, (Hero.ClientData.Hp, he.LocalPosition));
        Game.Press(Key.T);
        Game.Until("an end", () => he.IsDead || Hero.ClientData.Hp <= he.GetAttack(), 90);
        Assert.True(Data.IsInAuto);
        Assert.InRange(Lost(he), he.ClientData.MaxHp / 2, he.ClientData.MaxHp);
    }
}
