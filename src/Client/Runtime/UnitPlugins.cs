namespace JqClient.Engine.Plugin;

/// <summary>Something that a unit steps along with itself.</summary>
public interface IJqBehaviour
{
    void OnUpdate(float deltaTime);
    void OnLateUpdate(float deltaTime);
    void OnRemove();
}

/// <summary>The state of a fade of a unit's alpha; the game's fade derives from it.</summary>
public class BaseSetUnitAlphaBehaviour : IJqBehaviour
{
    public float alphaFadeTime, aimAlpha, completeAlphaFadeTime, completeEndAimAlpha, completeStartAimAlpha;
    public ulong bindUnitId;
    public float moveTime, allTime;

    public virtual void OnUpdate(float deltaTime) { }
    public virtual void OnLateUpdate(float deltaTime) { }
    public virtual void OnRemove() { }
}
