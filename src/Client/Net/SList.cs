namespace Mox.SSList;

/// <summary>A place in a pool, with the object that lives there.</summary>
public class Element<T> where T : new()
{
    internal Element() => Node = new(this);

    internal LinkedListNode<Element<T>> Node { get; }
    public T baseElement { get; } = new();
    public bool m_inIdle { get; internal set; } = true;
}

/// <summary>Objects that are used again instead of made anew. It grows by blocks and never shrinks.</summary>
public sealed class SList<T> where T : new()
{
    const int DefaultBlock = 20;

    readonly LinkedList<Element<T>> idle = [];
    readonly LinkedList<Element<T>> busy = [];
    ListSeek<T>? seek;
    int nextBlock;
    bool initialised;
    bool grows = true;

    public int m_currentBusyCount => busy.Count;

    public void InitPool(int p_initBlockMaxNum, bool p_autoAddPool)
    {
        if (p_initBlockMaxNum < 1 || initialised) return;
        initialised = true;
        grows = p_autoAddPool;
        AddBlock(p_initBlockMaxNum);
        nextBlock = p_initBlockMaxNum < 2 ? p_initBlockMaxNum : p_initBlockMaxNum / 2;
    }

    /// <summary>Null only when the pool is used up and must not grow.</summary>
    public Element<T>? Pop() => Take(fromTail: false);

    public Element<T>? PopTail() => Take(fromTail: true);

    /// <summary>Gives an element back; one that is idle already is ignored.</summary>
    public void Push(Element<T>? f_element)
    {
        if (f_element is null or { m_inIdle: true }) return;
        f_element.m_inIdle = true;
        busy.Remove(f_element.Node);
        idle.AddFirst(f_element.Node);
    }

    public void ClearAllBusy()
    {
        while (busy.First != null) Push(busy.First.Value);
    }

    /// <summary>A walk over the busy elements with the one cursor that all callers share.</summary>
    public ListSeek<T> GetGlobalBusyListSeek()
    {
        seek ??= new();
        seek.Start(busy);
        return seek;
    }

    public ListSeek<T> GetBusyListSeek()
    {
        var own = new ListSeek<T>();
        own.Start(busy);
        return own;
    }

    Element<T>? Take(bool fromTail)
    {
        if (idle.Count == 0)
        {
            if (!grows) return null;
            if (nextBlock < 1) nextBlock = DefaultBlock;
            AddBlock(nextBlock);
        }
        var node = (fromTail ? idle.Last : idle.First)!;
        idle.Remove(node);
        busy.AddFirst(node);
        node.Value.m_inIdle = false;
        return node.Value;
    }

    void AddBlock(int size)
    {
        for (var i = 0; i < size; i++) idle.AddLast(new Element<T>().Node);
    }
}

/// <summary>A walk over busy elements; the one just returned may be given back to the pool.</summary>
public sealed class ListSeek<T> where T : new()
{
    LinkedListNode<Element<T>>? next;

    internal void Start(LinkedList<Element<T>> list) => next = list.First;

    public Element<T>? GetNextElement()
    {
        var element = next?.Value;
        next = next?.Next;
        return element;
    }
}
