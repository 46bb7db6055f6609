namespace Mox.Lua;

/// <summary>Writes what a designer set on a component into one text for its script, and puts the scripted component in its place.</summary>
public static class ComponentToLuaReplacer
{
    /// <summary>For the making of levels: afterwards the object carries one component of the replacing type instead.</summary>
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

    /// <summary>For a component that still stands in a running level: it describes itself.</summary>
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

    /// <summary>The names from the top of the hierarchy down to the object.</summary>
    public static string GetSceneObjectPath(SceneObject go) => go.Path;

    public static string ObjectToJsonForLua(object? obj, int depth, string objName, bool isLast, bool isArray) =>
        FieldDump.Value(obj, depth, objName, isLast, isArray);
}
