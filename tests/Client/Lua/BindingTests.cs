using System.Text;
using Mox.Lua;
using Mox.Lua.Binding;

namespace Nerrin.Client.Tests.Lua;

/// <summary>Scripts and client call each other.</summary>
public sealed class BindingTests : IDisposable
{
    readonly Dictionary<string, string> files = new()
    {
        ["Mox/Manager/MessageManager.lua"] = System.IO.File.ReadAllText(Repo.File("world/scripts/Mox/Manager/MessageManager.lua")),
    };
    readonly ScriptState state;
    readonly Probe probe = new();

    public BindingTests()
    {
        ScriptSurface.Shared.Allow(typeof(Probe), "Probe hides Secret", "Probe prefers Unit(UInt64)");
        state = ScriptState.Start(name => files.TryGetValue(name, out var text) ? Encoding.UTF8.GetBytes(text) : null);
        state.Globals["p"] = probe;
    }

    public void Dispose() => Singletons.Reset();

    object? Run(string text) => state.RunText(text, "test.lua")?[0];

    [Theory]
    [InlineData("\nreturn JqClient.Units.UnitResLoadData", "test.lua:2: src/Client/Lua/Surface.txt does not list the class 'JqClient.Units.UnitResLoadData'")]
    [InlineData("\nreturn p.Hieght", "test.lua:2: Probe has no 'Hieght'")]
    public void Unknown_names_that_read_as_nil_are_reported(string script, string told)
    {
        var warnings = new List<string>();
        void Note(LogLevel level, string text, Exception? e) { if (level == LogLevel.Warning) warnings.Add(text); }
        Log.Written += Note;
        Assert.Null(Run(script));
        Log.Written -= Note;
        Assert.Equal([told], warnings);
    }

    [Fact]
    public void A_helper_blames_the_script_that_made_the_mistake()
    {
        files["Kit/View.lua"] = "local M = {}\nfunction M.Find(name) Blame('there is no ' .. name) end\nfunction M.Text(name) M.Find(name):Show() end\nreturn M";
        files["Panel/Stall.lua"] = "\nrequire('Kit/View').Text('Nme')";
        Assert.Equal("Panel/Stall.lua:2: there is no Nme", Assert.Throws<ScriptException>(() => Run("require 'Panel/Stall'")).Message);
    }

    [Theory]
    [InlineData("return p:Pick(3)", "number")]
    [InlineData("return p:Pick('3')", "text")]
    [InlineData("return p:Pick(true)", "flag")]
    [InlineData("return p:Pick(p)", "any")]
    [InlineData("return p:Pick(3, p)", "two")]
    [InlineData("return p:Unit(3)", "id")]
    [InlineData("return p:Sum({1, 2, 3})", 6L)]
    [InlineData("return p:Sum(p.Ids)", 30L)]
    [InlineData("return p:Fields({a = 'x', b = 1})", 2L)]
    [InlineData("local ok, name = p:TryFind(4); return name", "n4")]
    [InlineData("return p:Optional(1)", "1 5")]
    [InlineData("return p:Kind(typeof(Engine.SceneObject))", "SceneObject")]
    [InlineData("p.Speed = 2; return p.Speed .. ''", "2")]
    [InlineData("p.Day = 3; return p.Day", 3L)]
    [InlineData("return p.Ids[1] + #p.Ids", 22L)]
    [InlineData("return tostring(p.Ids.nothing) .. tostring(pcall(function() return p.Ids[2] end))", "nilfalse")]
    [InlineData("p.Map['stone'] = 4; return p.Map.stone + p.Map.Count", 6L)]
    [InlineData("p.Map['count'] = 9; return p.Map['count']", 9L)]
    [InlineData("p.Filter = function(n) return n > 2 end; return p.Filter(3)", true)]
    [InlineData("p.Checked = Probe.Check(function(self, n) return self.limit > n end, { limit = 5 }); return p.Checked(4)", true)]
    [InlineData("return (JqClient.Engine.IdleForSeconds == nil) and tostring(Mox.Engine.GameDataMgr.Instance.luaClient)", "nil")]
    [InlineData("return Probe.Limit + p.Limit", 14L)]
    [InlineData("return Probe.Instance == Probe.Instance and ({[Probe.Instance] = 1})[Probe.Instance]", 1L)]
    [InlineData("return Probe.New().Count", 0L)]
    [InlineData("return Engine.Vector3.New().x", 0L)]
    [InlineData("p.Map.wood = 3; return p.Map.this.wood", 3L)]
    [InlineData("return JqClient.Utils.Singleton_Mox_Engine_BundleMgr.Instance == Mox.Engine.BundleMgr.Instance", true)]
    [InlineData("return JqClient.Utils.Link_Mox_Units_Npc_BaseNpc.Cons(nil, nil).Count", 1L)]
    [InlineData("return tostring(Mox.Manager.GatherMgr.New) .. type(Mox.Manager.PanelManager.New)", "nilfunction")]
    [InlineData("return Mox.MoxMain.Instance == nil and Mox.Utils.LuaUtils.RequireLuaFile == nil", true)]
    [InlineData("return tostring(p.Secret) .. tostring(p.Old) .. tostring(p.Generic) .. tostring(p.GetType)", "nilnilnilnil")]
    [InlineData("return Jq.Game.RaidType.Town", 5L)]
    [InlineData("return p.Step.ControlName", "Bag")]
    [InlineData("return JqClient.Utils.BaseUnitUtils.CreateVector3(Engine.Vector3.New(1, 2, 3)).Z", 3L)]
    [InlineData("return Mox.Facebook.FacebookMgr.Instance.FbAction", 1L)]
    [InlineData("local c = Mox.Engine.GameDataMgr.CreateLootModelCache(2); c:Add('crate', Engine.SceneObject.New('Crate'), false); return c:Get('crate').Name", "Crate")]
    [InlineData("return Mox.GUI.PanelId.MESSAGE + Mox.GUI.PanelId.IntToEnum(1)", 128L)]
    [InlineData("return pcall(function() Mox.GUI.PanelId.MESSAGE = 1 end)", false)]
    [InlineData("local v = Engine.Vector3.New(1, 2, 3) * 2; v.x = v.x + 1; return v.x + v.Y + (v + v).z", 19L)]
    [InlineData("return tostring(io) .. tostring(os.execute) .. tostring(luanet) .. tostring(System) .. tostring(string.dump)", "nilnilnilnilnil")]
    public void Scripts_can_use_the_clients_members(string script, object expected) => Assert.Equal(expected, Run(script));

    /// <summary>At first, scripts get numbers and flags by reflection, and later through code that has been compiled in the meantime.</summary>
    [Fact]
    public void Scripts_get_the_same_answers_before_and_after_these_are_compiled()
    {
        string[] asked =
        [
            "p.Id", "Probe.Least", "p.Top", "p.Small", "p.IsReady", "p.Half", "p.Whole", "p.Since", "p.Count", "p.Day", "p.Missing", "Probe.Limit", "Held.Layer",
            "p:Scale(1.25, nil)", "p:Scale(2, nil)", "p:Scale(2, Held, 3)", "p:IsSame(p.Id, 3)", "p:IsSame(p.Id, 0)", "p:Next(4)", "p:Sum({1, 2})", "Probe.Throws(0)", "Probe.Throws(2)",
            "p:Scale('x', nil)", "p.Scale(nil, 1)", "Gone.Layer", "Mox.Engine.GameDataMgr.Instance == nil", "Engine.Vector3.New(1, 2.5, 3).Y", "Engine.Vector3.New(3, 0, 4):Length()",
        ];
        state.Globals["Held"] = new SceneObject("held") { Layer = 4 };
        var gone = new SceneObject("gone");
        state.Globals["Gone"] = gone;
        Run("local seen = Gone.Layer");
        gone.DestroyNow();
        string[] Answers() => [.. asked.Select(a => (string)Run($"local ok, v = pcall(function() return {a} end); return (math.type(v) or type(v)) .. ' ' .. tostring(v)")!)];

        long Allocated()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Run("for i = 1, 1000 do local id = p.Id end");
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        var (before, allocated) = (Answers(), Allocated());
        Assert.True(System.Threading.SpinWait.SpinUntil(() => Compiling.Count == 0, TimeSpan.FromMinutes(1)));
        MainThread.RunPosted();
        Assert.InRange(Allocated(), 0, allocated / 2); // an object for each answer, until the code is compiled
        Assert.Equal(before, Answers());
        Assert.Equal(["integer -1152921504606846975", "integer -9223372036854775808", "integer 9223372036854775807", "integer 200", "boolean true", "float 0.5", "integer 3", "float 12.25"], before[..8]);
    }

    [Fact]
    public void Values_come_back_as_they_were_sent()
    {
        var echo = (ScriptFunction)Run("return function(...) return ... end")!;
        object?[] values = [null, "Grüße 你好", true, 5L, 0.25, new SceneObject("box"), new[] { 1, 2 }, unchecked((long)(ulong.MaxValue - 5)), null];
        Assert.Equal(values, echo.Call(values)!);
        Assert.Null(((ScriptFunction)Run("return function() end")!).Call());

        var table = (ScriptTable)Run("T = setmetatable({}, {__index = {inherited = 1}}); return T")!;
        Assert.Equal(1L, table["inherited"]);
        table["own"] = "x";
        state.Globals["U"] = table;
        Assert.Equal(true, Run("return T == U and T.own == 'x'"));
        table.Dispose();
        Assert.False(table.Alive());
        Assert.Null(table["own"]);
    }

    [Fact]
    public void Destroyed_objects_are_nil()
    {
        var place = probe.Place = new SceneObject("there");
        Run("Held = p.Place");
        place.DestroyNow();
        Assert.Equal(true, Run("return p.Place == nil"));
        Run("p.Place = Held");
        Assert.Null(probe.Place);
        Assert.Contains("destroyed", Assert.Throws<ScriptException>(() => Run("return Held.Name")).Message);
    }

    [Fact]
    public void Errors_name_their_file_and_line_on_both_sides()
    {
        files["Mox/Broken.lua"] = "local x\n\nx.y = 1";
        files["Mox/Typo.lua"] = "if then";
        Assert.StartsWith("Mox/Broken.lua:3:", Assert.Throws<ScriptException>(() => state.RunFile("Mox/Broken.lua")).Message);
        Assert.StartsWith("Mox/Broken.lua:3:", Assert.Throws<ScriptException>(() => state.Require("Mox.Broken")).Message);
        Assert.Equal("test.lua:2: there is no script 'Mox/Missing'", Assert.Throws<ScriptException>(() => Run("\nrequire 'Mox.Missing'")).Message);
        Assert.StartsWith("Mox/Typo.lua:1:", Assert.Throws<ScriptException>(() => state.Require("Mox/Typo")).Message);

        var error = Assert.Throws<ScriptException>(() => Run("\np:Fail()"));
        Assert.Equal("test.lua:2: no luck", error.Message);
        Assert.IsType<InvalidOperationException>(error.InnerException);
        Assert.Contains("test.lua:2:", error.StackTrace);
        Assert.Contains("Pick", Assert.Throws<ScriptException>(() => Run("p:Pick(1, 2, 3)")).Message);
        Assert.Equal(true, Run("local ok, e = pcall(p.Fail, p); return not ok and e:find('no luck') ~= nil"));

        // script → client → script: the innermost place comes first.
        Run("p.Filter = function() error('deep') end");
        Assert.StartsWith("test.lua:1: deep", Assert.Throws<ScriptException>(() => Run("\n\nreturn p.Filter(1)")).Message);
    }

    [Fact]
    public void Calls_can_be_nested_even_from_a_coroutine()
    {
        probe.Filter = n => n == 0 || (bool)((ScriptFunction)state.Globals["down"]!).Call(n - 1)![0]!;
        Run("function down(n) return p.Filter(n) end");
        Assert.Equal(true, Run("""
            local co = coroutine.create(function() coroutine.yield(1); local r = down(40); coroutine.yield(2); return r end)
            coroutine.resume(co); coroutine.resume(co)
            local ok, r = coroutine.resume(co)
            return ok and r
            """));
    }

    [Fact]
    public void Endless_recursion_is_an_error_and_does_not_end_the_game()
    {
        Run("p.Filter = function(n) return p.Filter(n) end");
        Assert.Contains("overflow", Assert.Throws<ScriptException>(() => Run("return p.Filter(1)")).Message);
        Assert.Equal(2L, Run("return 2"));
    }

    [Fact]
    public void Script_functions_can_be_added_and_removed_as_handlers()
    {
        Run("total = 0; add = function(n) total = total + n end; p.Changed = p.Changed + add");
        GC.Collect();
        probe.Change(3);
        Run("p.Changed = p.Changed - add");
        probe.Change(4);
        Assert.Equal(3L, state.Globals["total"]);
    }

    [Fact]
    public void Functions_of_ended_scripts_do_nothing_when_the_client_calls_them()
    {
        Run("p.Filter = function() return true end");
        var function = (ScriptFunction)Run("return function() return 1 end")!;
        state.Dispose();
        Assert.Null(function.Call());
        Assert.False(probe.Filter!(1));
    }

    enum Level { Low = 3 }

    [Fact]
    public void Listeners_get_what_is_posted_until_they_are_removed()
    {
        var got = new List<object?>();
        var listener = new Listener(got);
        Run("M = require('Mox.Manager.MessageManager'); M.AddMessageListener(7, function(m) heard = m.EventId .. tostring(m.Body) end)");
        MessageManager.AddMessageListener((EventConstants)7, listener.On);
        object?[] bodies = [5u, 2.5f, Level.Low, "x", null, new Vector3(1, 2, 3), ulong.MaxValue];
        foreach (var body in bodies) MessageManager.SendMessage((EventConstants)7, body);
        Assert.Equal(bodies, got);
        Assert.Equal("7-1", state.Globals["heard"]);

        MessageManager.RemoveMessageListener((EventConstants)7, listener.On);
        MessageManager.SendMessage((EventConstants)7, "late");
        MessageManager.SendMessage((EventConstants)0, "none");
        Assert.Equal(bodies.Length, got.Count);
    }

    sealed class Listener(List<object?> got)
    {
        public void On(Message m) => got.Add(m.Body);
    }

    [Fact]
    public void A_thousand_calls_fit_into_a_frame()
    {
        var loop = (ScriptFunction)Run("return function() for i = 1, 1000 do p.Count = p.Count + 1; p:Optional(i, 2) end end")!;
        for (var i = 0; i < 50; i++) loop.Call();
        var best = Enumerable.Range(0, 20).Min(_ => { var t = System.Diagnostics.Stopwatch.StartNew(); loop.Call(); return t.Elapsed.TotalMilliseconds; });
        TestContext.Current.SendDiagnosticMessage($"1000 calls with a read and a write: {best:F2} ms");
        Assert.True(best < 10, $"{best:F2} ms");
    }
}
