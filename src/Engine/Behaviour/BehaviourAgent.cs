namespace Nerrin.Engine;

/// <summary>
/// Runs a behaviour tree once a frame. A tree may use any public member of the agent's class that takes no arguments: conditions that return a bool,
/// actions that return nothing, and properties of type bool.
/// </summary>
public abstract class BehaviourAgent<T> : Component where T : BehaviourAgent<T>
{
    BehaviourTree<T>? tree;

    /// <summary>The result of the last run.</summary>
    [NotData] public BehaviourStatus _status = BehaviourStatus.Running;

    /// <summary>While this is true the tree does not run.</summary>
    protected virtual bool Rests => false;

    /// <summary>Makes the agent follow that behaviour tree. If the tree can't be used, the log says why, and the agent keeps its old one.</summary>
    public bool Follow(string asset)
    {
        if (BehaviourTree<T>.Load(asset) is not { } loaded) return false;
        tree = loaded;
        return true;
    }

    public sealed override void FrameStep()
    {
        if (tree != null && !Rests) _status = tree.Run((T)this);
    }
}

public enum BehaviourStatus { Invalid, Success, Failure, Running }
