using Mox.GUI;
using Mox.GUI.Common;
using Mox.GUI.HUD;
using Mox.GUI.Orientation;
using Mox.Language;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Ui;

/// <summary>The small components that panels are made of. One pixel is one UI unit here.</summary>
public sealed class WidgetTests : IDisposable
{
    const EventConstants Click = EventConstants.BC_SETTING_MUSIC_ON, Hold = EventConstants.BC_SETTING_LOGOUT;
    static readonly Vector2 Middle = new(667, 375);

    readonly Stage stage = new();
    readonly SceneObject root = new("UIRoot");

    public WidgetTests()
    {
        Screen.Resize(1334, 750);
        new SceneObject("Camera", root.Transform).AddComponent<Nerrin.Engine.Camera>().Near = -10;
        root.AddComponent<UIRoot>();
    }

    public void Dispose()
    {
        LanguageString.languageType = LANGUAGE_TYPE.EN;
        stage.Dispose();
    }

    T Add<T>(SceneObject? parent = null) where T : Component, new() => new SceneObject("part", (parent ?? root).Transform).AddComponent<T>();

    [Theory]
    [InlineData(0.5f, 0, new[] { Click })]
    [InlineData(1.2f, 0, new[] { Hold })]
    [InlineData(1.2f, 200, new EventConstants[0])]
    public void A_button_reports_a_click_or_a_long_press_but_never_both(float seconds, float slip, EventConstants[] expected)
    {
        var button = Add<Widget>().Object;
        button.AddComponent<TouchArea>();
        button.AddComponent<ButtonEvent>().eventId = Click;
        button.AddComponent<ButtonEventLongPress>().eventId = Hold;
        List<EventConstants> heard = [];
        var panel = Add<BasePanel>();
        panel.RegisterHandler(Click, message => heard.Add(message.eventId));
        panel.RegisterHandler(Hold, message => heard.Add(message.eventId));
        var clicks = 0;
        EventListener.Get(button).onClick = _ => clicks++;

        Press();
        Assert.Equal(expected, heard);
        Assert.Equal(expected.Count(id => id == Click), clicks);
        panel.ClearHandlers();
        Press();
        Assert.Equal(expected, heard);

        void Press()
        {
            var end = Middle + new Vector2(slip, 0);
            Touches.Feed(0, TouchPhase.Start, Middle);
            stage.Run(0.1f);
            Touches.Feed(0, TouchPhase.Held, end);
            stage.Run(seconds);
            Touches.Feed(0, TouchPhase.End, end);
            stage.Run(0.1f);
        }
    }

    [Fact]
    public void A_pulsing_sign_returns_to_its_own_size_after_the_first_click()
    {
        var sign = Add<global::Assets.Script.Mox.GUI.ButtonEventRemoveTween>();
        var pulse = sign.Object.AddComponent<TweenScale>();
        (pulse.To, pulse.Duration, pulse.Style, sign.Tweeners) = (new Vector3(1.5f), 1, TweenStyle.PingPong, [pulse]);
        // By now the sign is shrinking.
        for (var i = 0; i < 14; i++) stage.Run(0.1f);
        Assert.True(pulse.Reversed);
        sign.OnClick();
        stage.Run(0.1f);
        Assert.Equal((Vector3.One, false), (sign.Transform.LocalScale, pulse.Alive()));
    }

    [Fact]
    public void Widgets_are_stacked_in_rows_and_hidden_ones_take_no_room()
    {
        var layout = Add<HUDLayout>();
        Widget Slot(int anchor, int width, int height)
        {
            var widget = Add<Widget>(layout.Object);
            (widget.Width, widget.Height) = (width, height);
            layout.Add(widget, anchor);
            return widget;
        }

        Slot(1, 500, 500).Object.SetActive(false);
        Widget[] shown = [Slot(1, 100, 40), Slot(1, 80, 60), Slot(4, 10, 20), Slot(0, 50, 10), Slot(0, 30, 10), Slot(2, 20, 10)];
        // A unit may arrive while a cutscene hides the interface.
        root.SetActive(false);
        layout.AutoLayout();
        Assert.Equal([(0, 20), (0, 70), (0, 110), (-75, 50), (-115, 50), (60, 50)],
            shown.Select(w => ((int)w.Transform.LocalPosition.X, (int)w.Transform.LocalPosition.Y)));
    }

    [Theory]
    [InlineData(29, true)]
    [InlineData(31, false)]
    [InlineData(-5, false)]
    public void A_name_shows_over_its_target_while_that_is_in_front_and_near(float ahead, bool shows)
    {
        var eye = new SceneObject("eye") { Tag = "MainCamera" }.AddComponent<Nerrin.Engine.Camera>();
        var follower = Add<TargetPosition>();
        follower.target = new SceneObject("target").Transform;
        follower.target.Position = new Vector3(4, 0, ahead);
        stage.Run(0.04f);

        var place = follower.Transform.LocalPosition;
        Assert.Equal(shows, place.Z == 0);
        if (!shows) return;
        var head = eye.WorldToScreen(new Vector3(4, follower.targetHeight, ahead));
        Assert.InRange(Vector2.Distance(new Vector2(head.X, head.Y), Middle + new Vector2(place.X, place.Y)), 0, 1);
    }

    [Fact]
    public void A_list_of_answers_reuses_its_buttons_and_closes_only_on_an_accepted_answer()
    {
        var list = Add<CommonSelectBtnsList>();
        list.panel = new SceneObject("panel", root.Transform);
        list.btnRoot = Add<WidgetTable>(list.panel);
        list.bg = Add<Sprite>(list.panel);
        var template = Add<CommonSelectBtn>();
        template.label = template.Object.AddComponent<Label>();
        (template.firstColor, template.label.Color) = (Color.Black, Color.Red);
        list.btnTemplate = template.Object;

        list.Init(["a", "b", "c"], _ => true);
        Assert.Equal(431, list.bg.Height);
        list.Init(["d", "e", "f"], _ => true);
        Assert.Equal([Color.Black, Color.Red, Color.Red], Shown().Select(button => button.label!.Color));
        list.Init(["no", "yes"], index => index == 1);
        var buttons = Shown();
        Assert.Equal((328, 2, 3), (list.bg.Height, buttons.Length, list.btnRoot.Transform.ChildCount));
        buttons[0].OnClick();
        Assert.True(list.panel.ActiveSelf);
        buttons[1].OnClick();
        Assert.False(list.panel.ActiveSelf);

        CommonSelectBtn[] Shown() => [.. list.btnRoot.Object.GetComponentsInChildren<CommonSelectBtn>().OrderBy(button => button.index)];
    }

    [Fact]
    public void A_counter_waits_counts_and_stops_at_its_end()
    {
        var label = Add<Label>();
        var counter = label.Object.AddComponent<NumberFromTo>();
        (counter.type, counter.format, counter.to, counter.time, counter.delay) = (NumberType.TIME, "{0}:{1:D2}", 125, 1, 0.5f);
        counter.Play();
        stage.Run(0.4f);
        Assert.Equal("", label.Text);
        stage.Run(0.6f);
        Assert.StartsWith("1:0", label.Text);
        stage.Run(1);
        Assert.Equal(("2:05", false), (label.Text, counter.isPlaying));

        (counter.from, counter.delay) = (60, 0);
        counter.Play();
        Assert.Equal("1:00", label.Text);
    }

    [Fact]
    public void A_style_that_was_never_recorded_falls_back_to_the_basic_look()
    {
        var widget = Add<Widget>();
        var size = widget.Object.AddComponent<UIOrientaionWidgetSize>();
        (size.widthVertical, size.widthHorizontal, widget.Width) = (10, 20, 77);
        size.OnCopyValue(true, 2);

        int WidthIn(bool isVertical, uint style)
        {
            size.OnSwitchOrientation(isVertical, style);
            return widget.Width;
        }
        Assert.Equal([10, 10, 77, 10, 20], [WidthIn(true, 0), WidthIn(true, 1), WidthIn(true, 2), WidthIn(true, 3), WidthIn(false, 2)]);
    }

    [Fact]
    public void A_loading_bar_stops_just_past_the_finished_work_and_fills_up_in_three_frames()
    {
        var loading = Add<LoadingPanel>();
        loading.progressBarHead = Add<Widget>().Transform;
        loading.campAInfo = Add<ArenaCharacterInfo>();
        (loading.startX, loading.endX) = (-100, 100);
        loading.Reset();
        Assert.False(loading.campAInfo.Object.ActiveSelf);

        loading.AddProgress(0.5f);
        stage.Run(2);
        Assert.InRange(loading.progressBarHead.LocalPosition.X, 0, 3);
        EventConstants.PLAYER_AND_SCENE_LOADED.Send();
        for (var i = 0; i < 3; i++) GameLoop.RunFrame(0.02f);
        Assert.InRange(loading.progressBarHead.LocalPosition.X, 100, 101);
    }

    [Theory]
    [InlineData("1000376", "Not enough: Wood")]
    [InlineData("1000376x", "")]
    [InlineData("100037600", "")]
    [InlineData(null, "")]
    public void A_text_missing_from_a_language_appears_in_English_and_a_bad_number_gives_none(string? id, string text)
    {
        LanguageString.languageType = LANGUAGE_TYPE.TR;
        Assert.Equal(text, LanguageString.GetLang(id, ["Wood"]));
    }

    [Fact]
    public void Widgets_keep_their_relative_depths()
    {
        var group = Add<Widget>();
        Widget[] all = [group, Add<Widget>(group.Object), Add<Widget>(group.Object)];
        (all[0].Depth, all[1].Depth, all[2].Depth) = (7, 5, 12);
        all[1].Object.SetActive(false);
        GuiUtils.SetDepthRecursively(group.Object, 20);
        Assert.Equal([22, 20, 27], all.Select(w => w.Depth));
    }

    [Fact]
    public void The_key_that_opens_a_window_presses_nothing_in_it_while_it_is_held()
    {
        var (opener, answer) = (Button(), Button());
        answer.SetActive(false);
        var answers = 0;
        EventListener.Get(opener).onClick = _ => answer.SetActive(true);
        EventListener.Get(answer).onClick = _ => answers++;
        // The first press itself, and then the repeats that some systems send for a held key.
        for (var i = 0; i < 3; i++)
        {
            Keys.Feed(Key.Enter, true);
            stage.Run(0.02f);
            Keys.Feed(Key.Enter, false);
            stage.Run(0.02f);
        }
        Assert.Equal((true, 0), (answer.ActiveSelf, answers));

        SceneObject Button()
        {
            var button = Add<Widget>().Object;
            button.AddComponent<TouchArea>();
            button.AddComponent<KeyTwin>().Names = "Enter";
            return button;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_key_taken_by_windows_attacks_once_it_has_been_held_beyond_them(bool hidesGame)
    {
        var (attack, first, second) = (Button(depth: 0), Button(depth: 200), Button(depth: 200));
        attack.GetComponent<KeyTwin>()!.TakesKeptKeys = true;
        second.Transform.Parent!.Object.SetActive(false);
        var isAttacking = false;
        EventListener.Get(attack).onPress = (_, down) => isAttacking = down;
        EventListener.Get(first).onClick = _ => Turn(first, second);
        Keys.Feed(Key.Space, true);
        stage.Run(3);
        Assert.Equal((true, false), (second.ActiveInHierarchy, isAttacking));
        attack.Transform.Parent!.Object.SetActive(!hidesGame);
        stage.Run(1);
        attack.Transform.Parent!.Object.SetActive(true);
        second.Transform.Parent!.Object.SetActive(false);
        stage.Run(0.5f);
        Assert.False(isAttacking);
        stage.Run(0.6f);
        Assert.True(isAttacking);
        Keys.Feed(Key.Space, false);
        stage.Run(0.1f);
        Assert.False(isAttacking);

        static void Turn(SceneObject from, SceneObject to)
        {
            from.Transform.Parent!.Object.SetActive(false);
            to.Transform.Parent!.Object.SetActive(true);
        }
    }

    [Fact]
    public void An_extra_press_after_a_window_has_closed_does_nothing_behind_it()
    {
        var (game, window) = (Button(depth: 0), Button(depth: 200));
        var strikes = 0;
        game.GetComponent<KeyTwin>()!.TakesKeptKeys = true;
        EventListener.Get(game).onClick = _ => strikes++;
        EventListener.Get(window).onClick = _ => Panel().SetActive(false);
        Press(0.1f);
        Press(0.1f);
        Assert.Equal((false, 0), (Panel().ActiveSelf, strikes));
        // A key that is held down is meant for the game.
        Press(1.1f);
        Assert.Equal(1, strikes);
        Press(0.1f);
        Assert.Equal(2, strikes);
        // When a frame takes a second, the player keeps pressing before he has seen that the window is gone.
        Panel().SetActive(true);
        stage.Run(0.2f);
        Press(1, frame: 1);
        Press(0.02f);
        Assert.Equal((false, 2), (Panel().ActiveSelf, strikes));

        SceneObject Panel() => window.Transform.Parent!.Object;

        void Press(float seconds, float frame = 0.02f)
        {
            Keys.Feed(Key.Space, true);
            stage.Run(seconds, frame: frame);
            Keys.Feed(Key.Space, false);
            stage.Run(0.1f);
        }
    }

    [Theory]
    [InlineData(200, 0, 0)]
    [InlineData(200, 300, 1)]
    [InlineData(0, 0, 0)]
    public void A_small_window_that_closes_by_itself_swallows_the_next_click_only_if_the_mouse_was_over_it(int depth, float aside, int heard)
    {
        var (game, window) = (Button(depth: -1), Button(depth));
        game.GetComponent<Widget>()!.Width = 1000;
        var clicks = 0;
        EventListener.Get(game).onClick = _ => clicks++;
        RawInput.Pointer = Middle + new Vector2(aside, 0);
        stage.Run(1);
        Sight.NoteGone(window.Transform.Parent!.Object);
        window.Transform.Parent!.Object.SetActive(false);
        foreach (var phase in (TouchPhase[])[TouchPhase.Start, TouchPhase.End])
        {
            Touches.Feed(0, phase, RawInput.Pointer);
            stage.Run(0.1f);
        }
        Assert.Equal(heard, clicks);
    }

    SceneObject Button(int depth)
    {
        var panel = Add<Panel>();
        panel.Depth = depth;
        var button = Add<Widget>().Object;
        button.Transform.SetParent(panel.Transform, keepWorld: false);
        button.AddComponent<TouchArea>();
        button.AddComponent<KeyTwin>().Names = "Space";
        return button;
    }
}
