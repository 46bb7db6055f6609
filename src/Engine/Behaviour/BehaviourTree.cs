using System.IO;
using System.Linq;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Nerrin.Engine;

/// <summary>
/// What an agent does, as a tree of conditions and actions. Every run starts at the root and remembers nothing, so all agents of a kind share one tree.
/// <code>
/// selector, sequence                        run their nodes until one succeeds, or until one fails
/// is, not  method="…" or property="…"       succeed if it is true, or if it is false
/// do       method="…"                       runs an action, and succeeds, like all nodes below
/// set      property="…" value="…"           sets a property to true or false
/// log      text="…"
/// succeed
/// tree     asset="…"                        runs the tree in another file, and ends like it
/// </code>
/// </summary>
public sealed class BehaviourTree<T> where T : BehaviourAgent<T>
{
    static readonly Dictionary<string, BehaviourTree<T>?> loaded = [];
    static BehaviourTree() => GameLoop.Resetting += loaded.Clear;

    readonly Func<T, bool> root;

    BehaviourTree(Func<T, bool> root) => this.root = root;

    public BehaviourStatus Run(T agent) => root(agent) ? BehaviourStatus.Success : BehaviourStatus.Failure;

    /// <summary>The tree of an asset, read once for each kind of agent; null if it can't be used, which is logged once.</summary>
    public static BehaviourTree<T>? Load(string asset)
    {
        if (loaded.TryGetValue(asset, out var known)) return known;
        BehaviourTree<T>? tree = null;
        // A tree may refer to itself through another file. Until it has been read, it counts as missing.
        loaded[asset] = null;
        try
        {
            if (AssetStore.Read(asset) is { } file) tree = Parse(new MemoryStream(file), asset);
            else Log.Error($"there is no behaviour tree '{asset}'");
        }
        catch (InvalidDataException e) { Log.Error(e.Message); }
        return loaded[asset] = tree;
    }

    /// <exception cref="InvalidDataException">Says what is wrong, with file and line.</exception>
    public static BehaviourTree<T> Parse(Stream xml, string file)
    {
        try
        {
            var tree = XDocument.Load(xml, LoadOptions.SetLineInfo).Root!;
            if (tree.Name != "tree" || tree.Elements().Count() != 1) throw Fault(tree, "a file needs one tree, with one node at the top");
            return new BehaviourTree<T>(Node(tree.Elements().First()));
        }
        catch (XmlException e) { throw new InvalidDataException($"{file}({e.LineNumber}): {e.Message}"); }
        catch (TreeFault e) { throw new InvalidDataException($"{file}({e.Line}): {e.Message}"); }
    }

    sealed class TreeFault(int line, string message) : Exception(message) { public int Line => line; }

    static TreeFault Fault(XElement at, string message) => new(((IXmlLineInfo)at).LineNumber, message);

    static Func<T, bool> Node(XElement e)
    {
        var nodes = e.Elements().Select(Node).ToArray();
        switch (e.Name.LocalName)
        {
            case "selector": return agent => { foreach (var node in nodes) if (node(agent)) return true; return false; };
            case "sequence": return agent => { foreach (var node in nodes) if (!node(agent)) return false; return true; };
        }
        if (nodes.Length > 0) throw Fault(e, $"'{e.Name}' can't hold other nodes");
        switch (e.Name.LocalName)
        {
            case "succeed": return static _ => true;
            case "tree": return (Load(Text(e, "asset")) ?? throw Fault(e, $"the tree '{Text(e, "asset")}' can't be used")).root;
            case "is": return Question(e);
            case "not": return Not(Question(e));
            case "do": return Done(Member<Action<T>>(e, Text(e, "method"), "action"));
            case "set": return Done(Setter(e));
            case "log": return Done(Note(Text(e, "text")));
            default: throw Fault(e, $"there is no node '{e.Name}'");
        }
    }

    static Func<T, bool> Not(Func<T, bool> question) => agent => !question(agent);

    static Action<T> Note(string text) => agent => Log.Debug($"{agent}: {text}");

    static Action<T> Setter(XElement e)
    {
        var set = Member<Action<T, bool>>(e, "set_" + Text(e, "property"), "property");
        var value = Text(e, "value");
        if (value is not ("true" or "false")) throw Fault(e, $"'{value}' must be true or false");
        return agent => set(agent, value == "true");
    }

    static Func<T, bool> Done(Action<T> action) => agent => { action(agent); return true; };

    static Func<T, bool> Question(XElement e) => e.Attribute("property") is { Value: var property }
        ? Member<Func<T, bool>>(e, "get_" + property, "property")
        : Member<Func<T, bool>>(e, Text(e, "method"), "condition");

    static string Text(XElement e, string attribute) => e.Attribute(attribute)?.Value ?? throw Fault(e, $"'{e.Name}' needs a {attribute}");

    /// <summary>The agent's method of that name, as a delegate. Trees can't use the methods that the engine gives to every component.</summary>
    static TForm Member<TForm>(XElement e, string name, string kind) where TForm : Delegate
    {
        var form = typeof(TForm).GetMethod("Invoke")!;
        var parameters = form.GetParameters().Skip(1).Select(p => p.ParameterType).ToArray();
        var method = typeof(T).GetMethod(name, BindingFlags.Public | BindingFlags.Instance, parameters);
        return method != null && method.ReturnType == form.ReturnType && method.DeclaringType!.Assembly != typeof(Component).Assembly
            ? method.CreateDelegate<TForm>()
            : throw Fault(e, $"{typeof(T).Name} has no {kind} '{(kind == "property" ? name[4..] : name)}'");
    }
}
