/*
 * Feeds raw touches and keys into the running game and checks that walking, selecting and panels
 * don't steal input from each other. Finger 0 holds the stick and finger 1 taps in the world; each
 * touch is followed by one frame, so that the game handles the phases one by one. The constructor
 * waits for both the stick and the villager, since the tests use them without further checks.
 */
using Mox.Engine;
using Mox.GUI;
using Mox.Units.Npc;

namespace Nerrin.Client.Tests.Hud;

/// <summary>Two fingers in the real game: one on the stick, one in the world.</summary>
public sealed class HandTests : PlayedTests
{
    public HandTests()
    {
        game.WalkIn();
        game.Until("the stick", () => GuiMgr.Instance.screenJoystick != null);
        game.Until("the villager", () => Bert is { CanUseRes: true });
    }

    static GameDataMgr Data => GameDataMgr.Instance;
    static BaseNpc? Bert => GameMgr.Instance.NpcMgr.FindMgr[101u]?.SingleOrDefault();
    static Vector3 Place => Data.myPlayerUnit!.LocalPosition;

    void Feed(int finger, TouchPhase phase, Vector2 at)
    {
        Touches.Feed(finger, phase, at);
        GameLoop.RunFrame(0.02f);
    }

    void TapBert()
    {
        // Projects the middle of his collider to the screen and runs finger 1 through every touch
        // phase there, in the order of the enum's values.
        var seen = Data.MainCamera!.WorldToScreen(Bert!.HitCollider.Bounds.Center);
        foreach (var phase in Enum.GetValues<TouchPhase>()) Feed(1, phase, new Vector2(seen.X, seen.Y));
        Assert.Same(Bert, GuiMgr.Instance.ActiveNpc);
    }

    /// <summary>
    /// Measures from where the hero is now, so it proves fresh movement each time it is called, not
    /// an earlier walk.
    /// </summary>
    void ExpectWalk()
    {
        var from = Place;
        game.Until("the hero to walk", () => Vector3.Distance(from, Place) > 0.5f, 3);
    }

    [Fact]
    public void One_hand_walks_while_the_other_selects_a_villager()
    {
        TapBert();
        Assert.True(Bert!.IsShowSelectedCircle);

        var thumb = GuiMgr.Instance.uiRoot!.ToPixels(GuiMgr.Instance.staticJoystick!.Transform.Position);
        Feed(0, TouchPhase.Start, thumb);
        Feed(0, TouchPhase.Held, thumb + new Vector2(0, 60));
        ExpectWalk();
        // Setting off with the stick takes the selection off the villager again.
        Assert.False(Bert.IsShowSelectedCircle);

        // Something asks for the stick, although it is there already.
        PanelManager.CheckShow(PanelId.JOYSTICK);
        ExpectWalk();

        // Hiding the interface must end the stick's movement although finger 0 is still down, and
        // the rest of that touch must neither start it again nor cause a fault.
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.NONE, 1);
        Assert.False(GuiMgr.Instance.isOnJoystickMove);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL, 1);
        Feed(0, TouchPhase.Held, thumb);
        Feed(0, TouchPhase.End, thumb);
        Assert.False(GuiMgr.Instance.isOnJoystickMove);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void Tapping_a_villager_while_walking_leads_the_hero_to_him()
    {
        Keys.Feed(Key.S, true);
        ExpectWalk();
        // S stays down during the tap, so the dialog proves that the tap wins over the held key.
        TapBert();
        game.Find("Dialog");
    }

    [Fact]
    public void A_held_key_keeps_the_hero_walking_when_the_stick_is_shown_again()
    {
        Keys.Feed(Key.S, true);
        ExpectWalk();
        PanelManager.CheckShow(PanelId.JOYSTICK);
        ExpectWalk();
        Keys.Feed(Key.S, false);
        game.Play(0.1);
        Assert.False(GuiMgr.Instance.isOnJoystickMove);
    }

    [Theory]
    [InlineData(PanelId.MESSAGE)]
    [InlineData(PanelId.SYSTEMSETTING)]
    public void Movement_keys_rest_while_a_panel_covers_the_stick(PanelId panel)
    {
        Keys.Feed(Key.S, true);
        ExpectWalk();
        // The message panel needs a question to show, so it is opened through a MessageBox; the
        // other panel opens directly.
        if (panel == PanelId.MESSAGE) new MessageBox("Question", "Stand still?") { No = "No" }.Show();
        else PanelManager.CheckShow(panel);
        game.Until("the hero to stop", () => !GuiMgr.Instance.isOnJoystickMove, 10);
        // Lets the hero come to rest before his place is compared over another 0.3 seconds.
        game.Play(0.3);
        var place = Place;
        game.Play(0.3);
        Assert.Equal(place, Place);

        PanelManager.Close(panel);
        // S has been down all along, so closing the panel must be enough to set him walking again.
        ExpectWalk();
        Keys.Feed(Key.S, false);
    }
}
