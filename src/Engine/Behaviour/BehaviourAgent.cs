namespace Nerrin.Engine;

/// <summary>
/// Runs a behaviour tree once in every frame. A tree may use what the agent's class makes public and takes no arguments:
/// conditions that answer a bool, actions without an answer, and properties of type bool.
/// </summary>
public abstract class BehaviourAgent<T> : Component where T : BehaviourAgent<T>
{
    BehaviourTree<T>? tree;

    /// <summary>The result of the last run.</summary>
    [NotData] public BehaviourStatus _status = BehaviourStatus.Running;

    /// <summary>While this is true the tree does not run.</summary>
    protected virtual bool Rests => false;

    /// <summary>
    /// Makes the agent follow that behaviour tree. If it can't be used, the log says why, and the agent goes on as before.
    /// </summary>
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
