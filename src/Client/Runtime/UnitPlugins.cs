namespace JqClient.Engine.Plugin;

/// <summary>Something that is attached to a unit and stepped together with it.</summary>
public interface IJqBehaviour
{
    void OnUpdate(float deltaTime);
    void OnLateUpdate(float deltaTime);
    void OnRemove();
}

/// <summary>The state of a unit that fades in or out. The class that does the fading derives from it.</summary>
public class BaseSetUnitAlphaBehaviour : IJqBehaviour
{
    public float alphaFadeTime, aimAlpha, completeAlphaFadeTime, completeEndAimAlpha, completeStartAimAlpha;
    public ulong bindUnitId;
    public float moveTime, allTime;

    public virtual void OnUpdate(float deltaTime) { }
    public virtual void OnLateUpdate(float deltaTime) { }
    public virtual void OnRemove() { }
}
