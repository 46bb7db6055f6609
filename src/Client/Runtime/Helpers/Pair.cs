namespace Mox.Utils;

/// <summary>Two values. Two pairs are equal when both of their values are.</summary>
public sealed class Pair<A, B>
{
    public Pair() { }
    public Pair(A first, B second) => (First, Second) = (first, second);

    public A First { get; set; } = default!;
    public B Second { get; set; } = default!;

    public override bool Equals(object? other) =>
        other is Pair<A, B> pair && (First, Second).Equals((pair.First, pair.Second));

    public override int GetHashCode() => (First?.GetHashCode() ?? 0) + (Second?.GetHashCode() ?? 0);
}
