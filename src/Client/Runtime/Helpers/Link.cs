namespace JqClient.Utils;

/// <summary>A node of a list that grows at its front and never changes. Null is the empty list.</summary>
public sealed class Link<T>(T value) : IEnumerable<T>
{
    Link<T>? next;

    public T Value => value;
    public int Count => this.Count();

    public IEnumerator<T> GetEnumerator()
    {
        for (var node = this; node != null; node = node.next) yield return node.Value;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public static Link<T> Cons(T item, Link<T>? rest) => new(item) { next = rest };

    public static bool Find(Link<T>? items, Predicate<T> predicate) => items != null && items.Any(item => predicate(item));

    /// <summary>Returns the list without the values that match. The remaining values are in reverse order.</summary>
    public static Link<T>? Filter(Link<T>? items, Predicate<T> predicate)
    {
        Link<T>? rest = null;
        for (var node = items; node != null; node = node.next)
            if (!predicate(node.Value)) rest = Cons(node.Value, rest);
        return rest;
    }
}
