extern alias server;
using System;
using System.Numerics;
using Jq.Game;
using Mox.Manager;
using Mox.Network;
using Nerrin.Engine;
using request;
using server::Nerrin.Server;
using Xunit;

namespace Nerrin.Client.Tests;

public sealed class QuestTests : IDisposable
{
    const uint Bert = 101, Firewood = 60005101, Wolf = 60005102, Daily = 60005110, Berries = 60005111;
    const int Wood = 1001, Berry = 1701, Roast = 1706, LoneWolf = 10702003;
    const string FirewoodDone = """ "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true } ] } } """;

    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    static QuestStateC State(uint quest) => PlayerQuestDataMgr.Instance.StateOf(quest);
    int Roasts => game.Ask((world, me) => world.Get<Bags>().Count(me, Roast));

    void Gather(int item, int count) => game.OnServer((world, me) => world.Announce(new ResourceGathered(me, 0, [new ItemCount(item, count)])));

    void AskInVain(uint quest)
    {
        PlayedGame.Data.SendData(new IdReq { id = (int)quest }, ClientRequestId.QUEST_PROGRESS);
        game.UntilFault("Command Id: 121");
    }

    void Talk(params int[] answers)
    {
        game.TalkTo(Bert);
        game.ReadOn();
        foreach (var answer in answers)
        {
            game.Click($"Dialog/Option{answer}");
            game.ReadOn();
        }
        game.Play(0.3);
    }

    [Fact]
    public void A_quest_is_refused_accepted_counted_over_a_restart_and_paid_once()
    {
        game.WalkIn();
        game.UntilText("!", "QuestMark");
        Talk(2);
        Assert.Equal(QuestStateC.Acceptable, State(Firewood));
        Talk(1);
        Gather(Wood, 4);
        var before = Roasts;
        AskInVain(Firewood);
        Assert.Equal((QuestStateC.Working, before), (State(Firewood), Roasts));

        game.Restart();
        game.WalkIn();
        game.UntilText("4/6", "Quests");
        Gather(Wood, 3);
        game.UntilText("?", "QuestMark");
        Talk();
        AskInVain(Firewood);
        Assert.Equal((QuestStateC.Commited, before + 1), (State(Firewood), Roasts));
        Assert.Null(Scenes.Find("Quests"));
    }

    [Fact]
    public void The_next_quest_waits_for_its_level_and_is_then_one_of_several_to_choose_from()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        AskInVain(Wolf);
        Assert.Equal((QuestStateC.UnAcceptable, QuestStateC.Acceptable), (State(Wolf), State(Daily)));

        game.OnServer((world, me) => world.Get<Heroes>().GainExp(me, 50));
        Assert.Equal(QuestStateC.Acceptable, State(Wolf));
        PanelManager.Close(Mox.GUI.PanelId.LEVEL_UP_PANEL);
        game.TalkTo(Bert);
        game.UntilText("A howl in the Hollow", "Dialog/Option1");
        game.Click("Dialog/Option1");
        game.ReadOn();
        game.Play(0.1);
        game.OnServer((world, me) => world.Get<Quests>().Advance(me, server::Jq.ConfigGen.QuestConfig.GetConfig(Daily)!));
        Assert.Equal((QuestStateC.Working, QuestStateC.Working), (State(Wolf), State(Berries)));
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        Assert.Equal(QuestStateC.Finish, State(Wolf));
    }

    [Fact]
    public void A_running_quest_blocks_its_rival_and_keeps_its_targets_active_also_over_a_second_log_in()
    {
        const uint Target = 900;
        // The store keeps the rows that it has at the log-in; everybody else reads them anew in each scene.
        Jq.ConfigGen.QuestConfig.GetConfig(Firewood)!.ConflictQuest = Wolf;
        game.WalkIn();
        Jq.ConfigGen.QuestConfig.GetConfig(Firewood)!.TargetNpcId = [Target];
        var npcs = Mox.Engine.GameMgr.Instance.NpcMgr.QuestMgr;
        Talk(1);
        QuestJournal.Instance.LoginReceive(new() { userQuest = { new() { questId = (int)Firewood, state = (int)QuestState.Working } } });
        Assert.Equal((QuestStateC.ConflictQuest, true), (State(Wolf), npcs.IsNpcActive(Target)));
        Gather(Wood, 6);
        Assert.False(npcs.IsNpcActive(Target));
        PlayerQuestDataMgr.Instance.ClearQuestLineState(Firewood);
        Assert.Equal(QuestStateC.UnAcceptable, State(Wolf));
    }

    [Fact]
    public void A_visit_counts_on_arrival()
    {
        const uint OverTheWall = 60005202, WalledGarden = 23005201;
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005202 } ] } } }""");
        game.WalkIn();
        Assert.Equal(QuestStateC.Working, State(OverTheWall));
        game.TravelTo(WalledGarden);
        game.Until("its end", () => State(OverTheWall) == QuestStateC.Finish);
    }

    [Fact]
    public void The_daily_quest_comes_once_a_day()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        Talk();
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label is { Text: "Quest complete", ActiveAndEnabled: true });
        Gather(Berry, 6);
        Talk();
        game.UntilText("Quest complete");
        game.LogInAgain();
        Assert.Equal((QuestStateC.Commited, QuestStateC.Commited), (State(Daily), State(Berries)));

        game.Restart(secondsAway: 86400);
        game.WalkIn();
        Assert.Equal((QuestStateC.Acceptable, QuestStateC.UnAcceptable), (State(Daily), State(Berries)));
        Talk();
        Assert.Equal(QuestStateC.Working, State(Berries));
    }
}
