using common;
using Jq.ConfigGen;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Progression;

public sealed class HeroTests : PlayedTests
{
    const long Stranger = 77;

    public HeroTests() => game.WalkIn();

    static HeroMgr Heroes => HeroMgr.Instance;
    static long MyId => (long)Data.myId;

    static UserHero Hero(long owner, int level = 1) => new() { heroId = Data.myProfile!.mainHeroId, userId = owner, level = level };

    [Fact]
    public void A_push_is_merged_into_the_known_record_and_reaches_the_unit()
    {
        var me = Data.myPlayerUnit!;
        var stored = Heroes.GetHero(Data.myProfile!.mainHeroId)!;
        var heard = new List<EventConstants>();
        EventConstants[] events =
            [EventConstants.PLAYER_INFO_CHANGE, EventConstants.MESSAGE_HERO_UPDATE_STATE, EventConstants.PLAYER_HP_CHANGE];
        foreach (var what in events) what.Listen(_ => heard.Add(what));
        EventConstants.ENEMY_HP_CHANGE.Listen(_ => heard.Add(EventConstants.ENEMY_HP_CHANGE));

        Heroes.UpdateUserHero([Hero(Stranger), Hero(0), new UserHero { heroId = 5, userId = MyId }]);
        Assert.Empty(heard);
        Assert.Null(Heroes.GetHero(5));
        Assert.Null(Heroes.GetOtherHero($"{Stranger}"));

        var pushed = Hero(MyId);
        pushed.hp = 40;
        pushed.name = "Somebody else";
        pushed.equipSlot2 = 8;
        Push(Data.pushDelegate.OnReceiveUserHero, pushed);
        Assert.Same(stored, me.userHeroData);
        Assert.Equal((40f, "Survivor 1"), (me.ClientData.Hp, me.ClientData.Name));
        Assert.Equal([0, 8, 0, 0, 0, 0], stored.EquipSlotList);
        Assert.Equal(events, heard);
    }

    [Fact]
    public void Equipment_counts_in_full_for_the_players_hero_and_only_in_fights_for_others()
    {
        const int Axe = 2701, Pick = 2702, Hat = 2703, Pack = 2704;
        int[] items = [Axe, Pick, Hat, Pack];
        EquipmentMgr.Instance.HandleEquipmentAdd([.. items.Select(item => new response.UserEquipment { equipId = item + 1000, itemId = item })]);
        foreach (var (owner, gains) in new[] { (MyId, (10, 500, 4f, 1f)), (Stranger, (0, 0, 4f, 1f)) })
        {
            var (bare, hero) = (Hero(owner), Hero(owner));
            (hero.equipSlot1ItemId, hero.equipSlot5ItemId, hero.equipSlot6ItemId) = (Hat, Pack, Axe);
            (hero.equipSlot1, hero.equipSlot5, hero.equipSlot6, hero.equipSlot7) = (Hat + 1000, Pack + 1000, Axe + 1000, Pick + 1000);
            Assert.Equal(gains, (hero.hpMax - bare.hpMax, hero.getTotalWeight() - bare.getTotalWeight(),
                hero.GetAttack() - bare.GetAttack(), hero.GetDefense() - bare.GetDefense()));
            Assert.Equal((true, owner == MyId, false), (hero.HasEquip(Hat), hero.HasEquip(Pick), bare.HasEquip(0)));
        }
    }

    [Fact]
    public void Levels_outside_the_table_get_the_nearest_values()
    {
        var table = JobStateConfig.GetConfig(JobConfig.GetConfig((uint)Data.myProfile!.mainHeroId)!.JobStateID)!;
        var highest = (int)table.LvMax;
        Assert.Equal((int)table.HpMax[0], Hero(MyId, 0).hpMax);
        Assert.Equal((0u, 1f), (Hero(MyId, highest).nextLvExp, Hero(MyId, highest).GetExpRate()));
        for (var level = 1; level <= highest + 1; level++)
            Assert.Equal(level > 1 && level <= highest, Heroes.GetLevelUpAddPoints(Hero(MyId, level)) is > 0 and < 10);
        Assert.Empty(game.TakeFaults());

        Assert.Equal((int)table.HpMax[^1], Hero(MyId, highest + 1).hpMax);
        Assert.Contains("'HpMax' has no value for level", Assert.Single(game.TakeFaults()));

        var jobless = new UserHero { heroId = 5 };
        Assert.Equal((1, 100u, 0f, "5"), (jobless.hpMax, jobless.hungerMax, jobless.GetMoveSpeed(), jobless.desc));
        Assert.All(game.TakeFaults(), fault => Assert.StartsWith("JobConfig not found, ID =5", fault, StringComparison.Ordinal));
    }

    [Fact]
    public void The_hero_comments_on_a_blow_that_nearly_kills_him()
    {
        void Strike(int hpLeft) => Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked { targetId = MyId, actorId = Stranger, damage = 5, currentHp = hpLeft });
        Strike(30);
        Strike(15);
        var lines = ChatConfig.GetConfig(ChatConfig.LOW_HP)!.Content.Select(Mox.Language.LanguageString.GetLang).ToArray();
        game.Until("the hero's comment", () => Scenes.FindAll<Label>().Any(label => label.ActiveAndEnabled && lines.Contains(label.Text)));
    }

    [Fact]
    public void Only_falling_below_a_fifth_is_commented_on_and_names_are_measured_in_bytes()
    {
        foreach (var (from, to, remarked) in new[] { (20, 19, true), (25, 20, false), (19, 5, false) })
            Assert.Equal(remarked, Heroes.CheckIsFirstLowRate(100, from, to, 0.2f));
        foreach (var (name, legal) in new[] { ("fourteen bytes\n\n", true), ("fifteen letters", false), ("Катерина", false) })
            Assert.Equal(legal, Heroes.CheckNameLengthLegal(name));
    }
}
