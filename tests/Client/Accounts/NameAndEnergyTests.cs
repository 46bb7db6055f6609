extern alias server;
using static Nerrin.Client.Tests.PlayedGame;
using GameConfig = server::Jq.ConfigGen.GameConfig;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Accounts;

public sealed class NameAndEnergyTests : PlayedTests
{
    const int Tea = 7201;

    static int Energy => Data.energyInfo!.actionEnergy;

    void SetGold(long gold) => game.OnServer((world, me) =>
        world.Get<Server.Bags>().Trade(me, new() { Gold = Data.GetTotalGold() }, new() { Gold = gold }));

    [Fact]
    public void The_first_rename_is_free_and_a_refused_one_costs_nothing()
    {
        game.Server.PatchAccount(5, new() { ["Name"] = "Ada" });
        game.WalkIn();
        SetGold(25);
        foreach (var (name, code) in new[] { ("ada ", 500), ("survivor 99", 500), ("  ", 4), ("\u3164\uFFA0\u115F", 4), ("[ff0000]x", 4), ("a\u202eb", 4), (new string('x', 50), 501), (new string('x', 10000), 7111), ("生存者生存者", 501) })
        {
            HeroMgr.Instance.SendChangeNameMessage(name);
            game.UntilFault($"Command Id: 501 Error Code: {code}");
        }
        void Rename(string name)
        {
            HeroMgr.Instance.SendChangeNameMessage(name);
            game.UntilText(name);
        }
        Assert.True(Data.canChangeNameFree);
        Rename("Зоя");
        Assert.Equal((25, false), (Data.GetTotalGold(), Data.canChangeNameFree));
        Rename("Old Tom");
        HeroMgr.Instance.SendChangeNameMessage("Third");
        game.UntilFault("Error Code: 11");
        game.TravelTo(Jq.ConfigGen.RaidConfig.neighbor1);
        Assert.Equal("Old Tom", Data.myPlayerUnit!.ClientData.Name);

        game.Restart();
        game.WalkIn();
        Assert.Equal(("Old Tom", 5, false), (Data.myProfile!.name, Data.GetTotalGold(), Data.canChangeNameFree));
    }

    [Fact]
    public void A_world_that_says_nothing_about_names_allows_all_but_an_empty_one()
    {
        game.WalkIn();
        var shipped = (GameConfig.PlayerNameMinLength, GameConfig.PlayerNameMaxLength);
        (GameConfig.PlayerNameMinLength, GameConfig.PlayerNameMaxLength) = (0, 0);
        foreach (var name in new[] { "Ada", "" }) HeroMgr.Instance.SendChangeNameMessage(name);
        game.UntilFault("Command Id: 501 Error Code: 4");
        (GameConfig.PlayerNameMinLength, GameConfig.PlayerNameMaxLength) = shipped;
        Assert.Equal("Ada", Data.myProfile!.name);
    }

    [Fact]
    public void Sending_a_name_again_over_a_slow_connection_is_not_refused()
    {
        const int NewName = (int)Mox.GUI.PanelId.CHANGE_NAME;
        game.WalkIn();
        PanelManager.CheckShow((Mox.GUI.PanelId)NewName);
        game.Find("NewName/Name");
        game.Play(0.5);
        game.Type("Ada");
        game.Line.Stall(2);
        foreach (var again in new Action[] { () => game.Press(Key.Enter), () => game.Press(Key.Enter), () => game.Click(Nerrin.Driving.Driver.PlaceOf(Scenes.Find("NewName/Rename")!)) })
        {
            again();
            game.Play(0.5);
        }
        game.Until("its end", () => Scenes.Find("NewName") == null);
        Assert.Equal("Ada", Data.myProfile!.name);
    }

    [Theory]
    [InlineData(Key.W, true)]
    [InlineData(Key.Space, true)]
    [InlineData(Key.Space, false)]
    [InlineData(Key.I, true)]
    public void After_confirming_a_name_the_player_can_play_on_at_once(Key key, bool isHeld)
    {
        game.WalkIn();
        PanelManager.CheckShow(Mox.GUI.PanelId.CHANGE_NAME);
        game.Find("NewName/Name");
        game.Play(0.5);
        game.Type("Ada");
        game.Press(Key.Enter);
        game.Until("its end", () => Scenes.Find("NewName") == null);
        var place = Driver.Hero.LocalPosition;
        if (isHeld) game.HoldUntil(key, "answer", IsAnswered, 1.5);
        else game.Until("the answer", () =>
        {
            game.Press(key);
            game.Play(0.1);
            return IsAnswered();
        }, 1.5);

        bool IsAnswered() => Driver.Hero.State.InSkill() || Scenes.Find("Bag") != null || Vector3.Distance(place, Driver.Hero.LocalPosition) > 1;
    }

    [Theory]
    [InlineData(Mox.GUI.PanelId.CHANGE_NAME, "NewName")]
    [InlineData(Mox.GUI.PanelId.CHANGE_PET_NAME, "PetName")]
    public void The_only_field_of_a_window_keeps_the_keyboard_when_the_title_is_clicked(Mox.GUI.PanelId id, string window)
    {
        game.Prepare("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "hp": 100, "hunger": 90, "name": "" } } } }""");
        game.WalkIn();
        PanelManager.CheckShow(id);
        game.Find(window);
        game.Play(1);
        game.Type("Ad");
        game.Click(Nerrin.Driving.Driver.PlaceOf(Scenes.Find(window + "/Title")!));
        game.Type("a");
        Assert.Equal("Ada", Scenes.Find(window)!.GetComponentsInChildren<InputField>()[0].Value);
    }

    [Fact]
    public void Clicking_the_windows_title_does_not_interrupt_typing_a_name()
    {
        game.WalkIn();
        PanelManager.CheckShow(Mox.GUI.PanelId.CHANGE_NAME);
        game.Click("NewName/Title");
        game.Press(Key.B);
        game.Type("Bob");
        game.Press(Key.Enter);
        game.Until("its end", () => Scenes.Find("NewName") == null);
        Assert.Equal(("Bob", false), (Data.myProfile!.name, Mox.Build.BuildModeMgr.Instance.InBuildMode));
    }

    [Fact]
    public void Energy_is_free_twice_and_then_costs_the_price_shown()
    {
        game.WalkIn();
        SetGold(25);
        Data.SendMessageGetTutorialEnergy();
        game.UntilFault("Error Code: 7205");
        game.OnServer((world, me) => world.Get<Server.Energy>().Spend(me, 80));
        game.Click("Hud/Menu/Map");
        game.Click("MessageBox/Yes"); // the map's tip
        foreach (var wanted in new[] { 50, 80, 100 })
        {
            game.Click("MoreEnergy");
            game.Click("MessageBox/Yes");
            game.Until($"{wanted} energy", () => Energy == wanted);
        }
        Assert.Equal(15, Data.GetTotalGold());

        game.OnServer((world, me) => world.Get<Server.Energy>().Spend(me, 80));
        Data.SendMessageGetTutorialEnergy();
        game.UntilFault("Error Code: 7206");
        foreach (var (item, count, gold, code) in new[] { (Tea, 1, 0, 2), (Tea, -1, -10, 2), (Tea, 2, 20, 11), (1701, 1, 0, 1102) })
        {
            Data.SendBuyVitalityMessage(item, count, gold);
            game.UntilFault($"Command Id: 120 Error Code: {code}");
        }
        Assert.Equal((15, 20), (Data.GetTotalGold(), Energy));
    }
}
