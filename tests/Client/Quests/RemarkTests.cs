extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.GUI.BubbleMsg;
using Mox.Language;
using Nerrin.Client.Tests.Combat;
using Nerrin.Client.Tests.Gathering;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

/// <summary>What the hero says about what happens to him. In these tests chance never keeps him silent.</summary>
public sealed class RemarkTests
{
    const int Axe = 2701, Hat = 2703, Berries = 1701;
    const uint DryCreek = 23000104;

    static void Expect(PlayedGame game, uint situation, Action deed)
    {
        var row = ChatConfig.GetConfig(situation)!;
        var (pause, chances) = (row.CoolDown, row.Random);
        (row.CoolDown, row.Random) = (0, [101]);
        deed();
        game.UntilText(LanguageString.GetLang(row.Content[0]));
        (row.CoolDown, row.Random) = (pause, chances);
    }

    [Fact]
    public void At_home_the_hero_remarks_on_what_he_eats_wears_fells_buys_and_lacks()
    {
        using var game = new PlayedGame();
        game.Prepare($$"""{ "Hero": { "hp": 60, "hunger": 40 }, "Saved": { "Bag": { "FreeGold": 0, "Items": "{{Berries}},9" } } }""");
        game.WalkIn();
        foreach (var item in new[] { Axe, Hat }) game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(item)));
        game.Play(1);
        Expect(game, ChatConfig.EAT_FOOD, () => game.Press(Key.Q));
        Expect(game, ChatConfig.DRESS_UP, () =>
            HeroMgr.Instance.PutonEquipment(Driver.Hero.userHeroData!.heroId, (int)EQUIP_POS.EQUIP_POS_HAT, Mox.Game.PlayerItemManager.Instance.GetItem(Hat)!.m_EquipUUID, 0, 0));
        Expect(game, ChatConfig.BAG_FULL, Refusal.BagIsFull.Tell);
        Expect(game, ChatConfig.ENTER_STORE, () =>
        {
            game.Press(Key.G);
            game.Find("Shop/Entry1");
            game.Press(Key.G);
        });
        Expect(game, ChatConfig.NO_MONEY, () =>
        {
            game.Press(Key.G);
            game.Click("Shop/Tabs/Weapons");
            game.Click("Shop/Entry1/Buy");
            game.UntilText("Not enough gold");
            game.Press(Key.Escape);
            game.Press(Key.G);
        });
        Expect(game, ChatConfig.KEEP_LUMBER, () =>
        {
            var tree = game.Approach("Tree").resource;
            game.HoldUntil(Key.E, "a felled tree", () => tree.hp <= 0, 30);
        });
        game.StandAt(new Vector3(0.2f, 0, 4.2f));
        Expect(game, ChatConfig.ASLEEP, () => game.Press(Key.E));
    }

    [Fact]
    public void The_hero_makes_one_remark_at_a_time_and_none_that_is_out_of_date()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.Play(1);
        var hero = Driver.Hero.userHeroData!;
        Expect(game, ChatConfig.LOW_HP, () => HeroMgr.Instance.RemarkOnHealth(hero, 1));
        Expect(game, ChatConfig.KILL_BOSS, () => Mox.Controller.ChatBubbleController.Instance.ShowChatBubble(ChatConfig.KILL_BOSS));
        Assert.Equal(1, Remarks());
        Expect(game, ChatConfig.LOW_HP, () => HeroMgr.Instance.RemarkOnHealth(hero, 1));
        HeroMgr.Instance.RemarkOnHealth(hero, hero.hpMax);
        Assert.Equal(0, Remarks());

        static int Remarks() => Scenes.FindAll<BubbleMsg>().Count(text => text.msgType == BubbleMsgPanel.MsgType.CHAT_BUBBLE && text.Object.ActiveInHierarchy);
    }

    [Fact]
    public void A_crate_in_the_wild_makes_the_hero_curious()
    {
        using var game = new PlayedGame();
        game.Prepare($$"""{ "RaidId": {{DryCreek}}, "X": -9.5, "Z": -29.4 }""");
        game.WalkIn();
        game.Click("MessageBox/Yes");
        game.Pacify();
        Expect(game, ChatConfig.FIND_TREASURE, () =>
        {
            var crate = game.Approach("Forgotten supplies").resource;
            game.HoldUntil(Key.E, "an open crate", () => crate.hp == -1);
            game.Click("Crate/TakeAll");
        });
    }

    [Fact]
    public void Drinking_too_much_dying_and_blossoms_make_the_hero_say_something()
    {
        const uint MoonlitHollow = 23000202;
        using var game = new PlayedGame();
        game.Prepare("""{ "Hero": { "thirst": 80, "level": 5 }, "Saved": { "Bag": { "Items": "1704,2" } } }""");
        game.WalkIn();
        game.Play(1);
        Expect(game, ChatConfig.TOILET, () =>
        {
            game.Press(Key.I);
            game.Click("Bag/List/Slot1");
            game.Click("Bag/Main");
            game.Press(Key.I);
        });
        game.OnServer((world, me) => world.Get<Server.Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        var sighs = ChatConfig.GetConfig(ChatConfig.LOW_MIND)!.Content.Select(LanguageString.GetLang).ToArray();
        game.Until("a sigh", () => Scenes.FindAll<Label>().Any(label => sighs.Contains(label.Text)));
        game.TravelTo(MoonlitHollow);
        game.Play(1);
        Expect(game, ChatConfig.SAKURA, () => game.HoldUntil(Key.W, "the old tree", () => Driver.Hero.LocalPosition.Z > -2));

        // Each plate in the Moonlit Hollow carries the hero to the next one.
        var plates = game.Find("Plates").Transform;
        foreach (var number in new[] { 1, 2, 0 })
        {
            game.StandAt(plates.GetChild((number + 2) % 3).Position with { Y = 0 });
            game.Until("the next plate", () => Vector3.Distance(Driver.Hero.LocalPosition, plates.GetChild(number).Position with { Y = 0 }) < 3, 2);
            game.Play(0.5);
        }
    }

    [Fact]
    public void The_hero_remarks_on_beaten_enemies_and_on_what_is_special_about_them()
    {
        using var ring = new Ring();
        var (first, second, boss) = (ring.Add(Ring.Bloater, 1.5f), ring.Add(Ring.Bloater, 1.5f, 90), default(EnemyUnit));
        Expect(ring.Game, ChatConfig.KILL_MONSTER, () => Kill(first));
        Expect(ring.Game, ChatConfig.MULTI_KILL, () => Kill(second));
        Expect(ring.Game, ChatConfig.RARE_MONSTER, () => boss = ring.Add(Ring.Shaman, 4, thinks: true));
        Expect(ring.Game, ChatConfig.KILL_BOSS, () => Kill(boss!));

        static void Kill(EnemyUnit enemy) => ZrServerScriptAuto.ConfigScriptAuto._.Attack(1, 1000, Driver.Hero, enemy, Ring.Sword, 0);
    }
}
