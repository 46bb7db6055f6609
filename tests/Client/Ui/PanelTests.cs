using System.IO;
using System.Text;
using JqClient.Engine;
using Mox.GUI;
using Mox.Lua;

namespace Nerrin.Client.Tests.Ui;

/// <summary>Panels from their templates, opened and closed by a small panel manager written in Lua.</summary>
public sealed class PanelTests : IDisposable
{
    const float Frame = 1 / 60f;
    const PanelId Plain = PanelId.BAG, Once = PanelId.TIPS, Lasting = PanelId.MESSAGE + 1, Fading = PanelId.BOX;

    const string Manager = """
        local M, asked = {}, {}
        function M.CheckShow(id, data) asked[#asked + 1] = id; Mox.Manager.PanelManager.Instance:CheckShowFromLua(id, data) end
        function M.Close(id, data) Mox.Manager.PanelManager.Instance:CloseFromLua(id, data) end
        function M.Asked() return #asked end
        return M
        """;

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly ScriptTable manager;

    /// <summary>Notes what the panel manager tells it.</summary>
    public sealed class Diary : BasePanel
    {
        public static readonly List<string> Lines = [];
        public static int Work;

        public override void Initialize()
        {
            Lines.Add("ready");
            PerformanceMgr.Instance.Consume(Work);
        }

        public override void OnShow(PanelMessage msg) => Lines.Add($"show {msg.Body}");
        public override void OnClose(PanelMessage msg) => Lines.Add($"close {msg.Body}");
    }

    public PanelTests()
    {
        Clock.DriveByFrames();
        Diary.Lines.Clear();
        Diary.Work = 0;
        DataMembers.Register(typeof(BasePanel).Assembly);
        DataMembers.Register(typeof(Diary).Assembly);
        File.Copy(Repo.File("world/panels/UIRoot.json"), Path.Combine(folder, "root.prefab"));
        File.WriteAllText(Path.Combine(folder, "panel.prefab"), """{ "name": "P", "components": [ { "type": "Panel" }, { "type": "Diary" } ], "children": [ { "name": "Corner", "components": [ { "type": "Anchor", "side": "BottomLeft" } ] } ] }""");
        AssetStore.Root = folder;
        manager = (ScriptTable)ScriptState.Start(_ => Encoding.UTF8.GetBytes("return {}")).RunText(Manager)![0]!;
        PanelManager.Instance.luaPanelMgr = manager;
        BuildRoot();

        var cacheTypes = new Dictionary<PanelId, UICacheType> { [Plain] = UICacheType.Normal, [Once] = UICacheType.DestroyWhenClose, [Lasting] = UICacheType.DontDestroy, [Fading] = UICacheType.Normal };
        GuiMgr.panelCache.LoadUIEntriesFromLua([.. cacheTypes.Keys.Select(id => (int)id)],
            [.. cacheTypes.Select(p => new PanelCache.Entry { path = "panel.prefab", name = $"{p.Key}", anchor = AnchorType.TopLeft, cacheType = p.Value, displayEffect = p.Key == Fading })]);
    }

    public void Dispose()
    {
        Singletons.Reset();
        GameLoop.Reset();
        AssetStore.Root = "";
        Directory.Delete(folder, recursive: true);
    }

    static void BuildRoot()
    {
        var load = AssetStore.Load<SceneObject>("root.prefab");
        GameLoop.RunFrame(Frame);
        ((SceneObject)load.Resource!).Clone();
        GuiMgr.Instance.ResetAnchors();
    }

    static void Run(int frames = 20)
    {
        for (var i = 0; i < frames; i++)
        {
            PerformanceMgr.Instance.Reset(50);
            CoroutineMgr.Instance.Update();
            GameLoop.RunFrame(Frame);
        }
    }

    static SceneObject? Of(PanelId id) => GuiMgr.panelCache[(int)id];

    [Fact]
    public void A_panel_opened_while_its_layer_is_hidden_is_told_when_the_layer_is_back()
    {
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        PanelManager.CheckShow(Plain, "first");
        Run();
        PanelManager.Close(Plain, "unseen");
        PanelManager.CheckShow(Plain, "second");
        Run();
        Assert.Empty(Diary.Lines);

        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        Run();
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        PanelManager.Close(Plain, "hidden");
        Assert.Equal(["ready", "show second", "close hidden"], Diary.Lines);
    }

    [Fact]
    public void A_panel_is_loaded_placed_and_told_the_first_time_and_afterwards_only_hidden()
    {
        PanelManager.CheckShow(Plain, "a");
        Run();
        Assert.Same(GuiMgr.Instance.GetAnchor(AnchorType.TopLeft), Of(Plain)!.Transform.Parent);
        PanelManager.CheckShow(Plain, "b");
        PanelManager.Close(Plain, "c");
        PanelManager.Close(Plain, "d");
        Assert.Equal(["ready", "show a", "show b", "close c"], Diary.Lines);
        Assert.False(PanelManager.IsPanelOpened(Plain));

        PanelManager.CheckShow(Once);
        Run();
        var go = Of(Once);
        PanelManager.Close(Once);
        Assert.False(go.Alive());
    }

    [Fact]
    public void A_second_request_waits_until_the_panel_has_loaded()
    {
        PanelManager.CheckShow(Plain, "a");
        PanelManager.CheckShow(Plain, "b");
        Run();
        Assert.Equal(["ready", "show a", "show b"], Diary.Lines);
    }

    [Fact]
    public void A_request_from_an_earlier_task_also_waits_when_the_panel_uses_up_its_frame()
    {
        Diary.Work = 100;
        CoroutineMgr.Instance.StartCoroutine(AskAgain());
        PanelManager.CheckShow(Plain, "a");
        Run();
        Assert.Equal(["ready", "show a", "show b"], Diary.Lines);

        static System.Collections.IEnumerator AskAgain()
        {
            yield return null;
            PanelManager.CheckShow(Plain, "b");
        }
    }

    [Fact]
    public void Closing_a_panel_cancels_its_loading_and_every_waiting_request()
    {
        PanelManager.CheckShow(Once, "a");
        PanelManager.CheckShow(Once, "b");
        PanelManager.Close(Once);
        Run();
        Assert.Empty(Diary.Lines);
        Assert.Null(Of(Once));
    }

    [Fact]
    public void A_fading_panel_ends_at_the_size_that_fits_the_screen_and_closes_once()
    {
        GuiMgr.baseUISizeRate = 0.8f;
        PanelManager.CheckShow(Fading);
        Run(40);
        Assert.Equal((0.8f, 1f), (Of(Fading)!.Transform.LocalScale.X, Of(Fading)!.GetComponent<Panel>()!.Alpha));
        Assert.Equal(GuiMgr.Instance.bottomLeftAnchor!.Position.X, Of(Fading)!.Transform.FindChild("Corner")!.Position.X, 0.01f);
        PanelManager.Close(Fading);
        PanelManager.Close(Fading);
        Run(30);
        Assert.Equal(["ready", "show ", "close "], Diary.Lines);
        Assert.False(Of(Fading)!.ActiveSelf);
        GuiMgr.baseUISizeRate = 1;
    }

    [Fact]
    public void A_panel_that_opened_without_its_effect_still_closes_with_it()
    {
        CoroutineMgr.Instance.StartCoroutine(GuiMgr.panelCache.Touch((int)Fading));
        Run();
        PanelManager.Close(Fading);
        Run(3);
        Assert.InRange(Of(Fading)!.GetComponent<Panel>()!.Alpha, 0.01f, 0.99f);
        Run(30);
        Assert.False(Of(Fading)!.ActiveSelf);
    }

    [Fact]
    public void A_kept_panel_survives_a_logout_and_joins_the_new_interface()
    {
        PanelManager.CheckShow(Plain);
        PanelManager.CheckShow(Lasting, "a");
        Run();
        var kept = Of(Lasting);
        GuiMgr.panelCache.HidePanels();
        Scenes.Find("UIRoot")!.DestroyNow();
        Scenes.Clear();
        Assert.True(kept.Alive());
        Assert.Null(Of(Plain));

        BuildRoot();
        PanelManager.CheckShow(Lasting, "b");
        Run();
        Assert.Same(kept, Of(Lasting));
        Assert.Same(GuiMgr.Instance.GetAnchor(AnchorType.TopLeft), kept!.Transform.Parent);
        Assert.Equal("show b", Diary.Lines[^1]);
    }

    [Fact]
    public void The_highest_request_decides_which_layers_show()
    {
        var (main, front) = (GuiMgr.Instance.uiTrans!.Object, GuiMgr.Instance.frontUiTrans!.Object);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        Assert.Equal((false, true), (main.ActiveSelf, front.ActiveSelf));
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.NONE, UIVisibleModeState.ScreenPanelDisplay);
        Assert.Equal((false, false), (main.ActiveSelf, front.ActiveSelf));
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL, 100);
        Assert.Equal((false, true), (main.ActiveSelf, front.ActiveSelf));
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        Assert.Equal((true, true), (main.ActiveSelf, front.ActiveSelf));

        // The object that made the request has gone with the old scene.
        var stick = GuiMgr.Instance.staticJoystick = new SceneObject("stick").AddComponent<Mox.GUI.Common.SimpleJoyStick>();
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.NONE, 100);
        Assert.False(stick.Visible);
        GuiMgr.Instance.Clear();
        Assert.Equal((true, true, true), (main.ActiveSelf, front.ActiveSelf, stick.Visible));
    }

    [Theory]
    [InlineData("5 5 5 5 5 5 5 5", 2)]
    [InlineData("40 40 40 40 5 5 5 5", 4)]
    [InlineData("5 40 40", 0)]
    [InlineData("40 40 40", 3)]
    [InlineData("30", 0)]
    [InlineData("", 0)]
    public void Closed_panels_are_kept_for_a_while(string secondsAgo, int dropped)
    {
        while (Clock.Time < 100) GameLoop.RunFrame(10);
        var queue = new PanelCacheQueue();
        foreach (var age in secondsAgo.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            queue.infos.Add(new() { id = (PanelId)queue.infos.Count, lastAccessTime = Clock.Time - int.Parse(age) });
        Assert.Equal(dropped > 0, queue.CheckClearCache(out var gone));
        Assert.Equal(dropped == 0 ? null : Enumerable.Range(0, dropped).Select(i => (PanelId)i), gone);
    }
}
