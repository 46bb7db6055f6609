using System.IO;
using System.Text;

namespace Mox.Lua;

// Helps developers write a panel's script: creates the file, and generates the lines that look up the panel's parts. Since it changes the game's
// data, it only works in a developer's copy.
partial class LuaComponent
{
    const string VARIABLE_PREFIX = "--LuaTemplate Start", VARIABLE_POSTFIX = "--LuaTemplate End";
    const string GAME_OBJECT_POSTFIX = "Object";

    /// <summary>The kinds of components for which the script gets a variable, in the order in which the variables are written.</summary>
    static readonly (Type Type, string Suffix)[] UI_TYPES =
    [
        (typeof(Sprite), "Sprite"), (typeof(Panel), "Panel"), (typeof(Anchor), "Anchor"), (typeof(Camera), "Camera"),
        (typeof(LabelFont), "Font"), (typeof(ColorPicker), "ColorPicker"), (typeof(InputField), "Input"), (typeof(Label), "Label"), (typeof(UIRoot), "Root"),
        (typeof(SpriteAnimation), "SpriteAnimation"), (typeof(TextList), "TextList"), (typeof(Picture), "Texture"), (typeof(Tooltip), "Tooltip"),
        (typeof(Button), "Button"), (typeof(DragObject), "DragObject"), (typeof(EventListener), "EventListener"), (typeof(Grid), "Grid"), (typeof(PopupList), "PopupList"),
        (typeof(ProgressBar), "ProgressBar"), (typeof(ScrollBar), "ScrollBar"), (typeof(ScrollView), "ScrollView"), (typeof(Slider), "Slider"), (typeof(WidgetTable), "Table"),
        (typeof(Toggle), "Toggle"), (typeof(Widget), "Widget"), (typeof(AdvancedSprite), "AdvancedSprite"),
    ];

    string TemplateFile => Storage.Within(Storage.Packaged, $"LuaScript/{luaScriptPath}.lua");

    public bool IsFileExists() => !string.IsNullOrEmpty(luaScriptPath) && File.Exists(TemplateFile);

    /// <summary>Creates the file for a new script. False when the file exists already.</summary>
    public bool WriteLuaTemplate()
    {
        if (IsFileExists()) return Refuse("it exists already");
        Directory.CreateDirectory(Path.GetDirectoryName(TemplateFile)!);
        WriteToFile(TemplateFile, WriteLuaDependencies() + WriteLuaFunctions());
        return true;
    }

    /// <summary>Regenerates the marked part of the script: a variable for each object below this one, and for its components.</summary>
    public bool GenerateLuaVariables()
    {
        if (!IsFileExists()) return Refuse("it doesn't exist yet");
        GetLuaAffix(out var prefix, out var postfix);
        if (prefix == "" || postfix == "") return Refuse($"it needs the lines '{VARIABLE_PREFIX}' and '{VARIABLE_POSTFIX}'");
        WriteToFile(TemplateFile, prefix + ParseObjectAndGenerateCode() + postfix);
        return true;
    }

    bool Refuse(string reason)
    {
        Log.Warning($"the script '{luaScriptPath}' hasn't been written: {reason}");
        return false;
    }

    public string WriteLuaDependencies() => $$"""
        local LuaComponent = Mox.Lua.LuaComponent
        local LuaUtils = Mox.Utils.LuaUtils
        local PanelId = require('Mox / GUI / Engine / PanelId')
        local GuiUtils = Mox.Utils.GuiUtils

        {{Name}} = {

        }

        local this = {{Name}}


        """.ReplaceLineEndings("\n");

    public string WriteLuaFunctions() => $"""
        function {Name}.Awake(go)
        {VARIABLE_PREFIX}
        {VARIABLE_POSTFIX}
        end

        function {Name}.OnShow(msg)

        end

        function {Name}.OnDestroy()

        end

        return {Name}
        """.ReplaceLineEndings("\n");

    public void GetLuaAffix(out string prefix, out string postfix)
    {
        var text = File.ReadAllText(TemplateFile);
        var start = text.IndexOf(VARIABLE_PREFIX, StringComparison.Ordinal);
        var end = text.IndexOf(VARIABLE_POSTFIX, StringComparison.Ordinal);
        prefix = start < 0 ? "" : text[..(start + VARIABLE_PREFIX.Length)] + "\r\n";
        postfix = end < 0 ? "" : text[end..];
    }

    public string ParseObjectAndGenerateCode()
    {
        var code = new StringBuilder()
            .Append("    this.gameObject = go\n")
            .Append("    local transform = go.transform\n")
            .Append("    this.LuaComponent = go:GetComponent(typeof(LuaComponent))\n");
        Describe(Object, "", code);
        return code.ToString();
    }

    /// <summary>An object whose name ends with "Template" is only there to be copied, so the script gets no variables for it.</summary>
    static void Describe(SceneObject o, string path, StringBuilder code)
    {
        if (o.Name.EndsWith("Template", StringComparison.Ordinal)) return;
        var variable = "go";
        if (path != "")
        {
            variable = $"this.{o.Name}{GAME_OBJECT_POSTFIX}";
            code.Append($"    {variable} = transform:FindChild('{path}').gameObject\n");
        }
        foreach (var (type, suffix) in UI_TYPES)
        {
            if (o.GetComponent(type) == null) continue;
            var inScripts = type.Assembly == typeof(Widget).Assembly ? "Engine." + type.Name : type.Name;
            code.Append($"    this.{o.Name}{suffix} = {variable}:GetComponent(typeof({inScripts}))\n");
        }
        foreach (var child in o.Transform.Children) Describe(child.Object, path == "" ? child.Name : $"{path}/{child.Name}", code);
    }

    public static void WriteToFile(string path, string content) => File.WriteAllText(path, content + "\n");
}
