namespace Mox.SSList;

/// <summary>An object that belongs to a pool.</summary>
public class Element<T> where T : new()
{
    internal Element() => Node = new(this);

    internal LinkedListNode<Element<T>> Node { get; }
    public T baseElement { get; } = new();
    public bool m_inIdle { get; internal set; } = true;
}

/// <summary>A pool of reusable objects. It grows in blocks and never shrinks.</summary>
public sealed class SList<T> where T : new()
{
    const int DefaultBlock = 20;

    readonly LinkedList<Element<T>> idle = [];
    readonly LinkedList<Element<T>> busy = [];
    ListSeek<T>? m_listSeek;

    /// <summary>How many objects are added to the pool when it is empty.</summary>
    int m_halfBlockMaxNum;
    bool m_initFinished;
    bool m_autoAddPool = true;

    public int m_currentBusyCount => busy.Count;

    public void InitPool(int p_initBlockMaxNum, bool p_autoAddPool)
    {
        if (p_initBlockMaxNum < 1 || m_initFinished) return;
        m_initFinished = true;
        m_autoAddPool = p_autoAddPool;
        AddBlock(p_initBlockMaxNum);
        m_halfBlockMaxNum = p_initBlockMaxNum < 2 ? p_initBlockMaxNum : p_initBlockMaxNum / 2;
    }

    /// <summary>Takes an object out of the pool. Null only when the pool is empty and must not grow.</summary>
    public Element<T>? Pop() => Take(fromTail: false);

    public Element<T>? PopTail() => Take(fromTail: true);

    /// <summary>Returns an object to the pool. An object that is there already is ignored.</summary>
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

    /// <summary>Goes through the objects in use, with one cursor that all callers share.</summary>
    public ListSeek<T> GetGlobalBusyListSeek()
    {
        m_listSeek ??= new();
        m_listSeek.Start(busy);
        return m_listSeek;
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
            if (!m_autoAddPool) return null;
            if (m_halfBlockMaxNum < 1) m_halfBlockMaxNum = DefaultBlock;
            AddBlock(m_halfBlockMaxNum);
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

/// <summary>Goes through the objects in use. The object that was reached last may go back to the pool before the next step.</summary>
public sealed class ListSeek<T> where T : new()
{
    LinkedListNode<Element<T>>? m_seekHelper;

    internal void Start(LinkedList<Element<T>> list) => m_seekHelper = list.First;

    public Element<T>? GetNextElement()
    {
        var element = m_seekHelper?.Value;
        m_seekHelper = m_seekHelper?.Next;
        return element;
    }
}
