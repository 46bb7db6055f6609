using System.Text;
using Mox.GUI;
using Mox.Lua;

namespace Nerrin.Client.Tests.Lua;

/// <summary>Scene objects whose behaviour is a script.</summary>
public sealed class ComponentTests : IDisposable
{
    // Each script records the names of its functions as they are called, and how many arguments they got.
    const string Recorder = """
        return setmetatable({}, { __index = function(t, name)
          if name == 'Update' and NoUpdate then return nil end
          return function(...) Calls = (Calls or '') .. name .. select('#', ...) .. ' ' end
        end })
        """;

    readonly Dictionary<string, string> files = new()
    {
        ["Mox/Manager/MessageManager.lua"] = System.IO.File.ReadAllText(Repo.File("world/scripts/Mox/Manager/MessageManager.lua")),
        ["Module.lua"] = Recorder,
        ["Module"] = Recorder,
        ["Class.lua"] = "return { New = function() " + Recorder + " end }",
        ["Empty"] = "",
    };
    readonly ScriptState state;

    public ComponentTests() => state = ScriptState.Start(name => files.TryGetValue(name, out var text) ? Encoding.UTF8.GetBytes(text) : null);

    public void Dispose()
    {
        Singletons.Reset();
        GameLoop.Reset();
    }

    string Calls()
    {
        var calls = state.Globals["Calls"] as string ?? "";
        state.Globals["Calls"] = null;
        return calls.Trim();
    }

    [Theory]
    [InlineData(false, "Module", 0)]
    [InlineData(true, "Class", 1)]
    public void A_script_lives_and_dies_with_its_object(bool instance, string script, int self)
    {
        var go = new SceneObject("panel");
        go.SetActive(false);
        var component = go.AddComponent<LuaComponent>();
        (component.luaScriptPath, component.callFuncWithLuaTable) = (script, instance);
        Assert.NotNull(LuaComponent.GetLuaComponent(go));

        go.SetActive(true);
        GameLoop.RunFrame(0.01f);
        Assert.Equal($"Awake{2 + self} Start{1 + self}", Calls());
        GuiMgr.luaComponentsMgr.Update();
        component.OnShow(new PanelMessage());
        Assert.Equal($"Update{self} OnShow{1 + self}", Calls());

        // The object's own flag counts, not its parents'.
        var parent = new SceneObject("parent");
        go.Transform.SetParent(parent.Transform);
        parent.SetActive(false);
        GuiMgr.luaComponentsMgr.Update();
        go.SetActive(false);
        GuiMgr.luaComponentsMgr.Update();
        Assert.Equal($"Update{self}", Calls());

        component.ReloadLua();
        Assert.Equal($"Awake{1 + self} Start{1 + self}", Calls());
        var told = new List<object?>();
        MessageManager.AddMessageListener((EventConstants)3500, m => told.Add(m.Body));
        go.DestroyNow();
        Assert.Equal($"OnDestroy{1 + self}", Calls());
        Assert.Equal([component], told);
    }

    [Fact]
    public void A_faulty_script_leaves_its_object_without_one()
    {
        var errors = new List<string>();
        void Note(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) errors.Add(text); }
        Log.Written += Note;
        Assert.Null(LuaComponent.AddLuaComponent(new SceneObject("a"), "Empty"));
        Log.Written -= Note;
        Assert.Equal(["the script 'Empty' must end with 'return' and its table"], errors);
        Assert.Throws<ScriptException>(() => LuaComponent.AddLuaComponent(new SceneObject("b"), "Missing"));
    }

    [Theory]
    [InlineData("Module", 0)]
    [InlineData("Empty", 1)]
    [InlineData("Missing", 1)]
    public void A_panel_without_its_script_says_so(string script, int marks)
    {
        var panel = new SceneObject("panel") { Layer = Layers.Number("UI") };
        panel.SetActive(false);
        panel.AddComponent<LuaComponent>().luaScriptPath = script;
        panel.SetActive(true);
        Assert.Equal(marks, panel.Transform.Children.Count);
    }

    [Fact]
    public void A_panel_can_write_the_beginning_of_its_script()
    {
        var world = System.IO.Directory.CreateTempSubdirectory("nerrin").FullName;
        Storage.Open(world + "/profile", world);
        var go = new SceneObject("Shop");
        var button = new SceneObject("Buy", new SceneObject("Top", go.Transform).Transform);
        button.AddComponent<Button>();
        button.AddComponent<Sprite>();
        new SceneObject("ItemTemplate", go.Transform).AddComponent<Label>();
        var component = go.AddComponent<LuaComponent>();
        Assert.False(component.GenerateLuaVariables());
        component.luaScriptPath = "Panels/Shop";
        Assert.True(component.WriteLuaTemplate());
        Assert.False(component.WriteLuaTemplate());
        Assert.True(component.GenerateLuaVariables());
        Assert.True(component.GenerateLuaVariables());
        Assert.Contains("""
            function Shop.Awake(go)
            --LuaTemplate Start
                this.gameObject = go
                local transform = go.transform
                this.LuaComponent = go:GetComponent(typeof(LuaComponent))
                this.TopObject = transform:FindChild('Top').gameObject
                this.BuyObject = transform:FindChild('Top/Buy').gameObject
                this.BuySprite = this.BuyObject:GetComponent(typeof(Engine.Sprite))
                this.BuyButton = this.BuyObject:GetComponent(typeof(Engine.Button))
                this.BuyWidget = this.BuyObject:GetComponent(typeof(Engine.Widget))
            --LuaTemplate End
            end
            """.ReplaceLineEndings("\n"), System.IO.File.ReadAllText(world + "/LuaScript/Panels/Shop.lua").ReplaceLineEndings("\n"));
        System.IO.Directory.Delete(world, recursive: true);
    }

    [Theory]
    [InlineData("short", "short")]
    [InlineData("123456789012345678901", "1234567890123456\n78901")]
    [InlineData("[ff0000]abcdefghijklmnopqrst[-]", "[ff0000]abcdefghijklmnop[-]\n[ff0000]qrst[-]")]
    [InlineData("[ff0000]abcdefghijklmnop[-]", "[ff0000]abcdefghijklmnop[-]")]
    [InlineData("123456789012345678901234567890123", null)]
    public void Long_texts_break_into_two_lines(string text, string? expected) => Assert.Equal(expected, LuaUtils.MakeContent(text));

    public enum DoorKind { None, Iron = 2 }

    sealed class DoorEvent : BaseClassNeedReplaceToLua
    {
        public SceneObject? door = null;
        public DoorKind doorType = DoorKind.Iron;
        public float delayTime = 1.5f;
        public string[] names = ["a", "b"];
        public byte small = 7;
                public System.Numerics.Vector3 place = new(1, 0.5f, 0);
        public string? eventName = null;
    }

    [Fact]
    public void A_level_component_describes_itself_to_its_script()
    {
        var go = new SceneObject("Room");
        var door = go.AddComponent<DoorEvent>();
        ComponentToLuaReplacer.ExportLuaDataForEditor(door);
        Assert.Equal("""
            {
            	"DoorEvent":{
            		"door":null,
            		"doorType":2,
            		"delayTime":1.5,
            		"names":[
            			"a",
            			"b"
            		],
            		"small":"7",
            		"place":{"x":1,"y":0.5,"z":0},
            		"eventName":null
            	}
            }
            """.ReplaceLineEndings("\n"), door.luaData);
        Assert.Equal(("Mox/Utils/ZrTool/DoorEvent.lua", "DoorEvent"), (door.luaFile, door.eventName));
    }
}
