/*
 * Drives the interface through fed touches, typed text and key strokes, and checks what widgets,
 * fields and lists make of them. The constructor sets the screen size and builds a root, a camera
 * and a panel, and the helpers hang boxes, texts and lists under that panel. A test then feeds
 * input, lets GameLoop run a frame to handle it, and reads the events heard or the values left.
 * Positions are measured from the middle of the screen, and at the heights used here one unit of
 * the interface is one pixel. Screen, Touches, Keys and GameLoop are static, so Dispose resets the
 * loop after each test.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>An interface without a window: sizes, order, touches and controls.</summary>
public sealed class WidgetTests : IDisposable
{
    const float Frame = 1 / 60f;

    readonly SceneObject ui;

    /// <summary>Notes the events that its object receives.</summary>
    public sealed class Ear : Component
    {
        /// <summary>
        /// Kept in order of arrival, so that a test can compare the whole sequence and notice an
        /// event too many. No test calls the methods below itself.
        /// </summary>
        [NotData] public readonly List<string> Heard = [];

        public void OnPress(bool down) => Heard.Add(down ? "down" : "up");
        public void OnClick() => Heard.Add("click");
        public void OnDragStart() => Heard.Add("drag");
        public void OnDrop(SceneObject what) => Heard.Add("drop " + what.Name);
    }

    public WidgetTests()
    {
        Screen.Resize(1334, 750);
        var root = new SceneObject("UIRoot");
        // The widgets lie at depth 0, level with the camera, so the near limit has to be negative
        // for them to be in view.
        new SceneObject("Camera", root.Transform).AddComponent<Camera>().Near = -1000;
        root.AddComponent<UIRoot>();
        ui = new SceneObject("UI", root.Transform.FindChild("Camera"));
        ui.AddComponent<Panel>();
    }

    public void Dispose() => GameLoop.Reset();

    /// <summary>A touchable box, positioned relative to the middle of the screen.</summary>
    Ear Box(string name, Vector2 at, int depth = 0, SceneObject? parent = null, int size = 100)
    {
        // The position counts from the parent, so it is relative to the middle of the screen only
        // while the parent rests there. With the usual size of 100, a box at x 200 covers 150 to
        // 250, which leaves 300 and 400 free as empty places to touch.
        var o = new SceneObject(name, (parent ?? ui).Transform);
        o.Transform.LocalPosition = new Vector3(at, 0);
        var widget = o.AddComponent<Widget>();
        (widget.Width, widget.Height, widget.Depth) = (size, size, depth);
        o.AddComponent<TouchArea>();
        return o.AddComponent<Ear>();
    }

    /// <summary>
    /// Reads the current screen size, so it stays right after a resize. At 1334 by 750, (-200, 0)
    /// becomes (467, 375).
    /// </summary>
    static Vector2 Pixel(float x, float y) => new Vector2(x, y) + new Vector2(Screen.Width, Screen.Height) / 2;

    /// <summary>
    /// Feeds finger 0 and then runs one frame, which also handles whatever keys and letters were
    /// fed before. Because of this, each step of a gesture falls into a frame of its own.
    /// </summary>
    static void Touch(TouchPhase phase, float x, float y)
    {
        Touches.Feed(0, phase, Pixel(x, y));
        GameLoop.RunFrame(Frame);
    }

    static void Click(float x, float y)
    {
        Touch(TouchPhase.Start, x, y);
        Touch(TouchPhase.End, x, y);
    }

    [Fact]
    public void Only_the_front_widget_gets_the_touch_and_the_world_hears_of_it()
    {
        var back = Box("back", default, depth: 1);
        var front = Box("front", default, depth: 2);
        var window = new SceneObject("window", ui.Transform);
        // The depth of the panel outweighs that of the widget: with its panel at -1, the box at
        // depth 50 still comes last, behind those at 2 and 1 in the main panel.
        window.AddComponent<Panel>().Depth = -1;
        var below = Box("below", default, depth: 50, parent: window);
        var world = new List<bool>();
        // Started is raised for touches on the interface too, and OverUI tells a listener which
        // kind it has. Only the two starts below are counted, one on the boxes and one on empty
        // ground.
        Touches.Started += t => world.Add(t.OverUI);

        Touch(TouchPhase.Start, 0, 0);
        // The finger slips by 10 but is still on the box, which reaches to 50, so this remains a
        // click.
        Touch(TouchPhase.End, 10, 0);
        Touch(TouchPhase.Start, 300, 0);
        Touch(TouchPhase.End, 300, 0);

        Assert.Equal(["down", "up", "click"], front.Heard);
        Assert.Empty(back.Heard);
        Assert.Empty(below.Heard);
        Assert.Equal([true, false], world);

        var all = new List<SceneObject>();
        WidgetEvents.HitAll(Pixel(0, 0), all);
        Assert.Equal(["front", "back", "below"], all.ConvertAll(o => o.Name));
    }

    [Fact]
    public void Releasing_elsewhere_is_a_drop_rather_than_a_click()
    {
        var from = Box("from", new Vector2(-200, 0));
        var to = Box("to", new Vector2(200, 0));
        Touch(TouchPhase.Start, -200, 0);
        // The way between the boxes is what turns the press into a drag. At the release, the box
        // under the finger hears of the drop and is told which object was pressed, while the
        // pressed one hears only that the finger went up.
        Touch(TouchPhase.Held, 0, 0);
        Touch(TouchPhase.End, 200, 0);
        Assert.Equal(["down", "drag", "up"], from.Heard);
        Assert.Equal(["drop from"], to.Heard);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(300, false)] // the finger has gone elsewhere
    public void A_button_that_moves_away_under_a_resting_finger_is_still_clicked(float finger, bool isClick)
    {
        var swaying = Box("swaying", default);
        Touch(TouchPhase.Start, 0, 0);
        // The box now covers 70 to 170 in height and no longer lies under the finger at 0. What
        // decides is whether the finger itself has moved: resting at 0 it clicks, at 300 it
        // doesn't.
        swaying.Transform.LocalPosition = new Vector3(0, 120, 0);
        Touch(TouchPhase.End, finger, 0);
        Assert.Equal(isClick, swaying.Heard.Contains("click"));
    }

    [Fact]
    public void Widgets_that_are_clipped_hidden_or_out_of_sight_cannot_be_touched()
    {
        var view = new SceneObject("view", ui.Transform);
        var panel = view.AddComponent<Panel>();
        (panel.Clips, panel.ClipRegion) = (true, new Vector4(0, 0, 60, 60));
        // The box reaches 50 to each side, but the clip region is 60 wide around the middle and
        // ends at 30. So 25 hits the box and 45 doesn't, although both lie on it.
        var cut = Box("cut", default, parent: view);
        Assert.Same(cut.Object, WidgetEvents.Hit(Pixel(25, 0)));
        Assert.Null(WidgetEvents.Hit(Pixel(45, 0)));
        // Only the depth changes here, to a place far outside the camera's range. The position is
        // put back before the view is switched off, so that the last check can fail for no other
        // reason.
        cut.Transform.LocalPosition = new Vector3(0, 0, -10000);
        Assert.Null(WidgetEvents.Hit(Pixel(25, 0)));
        cut.Transform.LocalPosition = default;
        view.SetActive(false);
        Assert.Null(WidgetEvents.Hit(Pixel(25, 0)));
    }

    [Fact]
    public void A_disabled_button_stays_silent_but_still_covers_what_lies_behind_it()
    {
        var ear = Box("button", default);
        // The ear sits on the same object as the button, so an unusable button keeps the events
        // from its neighbours as well. OverUI must still be true, or the game would take the touch
        // for its own.
        ear.Object.AddComponent<Button>().Usable = false;
        var over = false;
        Touches.Started += t => over = t.OverUI;
        Touch(TouchPhase.Start, 0, 0);
        Touch(TouchPhase.End, 0, 0);
        Assert.Empty(ear.Heard);
        Assert.True(over);
    }

    [Fact]
    public void A_listener_may_unsubscribe_while_it_is_called_and_a_faulty_one_harms_no_other()
    {
        var calls = new List<string>();
        // Leaves the list of listeners while that list is being called, and so must be heard in
        // the first click only. The listeners after it must not be skipped.
        void Once(Touch t) { calls.Add("once"); Touches.Started -= Once; }
        // The exception must neither keep the next listener from its call nor reach the test
        // through Click.
        void Faulty(Touch t) => throw new InvalidOperationException("on purpose");
        Touches.Started += Once;
        Touches.Started += Faulty;
        Touches.Started += _ => calls.Add("always");
        for (var i = 0; i < 2; i++) Click(0, 0);
        Assert.Equal(["once", "always", "always"], calls);
    }

    Label Text(string text, Overflow overflow = Overflow.Free, int width = 200, int height = 60)
    {
        var label = new SceneObject("text", ui.Transform).AddComponent<Label>();
        (label.Text, label.Overflow, label.Width, label.Height, label.FontSize) = (text, overflow, width, height, 20);
        return label;
    }

    [Fact]
    public void A_text_knows_its_size_at_once_and_colour_codes_take_no_room()
    {
        var plain = Text("Wood and stone");
        Assert.InRange(plain.PrintedSize.X, 130, 160);
        Assert.Equal(plain.PrintedSize, Text("[ff0000]Wood[-] and [00ff0080]stone").PrintedSize);
        // Plain makes the codes print as ordinary characters, so the same text becomes much wider.
        Assert.True(Text(Label.Plain("[ff0000]Wood[-] and stone")).PrintedSize.X > plain.PrintedSize.X * 1.5f);
        // Brackets that don't form a code are printed as they are, even one that is never closed.
        Assert.True(Text("[wood] [12345] [").PrintedSize.X > 0);
        Assert.Equal(0, Text("").PrintedSize.X);
        Assert.True(Text("木头").PrintedSize.X > 20);

        var size = plain.PrintedSize;
        // The added space makes the label measure itself again on a screen of less than half the
        // size. The width may grow by no more than that space, because sizes are in units of the
        // interface and not in pixels.
        Screen.Resize(640, 360);
        plain.Text += " ";
        Assert.InRange(plain.PrintedSize.X, size.X, size.X + 10);
    }

    /// <summary>
    /// At font size 20 a Chinese letter is about 20 wide, so eight of them fill a line of 100 with
    /// five and put three on the next. A line takes at least one letter even if that is too wide,
    /// which gives \"one\" three lines at width 1. A line break at the end opens one more, empty
    /// line.
    /// </summary>
    [Theory]
    [InlineData("one two three four five", 100, 3)]
    [InlineData("one\ntwo\n", 100, 3)]
    [InlineData("Donaudampfschifffahrt", 100, 3)]
    [InlineData("one", 1, 3)]
    [InlineData("folder/folder/folder", 100, 3)]
    [InlineData("中文可以随处换行", 100, 2)]
    [InlineData("中文可以。", 81, 2)] // the full stop moves down along with the letter before it
    public void Lines_break_between_words_and_inside_them_only_when_they_have_to(string text, int width, int lines) =>
        Assert.Equal(lines, Text(text, Overflow.Height, width).LineCount);

    [Fact]
    public void Text_that_does_not_fit_is_cut_or_shrunk()
    {
        const string longText = "Many words that will never fit into two short lines of text";
        // Both boxes are 200 by 60, with room for two lines at this font size. Clamp keeps the
        // size and drops the rest, whereas Shrink has to keep all of the text.
        Assert.True(Text(longText, Overflow.Clamp) is { IsCut: true, LineCount: 2 });
        Assert.False(Text(longText, Overflow.Shrink).IsCut);
    }

    [Theory]
    [InlineData("one two three four five", 2, "one two three fo…")]
    [InlineData("one two three", 2, "one two three")]
    [InlineData("中文可以随处换行", 1, "中文可以…")]
    [InlineData("one\ntwo\nthree", 2, "one\ntwo\n")]
    public void A_text_with_too_many_lines_ends_in_an_ellipsis(string text, int most, string shown)
    {
        var layout = new TextLayout();
        // The height is unlimited, so only the number of lines can cut the text. The ellipsis
        // needs room within the width too: five Chinese letters would fill 100, so the fifth gives
        // way to it. A text cut right at a line break ends with that break and gets no ellipsis.
        layout.Arrange(text, new TextStyle(20, default, 0, 0, Markup: false), 100, float.PositiveInfinity, most, 0);
        Assert.Equal(shown, string.Concat(layout.Glyphs.Select(glyph => new System.Text.Rune(glyph.Rune))));
        // Cut has to be true exactly when something is missing from what is shown.
        Assert.Equal((text != shown, true), (layout.Cut, layout.LineCount <= most && layout.Size.X <= 100));
    }

    [Fact]
    public void Stretched_and_docked_widgets_follow_the_window()
    {
        var back = new SceneObject("back", ui.Transform).AddComponent<Widget>();
        back.Stretch = Stretch.Both;
        var corner = new SceneObject("corner", back.Transform).AddComponent<Widget>();
        (corner.Pivot, corner.Docked, corner.Margins) = (Side.TopRight, true, new Vector4(0, 0, 10, 20));
        var anchor = new SceneObject("anchor", ui.Transform).AddComponent<Anchor>();
        anchor.Side = Side.BottomLeft;

        // The height stays 750, so the scale does too and the edges now lie at 750 and 375 from
        // the middle. The corner widget keeps its margins of 10 and 20 from the top right, hence
        // (740, 355), and the anchor sits right on the lower left corner.
        Screen.Resize(1500, 750);
        GameLoop.RunFrame(Frame);
        Assert.Equal((1500, 750), (back.Width, back.Height));
        Assert.Equal(new Vector3(740, 355, 0), corner.Transform.Position);
        Assert.Equal(new Vector3(-750, -375, 0), anchor.Transform.Position);
    }

    /// <summary>A view of 100 by 200 onto a column of boxes.</summary>
    ScrollView List(int count, out List<Ear> items)
    {
        var view = new SceneObject("view", ui.Transform);
        var panel = view.AddComponent<Panel>();
        (panel.Clips, panel.ClipRegion) = (true, new Vector4(0, 0, 100, 200));
        var scroll = view.AddComponent<ScrollView>();
        var content = new SceneObject("content", view.Transform);
        items = [];
        for (var i = 0; i < count; i++) items.Add(Box("item" + i, default, parent: content));
        // One box per line makes a column. Five boxes are 500 high in a view of 200, so the list
        // can move by 300. The column is in place only after a frame, with the first box at 50 and
        // its top at the view's upper edge, so the tests run one before they touch or measure.
        content.AddComponent<Grid>().MaxPerLine = 1;
        return scroll;
    }

    [Fact]
    public void A_list_and_its_slider_follow_each_other()
    {
        var scroll = List(5, out var items);
        var bar = scroll.VerticalBar = new SceneObject("bar", ui.Transform).AddComponent<Slider>();
        GameLoop.RunFrame(Frame);
        Assert.Equal(0, bar.Value);
        scroll.Scroll(-1);
        // One step of the wheel moves the list by 60 of its 300, hence 0.2. Both directions work
        // without another frame: at 1 the lower edge of the last box meets that of the view at
        // -100.
        Assert.Equal(0.2f, bar.Value, 0.001f);
        bar.Value = 1;
        Assert.Equal(-100, items[4].Transform.Position.Y - 50, 3);
    }

    [Fact]
    public void A_list_springs_back_even_if_the_dragged_item_has_gone()
    {
        List(5, out var items);
        GameLoop.RunFrame(Frame);
        // This lands on the second box, which covers -100 to 0. Pulling it down by 40 takes the
        // list past its upper end, and the first box follows from 50 to 10.
        Touch(TouchPhase.Start, 0, -50);
        Touch(TouchPhase.Held, 0, -90);
        Assert.Equal(10, items[0].Transform.Position.Y, 3);
        // The box that was pressed is gone before the finger lifts. The release must still end the
        // drag, or the list would stay where it was pulled. The 90 frames give it 1.5 seconds to
        // return.
        items[1].Object.DestroyNow();
        Touch(TouchPhase.End, 0, -90);
        for (var i = 0; i < 90; i++) GameLoop.RunFrame(Frame);
        Assert.Equal(50, items[0].Transform.Position.Y, 3);
    }

    [Fact]
    public void A_list_scrolls_no_further_than_its_content_and_a_drag_is_not_a_click()
    {
        var scroll = List(5, out var items);
        GameLoop.RunFrame(Frame);
        Assert.Equal(100, items[0].Transform.Position.Y + 50, 3);

        Touch(TouchPhase.Start, 0, 50);
        Touch(TouchPhase.Held, 0, 80);
        Touch(TouchPhase.End, 0, 80);
        Assert.Equal(["down", "drag", "up"], items[0].Heard);
        // The steps add up to -100, far more than the list has room for, so it must stop with its
        // last box at the lower edge.
        for (var i = 0; i < 20; i++) scroll.Scroll(-5);
        Assert.Equal(-100, items[4].Transform.Position.Y - 50, 3);
    }

    [Fact]
    public void Typing_reaches_the_field_and_not_the_game()
    {
        var ear = Box("field", default);
        var field = ear.Object.AddComponent<InputField>();
        (field.Kind, field.CharacterLimit) = (InputKind.Digits, 4);
        Touch(TouchPhase.Start, 0, 0);
        Touch(TouchPhase.End, 0, 0);
        // The letter is refused and the limit of 4 drops the 5, which leaves 1203. Left goes
        // before the 3, Backspace takes the 0 and the 7 goes in its place: 1273. All of this
        // happens in one frame, so letters and strokes must be handled in the order they came.
        RawInput.Type("1w2035");
        RawInput.Strike(Key.Left);
        RawInput.Strike(Key.Backspace);
        RawInput.Type("7");
        // The key is down, but the game must not see it while the field has the keyboard. It shows
        // as held as soon as a touch on empty ground takes the keyboard away.
        Keys.Feed(Key.W, true);
        GameLoop.RunFrame(Frame);
        Assert.Equal("1273", field.Value);
        Assert.False(Keys.Held(Key.W));

        Touch(TouchPhase.Start, 400, 0);
        Assert.True(Keys.Held(Key.W));
    }

    [Theory]
    [InlineData("Bob", "Bob")]
    [InlineData("", "", Key.Backspace)]
    [InlineData("x", "xAnn", Key.Left)]
    [InlineData("x", "Annx", Key.Right)]
    [InlineData("Ann", "Ann", Key.Shift)]
    public void Control_and_A_select_the_text_for_the_next_key_to_change(string typed, string left, Key key = Key.None)
    {
        // The limit of 4 shows whether the old text was really replaced: Bob fits only if Ann
        // goes. Left and Right drop the selection and put the caret at its start or end, while
        // Shift alone leaves it as it is.
        var field = Box("field", default).Object.AddComponent<InputField>();
        (field.Value, field.IsSelected, field.CharacterLimit) = ("Ann", true, 4);
        RawInput.Strike(Key.Home);
        RawInput.Strike(Key.Control);
        RawInput.Strike(Key.A, isChord: true);
        GameLoop.RunFrame(Frame);
        if (key != Key.None) RawInput.Strike(key);
        foreach (var letter in typed) RawInput.Type($"{letter}");
        GameLoop.RunFrame(Frame);
        Assert.Equal(left, field.Value);
    }

    [Fact]
    public void A_key_held_since_before_the_field_opened_neither_types_nor_erases()
    {
        var field = Box("field", default).Object.AddComponent<InputField>();
        field.Value = "Ann";
        field.IsSelected = true;
        // Repeats of a key whose first press the field didn't get are ignored, for letters and for
        // Backspace. Once a fresh press has arrived, as with the \"a\" below, its repeats count.
        RawInput.Type("ц", repeats: true);
        RawInput.Strike(Key.Backspace, repeats: true);
        GameLoop.RunFrame(Frame);
        Assert.Equal("Ann", field.Value);
        RawInput.Type("a");
        RawInput.Type("a", repeats: true);
        GameLoop.RunFrame(Frame);
        Assert.Equal("Annaa", field.Value);
    }

    [Fact]
    public void A_held_key_keeps_erasing_but_submits_only_once()
    {
        var field = Box("field", default).Object.AddComponent<InputField>();
        field.IsSelected = true;
        RawInput.Type("abc");
        GameLoop.RunFrame(Frame);
        var sent = 0;
        field.onSubmit = _ => sent++;
        // One fresh press and two repeats. Backspace obeys all three and empties \"abc\", while
        // Enter submits on the first only.
        foreach (var repeats in new[] { false, true, true })
        {
            RawInput.Strike(Key.Enter, repeats);
            RawInput.Strike(Key.Backspace, repeats);
            GameLoop.RunFrame(Frame);
        }
        Assert.Equal((1, ""), (sent, field.Value));
    }

    [Fact]
    public void A_field_gets_and_gives_up_the_keyboard_however_it_is_asked()
    {
        var field = Box("field", default).Object.AddComponent<InputField>();
        field.IsSelected = true;
        Click(400, 0);
        Assert.False(Keys.Typing);

        Click(0, 0);
        // Switching the object off must free the keyboard as well, or the game would get no more
        // keys.
        field.Object.SetActive(false);
        Assert.False(Keys.Typing);
        field.Object.SetActive(true);
        Click(0, 0);
        Assert.True(Keys.Typing);

        // Escape leaves the field and does nothing else.
        var seen = false;
        var game = new SceneObject().AddComponent<LifecycleTests.Actor>();
        game.Stepping = _ => seen |= Keys.Pressed(Key.Escape);
        // One press reaches the engine in two ways, as a key for the game and as a stroke for the
        // field. The game must not see it even in the very frame in which the field lets go.
        Keys.Feed(Key.Escape, true);
        RawInput.Strike(Key.Escape);
        GameLoop.RunFrame(Frame);
        Assert.Equal((false, false), (Keys.Typing, seen));
    }

    /// <summary>In a slow frame, the letters and the click arrive together.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(200)]
    [InlineData(400)]
    [InlineData(400, true)]
    public void Letters_typed_before_a_click_go_to_the_field_and_not_to_the_game(float clicked, bool catches = false)
    {
        var field = Box("field", default).Object.AddComponent<InputField>();
        var next = Box("next", new Vector2(200, 0)).Object.AddComponent<InputField>();
        (field.Value, field.IsSelected, field.CatchesKeyboard) = ("Stra", true, catches);
        List<Key> seen = [];
        new SceneObject().AddComponent<LifecycleTests.Actor>().Stepping = _ =>
        {
            // B is also checked for being held, so that a press kept back from the game can't
            // leave the key stuck there.
            foreach (var key in new[] { Key.W, Key.B, Key.F1 }) if (Keys.Pressed(key) || key == Key.B && Keys.Held(key)) seen.Add(key);
        };
        // Nothing is handled until Touch runs the frame, so the field has to get its letters
        // before the click moves the keyboard. F1 gives no letter and reaches the game in every
        // case.
        foreach (var (key, letter) in new[] { (Key.W, "w"), (Key.B, "b"), (Key.F1, "") })
        {
            RawInput.Type(letter);
            RawInput.Strike(key);
            Keys.NotePress(key);
        }
        // B goes up before the click, so its press belongs to the text alone.
        Keys.NoteUp(Key.B);
        Touch(TouchPhase.Start, clicked, 0);
        Assert.Equal(("Strawb", ""), (field.Value, next.Value));
        // W is still down, so it may have been pressed after the click into the world.
        Assert.Equal(clicked == 400 ? [Key.W, Key.F1] : [Key.F1], seen);
    }

    /// <summary>Letters typed before Enter or Escape, which close the window, mean nothing to the game behind it either.</summary>
    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.Escape)]
    public void Letters_typed_before_a_key_that_closes_the_window_do_not_reach_the_game(Key closing)
    {
        var box = Box("field", default).Object;
        var field = box.AddComponent<InputField>();
        field.IsSelected = true;
        field.onSubmit = _ => box.SetActive(false);
        // The cross is an object of its own, so it is still there when its click switches the box
        // off. Enter closes the box through onSubmit instead.
        var cross = Box("cross", new Vector2(200, 0)).Object;
        cross.AddComponent<KeyTwin>().Names = "Escape";
        cross.AddComponent<EventListener>().onClick = _ => box.SetActive(false);
        var seen = false;
        new SceneObject().AddComponent<LifecycleTests.Actor>().Stepping = _ => seen |= Keys.Pressed(Key.B);
        foreach (var key in new[] { Key.B, closing })
        {
            if (key == Key.B) RawInput.Type("b");
            RawInput.Strike(key);
            Keys.NotePress(key);
            // Press and release fall into the same frame, as do both keys. The letter must be in
            // the field before the box closes, and must not be passed on to the game afterwards.
            Keys.NoteUp(key);
        }
        GameLoop.RunFrame(Frame);
        Assert.Equal(("b", false, false), (field.Value, Keys.Typing, seen));
    }

    [Fact]
    public void A_pressed_button_returns_to_the_size_and_colour_that_its_owner_gave_it()
    {
        var box = Box("button", default).Object;
        box.AddComponent<Button>();
        // Size and colour change after the button was added, so it must return to what it finds at
        // the press and not to what it had at the start. The long frame after the release gives it
        // time to get there.
        box.Transform.LocalScale = new Vector3(2);
        box.GetComponent<Widget>()!.Color = Color.Red;
        Touch(TouchPhase.Start, 0, 0);
        Assert.True(box.Transform.LocalScale.X < 2);
        Touch(TouchPhase.End, 0, 0);
        GameLoop.RunFrame(1);
        Assert.Equal((new Vector3(2), Color.Red), (box.Transform.LocalScale, box.GetComponent<Widget>()!.Color));
    }

    [Fact]
    public void Toggles_in_a_group_take_turns_and_a_slider_follows_the_finger()
    {
        var a = Box("a", new Vector2(-200, 0)).Object.AddComponent<Toggle>();
        var b = Box("b", new Vector2(200, 0)).Object.AddComponent<Toggle>();
        a.Group = b.Group = 1;
        Click(-200, 0);
        Click(200, 0);
        // A second click on the toggle that is on leaves it on, so the group isn't left without
        // one.
        Click(200, 0);
        Assert.Equal((false, true), (a.Value, b.Value));

        var slider = Box("slider", default).Object.AddComponent<Slider>();
        // The slider reaches from -50 to 50, so -25 is a quarter of the way. Once pressed it
        // follows the finger beyond its end and stops at 1.
        Touch(TouchPhase.Start, -25, 0);
        Assert.Equal(0.25f, slider.Value, 0.001f);
        Touch(TouchPhase.Held, 300, 0);
        Assert.Equal(1, slider.Value);
    }

    [Fact]
    public void A_scroll_bar_moves_its_view_while_a_handle_and_a_colour_picker_follow_the_finger()
    {
        var scroll = List(5, out var items);
        var holder = new SceneObject("bar", ui.Transform);
        // The object is off while its bar is set up, so the bar already knows its direction and
        // view when it is switched on.
        holder.SetActive(false);
        var bar = holder.AddComponent<ScrollBar>();
        (bar.Vertical, bar.View) = (true, scroll);
        holder.SetActive(true);
        GameLoop.RunFrame(Frame);
        bar.Value = 1;
        Assert.Equal(-100, items[4].Transform.Position.Y - 50, 3);

        var handle = Box("handle", new Vector2(300, 0)).Object;
        handle.AddComponent<DragObject>();
        Touch(TouchPhase.Start, 300, 0);
        Touch(TouchPhase.Held, 340, 30);
        Touch(TouchPhase.End, 340, 30);
        Assert.Equal(new Vector3(340, 30, 0), handle.Transform.LocalPosition);

        var colors = new SceneObject("colours", ui.Transform);
        colors.Transform.LocalPosition = new Vector3(-300, 0, 0);
        var picture = colors.AddComponent<Picture>();
        (picture.Width, picture.Height) = (100, 100);
        colors.AddComponent<TouchArea>();
        var picker = colors.AddComponent<ColorPicker>();
        // The picture is 100 wide around x -300. Its left edge is red, and halfway along the hues
        // comes the opposite one, cyan. The upper edge is white.
        foreach (var (phase, x, y, color) in new[] { (TouchPhase.Start, -300, 0, new Vector3(0, 1, 1)), (TouchPhase.Held, -350, 0, Vector3.UnitX), (TouchPhase.Held, -300, 50, Vector3.One) })
        {
            Touch(phase, x, y);
            Assert.Equal(0, Vector3.Distance(color, new(picker.Value.R, picker.Value.G, picker.Value.B)), 3);
        }
        Touch(TouchPhase.End, -300, 50);
    }

    [Fact]
    public void A_text_list_keeps_the_latest_lines_and_a_tooltip_appears_at_the_pointer()
    {
        var list = new SceneObject("list", ui.Transform).AddComponent<TextList>();
        (list.Label, list.Most) = (Text(""), 2);
        foreach (var line in new[] { "one", "two", "three" }) list.Add(line);
        Assert.Equal("two\nthree", list.Label.Text);

        var tip = new SceneObject("tip", ui.Transform).AddComponent<Tooltip>();
        tip.Label = Text("");
        RawInput.Pointer = Pixel(120, -40);
        tip.Say("Opens the map");
        Assert.Equal((true, "Opens the map", new Vector3(120, -40, 0)), (tip.Object.ActiveSelf, tip.Label.Text, tip.Transform.LocalPosition));
        tip.Say("");
        Assert.False(tip.Object.ActiveSelf);
        // The pointer is static, so it is put back for the tests that follow.
        RawInput.Pointer = default;
    }

    [Fact]
    public void A_code_in_a_text_shows_as_a_picture_that_may_move()
    {
        // The second picture is added first, but the animation must go by name. Frames of one
        // second at one picture per second show each in turn and then start again.
        SpriteSheet.Default.Add("""{ "007b": { "size": 8, "layers": [] }, "007a": { "size": 8, "layers": [] } }""", "test");
        var template = new SceneObject("emotion").AddComponent<Sprite>();
        template.Object.AddComponent<SpriteAnimation>().FramesPerSecond = 1;
        var label = Text("hi #7");
        (label.useEmotion, label.emotionTemplate) = (true, template);
        label.ProcessEmotions();
        var shown = label.Object.GetComponentInChildren<Sprite>()!;
        foreach (var name in new[] { "007a", "007b", "007a" })
        {
            GameLoop.RunFrame(1);
            Assert.Equal(name, shown.SpriteName);
        }
    }

    [Fact]
    public void In_a_field_a_picture_counts_as_one_letter()
    {
        SpriteSheet.Default.Add("""{ "007": { "size": 8, "layers": [] } }""", "test");
        var box = Box("field", default);
        var field = box.Object.AddComponent<InputField>();
        var label = field.Label = new SceneObject("text", box.Transform).AddComponent<Label>();
        (label.useEmotion, label.emotionTemplate) = (true, new SceneObject("emotion").AddComponent<Sprite>());
        field.IsSelected = true;
        // The caret stands at the end. Two steps left pass the b and the whole picture, one step
        // right passes the picture again, and Backspace removes both of its characters. If they
        // counted singly, \"a#b\" would be left.
        field.Insert("a#7b");
        foreach (var key in new[] { Key.Left, Key.Left, Key.Right, Key.Backspace })
        {
            RawInput.Strike(key);
            GameLoop.RunFrame(Frame);
        }
        Assert.Equal("ab", field.Value);
    }

    [Fact]
    public void A_long_text_scrolls_with_the_caret()
    {
        var box = Box("field", default);
        var field = box.Object.AddComponent<InputField>();
        field.Label = new SceneObject("text", box.Transform).AddComponent<Label>();
        (field.Label.Pivot, field.Label.Transform.LocalPosition) = (Side.Left, new Vector3(-45, 0, 0));
        field.IsSelected = true;
        field.Insert("abcdefghijklmnopqrstuvwxyz");
        Assert.EndsWith("xyz", field.Label.Text);
        Assert.InRange(field.Label.PrintedSize.X, 60, 90);

        // A click puts it between the letters that are shown there.
        var shown = field.Label.Text;
        // The label starts at -45, so this is the gap after the second letter shown. The field
        // must add the letters scrolled out on the left to find the place in its whole value.
        Click(-45 + field.Label.CharacterPlace(2).X, 0);
        RawInput.Type("_");
        GameLoop.RunFrame(Frame);
        Assert.Contains(shown.Insert(2, "_"), field.Value);

        RawInput.Strike(Key.Home);
        GameLoop.RunFrame(Frame);
        Assert.StartsWith("abc", field.Label.Text);
    }

    [Fact]
    public void Tweens_can_run_there_and_back_and_report_when_they_end()
    {
        var box = Box("box", default).Object;
        var ends = 0;
        var tween = TweenAlpha.Begin(box, 0.1f, 0);
        tween.AddOnFinished(() => ends++);
        Assert.Equal(1, tween.Value);
        // Ten frames make 0.2 seconds, twice the length of the tween, so it must report its end
        // only once. PlayReverse wakes it again for a second end.
        for (var i = 0; i < 10; i++) GameLoop.RunFrame(0.02f);
        Assert.Equal((0f, 1, false), (tween.Value, ends, tween.Enabled));
        tween.PlayReverse();
        for (var i = 0; i < 10; i++) GameLoop.RunFrame(0.02f);
        Assert.Equal((1f, 2), (tween.Value, ends));

        // With a length of zero the value is reached at once, without a frame.
        Assert.Equal(0.5f, TweenAlpha.Begin(box, 0, 0.5f).Value);
        Assert.False(tween.Enabled);
    }

    [Fact]
    public void A_resting_screen_of_500_widgets_allocates_nothing()
    {
        SpriteSheet.Default.Add("""{ "Frame": { "size": [20, 20], "border": 8, "layers": [ { "box": [0, 0, 20, 20, 6] } ] } }""", "test");
        for (var i = 0; i < 250; i++)
        {
            var o = new SceneObject("item", ui.Transform);
            // Rows of 25, 50 apart across and 60 apart in height, keep the sprites of 46 by 56
            // from touching and all of them on the screen.
            o.Transform.LocalPosition = new Vector3(i % 25 * 50 - 600, i / 25 * 60 - 300, 0);
            var sprite = o.AddComponent<Sprite>();
            (sprite.SpriteName, sprite.Width, sprite.Height) = ("Frame", 46, 56);
            new SceneObject("count", o.Transform).AddComponent<Label>().Text = $"{i}";
        }
        // The first frames may build and store what the later ones reuse, so they aren't measured.
        for (var i = 0; i < 5; i++) Canvas.DrawFrame();
        var least = long.MaxValue; // now and then the runtime itself allocates some memory on this thread
        for (var round = 0; round < 4; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 20; i++) Canvas.DrawFrame();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
        // A frame with a border is drawn in nine pieces. The numbers 0 to 249 have 10 of one
        // digit, 90 of two and 150 of three, so 640 digits join the 2250 pieces.
        Assert.Equal((250 * 9 + 10 + 90 * 2 + 150 * 3, 1), Canvas.Cost);
    }
}
