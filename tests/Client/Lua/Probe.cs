namespace Nerrin.Client.Tests.Lua;

/// <summary>A client class with one of each kind of member.</summary>
public class Probe
{
    public const int Limit = 7;
    public static Probe Instance { get; } = new();

    public delegate bool Check(int n);
    public Check? Checked;

    public int Count;
    public float Speed { get; set; }
    public DayOfWeek Day { get; set; }
    public Dictionary<string, int> Map { get; } = new() { ["wood"] = 3 };
    public uint[] Ids = [10, 20];
    public SceneObject? Place;
    public Jq.ConfigGen.TutorialStepConfig Step = new() { ControlName = "Bag" };
    public Func<int, bool>? Filter;
    public event Action<int>? Changed;
    public int Secret = 1;
    [Obsolete("")] public int Old = 1;

    public void Change(int n) => Changed?.Invoke(n);
    public string Pick(uint id) => "number";
    public string Pick(string name) => "text";
    public string Pick(bool flag) => "flag";
    public string Pick(object any) => "any";
    public string Pick(uint id, object any) => "two";
    public string Unit(uint template) => "template";
    public string Unit(ulong id) => "id";
    public uint Sum(uint[] ids) => (uint)ids.Sum(i => i);
    public int Fields(Dictionary<string, string> fields) => fields.Count;
    public bool TryFind(int id, out string name) { name = "n" + id; return id > 0; }
    public string Optional(int a, int b = 5) => $"{a} {b}";
    public void Fail() => throw new InvalidOperationException("no luck");
    public string Kind(Type type) => type.Name;
    public T? Generic<T>() => default;

    // Numbers and flags, which scripts get through compiled code once that is ready.
    public enum Rank : long { Least = long.MinValue, None = 0, Highest = long.MaxValue }
    public ulong Id = 0xF000_0000_0000_0001;
    public static long Least => long.MinValue;
    public Rank Top { get; set; } = Rank.Highest;
    public byte Small => 200;
    public bool IsReady = true;
    public double Half => 0.5;
    public float Whole = 3;
    public ClockTime Since => new(12.25);
    public int Missing => throw new InvalidOperationException("no number");
    public float Scale(float n, SceneObject? at, Rank rank = Rank.None) => at == null ? n * 2 : (float)rank;
    public bool IsSame(ulong id, DayOfWeek day) => id == Id && day == Day;
    public Rank Next(Rank rank) => rank + 1;
    public static int Throws(int n) => n > 0 ? throw new InvalidOperationException($"no {n}") : n;
}
