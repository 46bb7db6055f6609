/*
 * Builds UI scenes from JSON text, runs frames by hand and checks where the widgets end up. Show
 * puts the given children under a root, a camera and a panel and runs a first frame; Of and Box
 * then look up a component or a widget's rectangle by name. A change to a widget is followed by a
 * call to Frame before the result is read. The constructor fixes the screen size on which the
 * expected numbers depend, and Dispose resets the engine.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>Rows, columns, lists and the keys of buttons, tested without a window.</summary>
public sealed class LayoutTests : IDisposable
{
    /// <summary>
    /// The middle of this screen is (667, 375), and its edges lie 375 above and below. Several
    /// expected values below are worked out from that.
    /// </summary>
    public LayoutTests() => Screen.Resize(1334, 750);

    public void Dispose() => GameLoop.Reset();

    /// <summary>
    /// The children are pasted in as raw JSON, so several have to be separated by commas. With two
    /// dollar signs, double braces mark the inserted text and single ones belong to the JSON.
    /// </summary>
    static void Show(string children)
    {
        SceneText.Build($$"""
            { "components": [ { "type": "UIRoot" } ], "children": [
              { "components": [ { "type": "Camera", "near": -1000 }, { "type": "Panel" } ], "children": [ {{children}} ] } ] }
            """, "test", (_, _) => null, asTemplate: false);
        Frame();
    }

    static void Frame() => GameLoop.RunFrame(0.02f);
    /// <summary>
    /// Finds inactive objects too. A wrong name or a missing component ends in a null reference,
    /// here or where the result is used.
    /// </summary>
    static T Of<T>(string path) where T : class => Scenes.Find(path, includeInactive: true)!.GetComponent<T>()!;

    /// <summary>Left, top, width and height in the parent's space.</summary>
    static Vector4 Box(string path)
    {
        var widget = Of<Widget>(path);
        var (min, max) = WidgetBounds.Of(widget.Object, widget.Transform.Parent!);
        // Y points up, so the top is the larger y, and a child 5 below the top of a parent with a
        // top-left pivot has -5.
        return new Vector4(min.X, max.Y, max.X - min.X, max.Y - min.Y);
    }

    [Fact]
    public void A_row_shares_out_its_spare_room_grows_with_wrapped_text_and_closes_gaps()
    {
        Show("""
            { "name": "Row", "components": [ { "type": "Widget", "width": 300, "heightRule": "Hug", "pivot": "TopLeft" },
                { "type": "Stack", "gap": 10, "padding": [5, 5, 5, 5], "across": "Start" } ], "children": [
              { "name": "Back", "components": [ { "type": "Widget", "stretch": "Both" } ] },
              { "name": "Icon", "components": [ { "type": "Widget", "width": 40, "height": 20, "pivot": "BottomRight" } ] },
              { "name": "Empty", "components": [ { "type": "Widget", "widthRule": "Hug", "heightRule": "Hug" }, { "type": "Stack" } ] },
              { "name": "Text", "components": [ { "type": "Label", "text": "short", "widthRule": "Fill", "overflow": "Height" } ] } ] }
            """);
        var (text, line) = (Of<Label>("Text"), Of<Label>("Text").Height);
        // The icon's pivot at the bottom right makes no difference: its box begins at the padding,
        // 5 from the left and the top.
        Assert.Equal(new Vector4(5, -5, 40, 20), Box("Icon"));
        // Of the 300, padding takes 10, the icon 40 and one gap 10, which leaves 240 for the text,
        // starting at 5 + 40 + 10 = 55. "Empty" has no size and costs no gap, and the stretched
        // "Back" takes no part in the row.
        Assert.Equal(new Vector4(55, -5, 240, line), Box("Text"));

        text.Text = "a text that is far too long for one line of this row";
        // Hiding the icon frees its 40 and the gap, so the text starts at 5 and gets 290.
        Of<Widget>("Icon").Object.SetActive(false);
        Frame();
        Assert.True(text.LineCount > 1);
        Assert.Equal(new Vector4(5, -5, 290, text.Height), Box("Text"));
        // The row hugs the wrapped text plus 5 of padding above and below, and the background
        // follows it.
        Assert.Equal(new Vector4(0, 0, 300, text.Height + 10), Box("Back"));
    }

    /// <summary>A window with two columns side by side, each containing a list, and below them a text between two buttons.</summary>
    const string Window = """
        { "name": "Screen", "components": [ { "type": "Widget", "stretch": "Both" }, { "type": "Panel" } ], "children": [
          { "name": "Window", "components": [ { "type": "Widget", "width": 900, "heightRule": "Hug", "docked": true, "margins": [20, 20, 20, 20] },
              { "type": "Stack", "vertical": true, "gap": 10 } ], "children": [
            { "name": "Row", "components": [ { "type": "Widget", "widthRule": "Fill", "heightRule": "Hug" }, { "type": "Stack", "gap": 20, "across": "Start" } ], "children": [
              { "name": "Left", "components": [ { "type": "Widget", "width": 440, "heightRule": "Hug" }, { "type": "Stack", "vertical": true } ], "children": [
                { "name": "Few", "components": [ { "type": "Widget", "widthRule": "Fill", "height": 300 }, { "type": "Panel", "nested": true }, { "type": "ScrollView" } ] } ] },
              { "name": "Right", "components": [ { "type": "Widget", "width": 440, "heightRule": "Hug" }, { "type": "Stack", "vertical": true } ], "children": [
                { "name": "Many", "components": [ { "type": "Widget", "widthRule": "Fill", "height": 300 }, { "type": "Panel", "nested": true }, { "type": "ScrollView", "content": "All" } ],
                  "children": [ { "name": "All", "components": [ { "type": "Widget", "height": 2000, "stretch": "Width", "pivot": "TopLeft" } ] } ] } ] } ] },
            { "name": "Say", "components": [ { "type": "Label", "text": "These words need more room than a narrow window has for them.", "fontSize": 22 } ] } ] } ] }
        """;

    /// <summary>
    /// Two columns of 440 with a gap of 20 need 900. On the narrow screen the margins leave 562 -
    /// 40 = 522, so the columns go below each other, and the lists give up height, down to 200 at
    /// the least, so that the window still fits.
    /// </summary>
    [Theory]
    [InlineData(1334, 750, 900, 1, 300, 300)]     // the size it was designed for
    [InlineData(1000, 500, 900, 1, 300, 300)]     // the same room in fewer pixels
    [InlineData(562, 750, 522, 2, 200, 300)]      // one column, and shorter lists
    public void A_window_fits_its_screen(int width, int height, int wide, int lines, float least, float most)
    {
        Screen.Resize(width, height);
        Show(Window);
        Frame();
        var window = Of<Widget>("Window");
        // Both corners are converted to pixels, because the units of the layout differ from pixels
        // on the smaller screen.
        var (min, max) = (PanelSpace.ToScreen(window.Transform, window.Rectangle.Min), PanelSpace.ToScreen(window.Transform, window.Rectangle.Max));
        Assert.True(min.X >= 0 && min.Y >= 0 && max.X <= width && max.Y <= height, $"{min} to {max}");
        Assert.Equal(wide, window.Size.X);
        // A value of lines above 1 means that the columns stand at different heights; it is not
        // compared with the lines of the text.
        Assert.Equal(lines > 1, Box("Left").Y != Box("Right").Y);
        Assert.InRange(Of<Widget>("Many").Size.Y, least, most);
        Assert.True(Of<Widget>("Say").Size.X <= wide);

        // With enough room, everything comes back.
        Screen.Resize(1334, 750);
        Frame();
        Frame();
        // Width, list height and text must all return to the designed values, so shrinking must
        // not overwrite them.
        Assert.Equal((900, 300, 1), (window.Size.X, Of<Widget>("Few").Size.Y, Of<Label>("Say").LineCount));
    }

    /// <summary>
    /// The plate is 100 high and the margin is taken from the top of 750. With 560 there are 190
    /// left, and the plate keeps its size. With 740 there are 10 left, which would call for 0.1,
    /// but the shrinking stops at 0.3.
    /// </summary>
    [Theory]
    [InlineData(560, 1)]
    [InlineData(740, 0.3f)]
    public void A_plate_is_centred_in_the_room_its_margin_leaves_and_shrinks_only_if_it_has_to(int margin, float scale)
    {
        Show($$"""
            { "name": "Screen", "components": [ { "type": "Widget", "stretch": "Both" }, { "type": "Panel" } ], "children": [
              { "name": "Plate", "components": [ { "type": "Widget", "widthRule": "Hug", "heightRule": "Hug", "docked": true, "margins": [0, 0, 0, {{margin}}] }, { "type": "Stack" } ],
                "children": [ { "components": [ { "type": "Widget", "width": 200, "height": 100 } ] } ] } ] }
            """);
        Assert.Equal(scale, Of<Widget>("Plate").Transform.LocalScale.Y);
        // The middle of the remaining room lies half the margin below the middle of the screen,
        // for example -280 for 560.
        Assert.Equal(-margin / 2f, Of<Widget>("Plate").Transform.LocalPosition.Y);
    }

    /// <summary>
    /// The list is 200 wide: three cells of 60 with two gaps of 10 fill it exactly, while a cell
    /// that fills the width makes one column.
    /// </summary>
    [Theory]
    [InlineData("\"widthRule\": \"Fill\"", 1)]
    [InlineData("\"width\": 60", 3)]
    public void A_long_list_needs_only_a_few_cells_and_each_shows_the_right_entry(string width, int columns)
    {
        Show($$"""
            { "name": "List", "components": [ { "type": "Widget", "width": 200, "height": 200 }, { "type": "Panel", "nested": true },
                { "type": "ScrollView", "content": "Content" } ], "children": [
              { "name": "Content", "components": [ { "type": "Widget", "pivot": "TopLeft", "stretch": "Width" }, { "type": "WrapContent", "gap": 10 } ],
                "children": [ { "name": "Cell", "components": [ { "type": "Widget", {{width}}, "height": 40 }, { "type": "TouchArea" } ] } ] } ] }
            """);
        var list = Of<WrapContent>("Content");
        var (shown, calls) = (new Dictionary<SceneObject, int>(), 0);
        // Remembers the latest entry given to each cell and counts the calls. Cells are the keys,
        // so the size of the dictionary tells how many different cells were ever used.
        list.onInitializeItem = (cell, _, entry) => (shown[cell], calls) = (entry, calls + 1);
        // Asks what the mouse would hit, 80 left of the middle and so in the first column, at y
        // above or below the middle. Null means that no cell is there.
        int? EntryAt(float y) => WidgetEvents.Hit(new Vector2(667 - 80, 375 + y)) is { } cell ? shown[cell] : null;

        list.Count = 3000;
        Frame();
        Frame();
        // A row takes 40 + 10 = 50 and the list reaches from 100 to -100. So y = 80 is in row 0, y
        // = -70 in row 3, and -120 lies outside. Five rows of cells are filled: the four in view
        // and one more.
        Assert.Equal((0, 3 * columns, null, 5 * columns), (EntryAt(80), EntryAt(-70), EntryAt(-120), calls));
        Of<ScrollView>("List").Scroll(-50);
        Frame();
        // Row 60 is now at the top, but there are still five rows of cells: the old ones were
        // given new entries.
        Assert.Equal((60 * columns, 5 * columns), (EntryAt(80), shown.Count));

        list.Count = 1;
        Frame();
        // The place of the second row, from 50 to 10, must no longer react once there is a single
        // entry.
        Assert.Equal((0, null), (EntryAt(80), EntryAt(30)));
    }

    [Fact]
    public void After_a_click_on_a_tab_the_top_of_a_window_stays_in_place_until_it_closes()
    {
        Show("""
            { "name": "Screen", "components": [ { "type": "Widget", "stretch": "Both" } ], "children": [ { "name": "Window",
              "components": [ { "type": "Widget", "width": 400, "heightRule": "Hug", "docked": true }, { "type": "Stack", "vertical": true } ], "children": [
                { "name": "Tab", "components": [ { "type": "Widget", "height": 40 }, { "type": "Toggle", "group": 1 } ] },
                { "name": "Page", "components": [ { "type": "Widget", "height": 300 } ] } ] } ] }
            """);
        // The window is as high as the page plus 40 for the tab, and its top is measured from the
        // middle of the screen. Centred, a page of 300 gives 340 / 2 = 170.
        float TopWith(int height)
        {
            Of<Widget>("Page").Height = height;
            Frame();
            return Box("Window").Y;
        }

        // The order matters: the page of 200 comes last, so 120 is the line that the click below
        // holds on to.
        Assert.Equal((170, 120), (TopWith(300), TopWith(200)));
        Of<Toggle>("Tab").OnClick();
        Assert.Equal((120, 120, 120), (TopWith(300), TopWith(100), TopWith(400)));
        // This one doesn't fit below that line.
        Assert.Equal(281, TopWith(600));
        // The held line survives the move: once the window fits again, its top returns to 120.
        Assert.Equal(120, TopWith(200));
        // Switching the screen off and on counts as closing, after which the window is centred
        // again.
        Scenes.Find("Screen")!.SetActive(false);
        Scenes.Find("Screen", includeInactive: true)!.SetActive(true);
        Assert.Equal(170, TopWith(300));
    }

    [Fact]
    public void A_key_presses_only_the_front_button_that_the_mouse_could_reach()
    {
        // Both buttons answer to the same two keys, so the tests can tell which one a key is given
        // to.
        static string Twin(string name, int x) => $$"""
            { "name": "{{name}}", "position": [{{x}}, 0, 0],
              "components": [ { "type": "Widget" }, { "type": "TouchArea" }, { "type": "Button" }, { "type": "KeyTwin", "names": "Escape 1" } ] }
            """;
        Show($$"""
            {{Twin("Behind", -200)}}, {{Twin("Front", 200)}}, { "name": "Field", "components": [ { "type": "InputField" } ] },
            { "name": "Cover", "active": false, "components": [ { "type": "Widget", "stretch": "Both" }, { "type": "TouchArea" } ] }
            """);
        var ears = new[] { "Behind", "Front" }.Select(name => Scenes.Find(name)!.AddComponent<WidgetTests.Ear>()).ToArray();
        string Strike(Key key)
        {
            foreach (var ear in ears) ear.Heard.Clear();
            // Long enough for the player to see what the last press changed.
            for (var i = 0; i < 3; i++) GameLoop.RunFrame(0.3f);
            // The second "down" stands for a key that repeats while it is held; it must not cause
            // another press.
            foreach (var down in (bool[])[true, true, false])
            {
                Keys.Feed(key, down);
                Frame();
            }
            return string.Join(" ", ears.SelectMany(ear => ear.Heard.Select(heard => $"{ear.Name}:{heard}")));
        }

        // Front comes later among the children and so lies in front, and it alone gets the key,
        // although the two buttons don't overlap.
        Assert.Equal("Front:down Front:click Front:up", Strike((Key)'1'));
        // An unusable button in front still keeps the key from the one behind it. Behind gets its
        // turn when Front is switched off.
        Of<Button>("Front").Usable = false;
        Assert.Equal("", Strike(Key.Escape));
        ears[1].Object.SetActive(false);
        Assert.Equal("Behind:down Behind:click Behind:up", Strike(Key.Escape));
        // While a text field is selected, keys belong to typing and press no button.
        Of<InputField>("Field").IsSelected = true;
        Assert.Equal("", Strike((Key)'1'));
        Of<InputField>("Field").IsSelected = false;
        // The cover takes the mouse everywhere on the screen, so the key can't press the button
        // under it either.
        Of<Widget>("Cover").Object.SetActive(true);
        Assert.Equal("", Strike(Key.Escape));
    }
}
