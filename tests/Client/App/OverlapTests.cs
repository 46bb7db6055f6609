extern alias server;
using Mox.Build;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.App;

/// <summary>Things that change the view, the interface and the hero for a while must restore them, in whatever order they end.</summary>
public sealed class OverlapTests : PlayedTests
{
    const int Bed = 4105;

    static readonly Vector3 BesideTheBed = new(0.2f, 0, 4.2f);

    static GameDataMgr Data => PlayedGame.Data;
    static FurnitureBed TheBed => (FurnitureBed)FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!;

    void Sleep()
    {
        // Otherwise the hero wouldn't be tired again so soon.
        game.OnServer((_, me) => me.Account.Saved<RestTimes>().ReadyAt.Clear());
        TheBed.DoFunction();
    }

    /// <summary>The request has to be repeated while the view is still changing.</summary>
    void Leave() => game.Until("the end of build mode", () =>
    {
        if (BuildModeMgr.Instance.InBuildMode) BuildModeMgr.Instance.Exit(true);
        return !BuildModeMgr.Instance.InBuildMode;
    });

    static string Left => string.Join(", ", from flag in new (string What, bool Is)[]
    {
        ("the camera stays behind", Data.cameraManager!.LockMode != CameraLockMode.None),
        ("the interface is hidden", Scenes.Find("Hud/Build") == null || !GuiMgr.Instance.staticJoystick!.Visible),
        ("build mode", BuildModeMgr.Instance.InBuildMode),
        ("an aim", FightManager.CurrentSkillCircle != 0 || FightManager.SkillAreaEnabled),
        ("a sleep", Data.myPlayerUnit!.StateMachine.HasState(State.Sleep) || PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS) && TheBed.GetCDLeftTime() < 1),
        ("a walk", Data.myPlayerUnit.State.IsMove || Data.myPlayerUnit.StateMachine.HasState(State.MoveS)),
        ("the hero is attached to something", Data.myPlayerUnit.PlayerObj.Parent != Data.UnitLayer.Transform),
    } where flag.Is select flag.What);

    [Fact]
    public void Whatever_overlaps_the_hero_is_free_afterwards()
    {
        game.WalkIn();
        game.Play(2);
        (string Name, Action Begin, Action End)[] deeds =
        [
            ("aiming", () => Keys.Feed((Key)'2', true), () => Keys.Feed((Key)'2', false)),
            ("sleeping", Sleep, () => TheBed.StopFunction()),
            ("building", () => game.Press(Key.B), Leave),
            ("talking", () => Mox.Units.Npc.NpcHelper.ShowNormalNpcDialog(101), () => EventConstants.DIALOG_HIDE.Send()),
            ("the last blow", () => Data.cameraManager!.EnemyDeathFocus(true), () => { }),
            ("Auto", () => game.Press(Key.T), () => { if (Data.IsInAuto) Data.SendServerToChangeAutoState(); }),
        ];
        List<string> wrong = [];
        foreach (var one in deeds)
            foreach (var other in deeds.Where(deed => deed != one))
            {
                game.StandAt(BesideTheBed);
                game.Until("the bed", () => GatherMgr.Instance.CurrentOptFurnitureId == TheBed.GetBuildingId());
                Data.ClearAllSkillCd();
                one.Begin();
                game.Play(0.5);
                other.Begin();
                game.Play(0.3);
                one.End();
                game.Play(0.5);
                other.End();
                game.Play(0.5);
                // A skill only helps "Auto", which goes on afterwards.
                if (Data.IsInAuto) Data.SendServerToChangeAutoState();
                game.Play(1.5);
                if (Left is not "" and var left) wrong.Add($"{one.Name}, then {other.Name}: {left}");
            }
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }
}
