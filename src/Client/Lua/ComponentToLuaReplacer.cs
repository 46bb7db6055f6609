namespace Mox.Lua;

/// <summary>Replaces a level's component by a scripted one, and passes the values that the designer set on it to the script as one text.</summary>
public static class ComponentToLuaReplacer
{
    /// <summary>Replaces the component by one of the type that it names in <see cref="BaseClassNeedReplaceToLua.GetExportType"/>.</summary>
    public static void ReplaceComponentToLua(Component? c)
    {
        if (!c.Alive() || c.Object.GetComponent(c.GetType()) is not BaseClassNeedReplaceToLua source) return;
        if (source.GetExportType() is not { } type) return;
        c.Object.GetComponent(type)?.DestroyNow();
        var target = c.Object.AddComponent(type);
        Fill(target, source, c.GetType().Name);
        foreach (var name in (ReadOnlySpan<string>)["eventId", "enable", "type"])
            if (type.GetField(name) is { } field) field.SetValue(target, source.GetType().GetField(name)?.GetValue(source));
        source.DestroyNow();
    }

    /// <summary>For a component that isn't replaced: writes its own values into the text that its script reads.</summary>
    public static void ExportLuaDataForEditor(Component? c)
    {
        if (c.Alive() && c.Object.GetComponent(c.GetType()) is { } source) Fill(c, source, c.GetType().Name);
    }

    static void Fill(Component target, Component source, string name)
    {
        Set("luaData", "{\n" + ObjectToJsonForLua(source, 1, name, true, false) + "}");
        Set("luaFile", $"Mox/Utils/ZrTool/{name}.lua");
        Set("eventName", name);

        void Set(string field, string value) => target.GetType().GetField(field)?.SetValue(target, value);
    }

    /// <summary>The names of the object and of all objects above it, beginning at the top.</summary>
    public static string GetSceneObjectPath(SceneObject go) => go.Path;

    public static string ObjectToJsonForLua(object? obj, int depth, string objName, bool isLast, bool isArray) =>
        FieldDump.Value(obj, depth, objName, isLast, isArray);
}
