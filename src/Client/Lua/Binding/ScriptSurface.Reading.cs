using System.IO;

namespace Mox.Lua.Binding;

// Reads the lists Surface.txt and CoreMembers.txt. The first lines of these files explain their format.
partial class ScriptSurface
{
    ScriptSurface()
    {
        string module = "", clientNamespace = "";
        foreach (var line in Lines("Surface.txt"))
        {
            if (line.StartsWith('['))
            {
                var names = line.Trim('[', ']').Split(" = ");
                module = names[0];
                clientNamespace = names[^1];
                AddModule(module);
            }
            else Read(line, module, clientNamespace);
        }
        foreach (var (name, _, members) in CoreMembers) classes[name].Offered.UnionWith(members);
    }

    /// <summary>The lines of CoreMembers.txt: a class, what scripts may do with its members ("calls", "sets" or "reads"), and the members.</summary>
    internal static IEnumerable<(string Class, string Use, string[] Members)> CoreMembers =>
        Lines("CoreMembers.txt").Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)).Select(w => (w[0], w[1], w[2..]));

    /// <summary>The lines of a list, without comments. An indented line continues the line above.</summary>
    static IEnumerable<string> Lines(string list)
    {
        using var file = new StreamReader(typeof(ScriptSurface).Assembly.GetManifestResourceStream(list)!);
        return file.ReadToEnd().ReplaceLineEndings("\n").Replace("\n ", " ").Split('\n').Where(line => line is not ("" or ['#', ..]));
    }

    /// <summary>For tests: lets scripts use a class that isn't in the list. The lines are written as in Surface.txt.</summary>
    internal void Allow(Type type, params string[] lines)
    {
        Add(type.Name, type.FullName!).Type = type;
        foreach (var line in lines) Read(line, "", "");
    }

    void AddModule(string name)
    {
        if (name == "" || !modules.Add(name)) return;
        AddModule(name[..Math.Max(0, name.LastIndexOf('.'))]);
    }

    void Read(string line, string module, string clientNamespace)
    {
        switch (line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            case [var name, "hides", .. var members]:
                Named(name).Hidden.UnionWith(members);
                break;
            case [var name, "prefers", .. var forms]:
                foreach (var form in forms)
                    if (form.Split('(', ')') is [var method, var firstParameter, _]) Named(name).Preferred[method] = firstParameter;
                break;
            case var names:
                foreach (var name in names) Named(name);
                break;
        }

        Entry Named(string name) => Add(Qualified(module, name), Qualified(clientNamespace, name));
    }

    static string Qualified(string space, string name) => space == "" ? name : $"{space}.{name}";

    Entry Add(string name, string clientName)
    {
        if (classes.TryGetValue(name, out var entry)) return entry;
        return byClientName[clientName] = classes[name] = new Entry(name, clientName);
    }
}
