namespace Mox.Engine;

// How units look when they are outlined or translucent. Also keeps spare models of loot.
partial class GameDataMgr
{
    public void AddOutLineEffect(SceneObject? obj, Color typeColor, string layerName)
    {
        if (!obj.Alive())
        {
            LogUtils.Debug("there is nothing under the pointer");
            return;
        }
        CameraEffect?.AddOutLineTarget(obj, typeColor, layerName);
    }

    public void AddOutLineEffectForBaseUnit(BaseUnit unit, Color typeColor, string layerName)
    {
        if (!unit.ChangeMaterial && unit.CanUseRes) AddOutLineEffect(unit.ModelBox, typeColor, layerName);
    }

    /// <summary>Makes the unit that represents a card translucent as soon as its model has loaded.</summary>
    public static void AddCardUnitHandler(BaseUnit unit) => unit.OnLoadCompleteHandler += LoadCardUnitCompleteHandler;

    public static void LoadCardUnitCompleteHandler(BaseUnit battleUnit, EventArgs e)
    {
        battleUnit.HideOrShowAllRender(true, controlShadow: true, force: false);
        battleUnit.SwitchToAlphaShader(true);
        battleUnit.SetModelAlpha(0.3f);
    }

    /// <summary>A cache of spare loot models by name. Those that it gives up are destroyed.</summary>
    public static MoreSameCacheMgr<string, SceneObject> CreateLootModelCache(uint num) => new(ClearCacheEvent, num);

    public static void ClearCacheEvent(SceneObject go) => go.Destroy();

    /// <summary>Stands in for a phone's vibration. A desktop can't vibrate, so this only waits for as long.</summary>
    public IEnumerator Vibrate(int times, float deltaTime)
    {
        if (times <= 0) yield break;
        yield return new IdleForSeconds(deltaTime);
        CoroutineMgr.Instance.StartCoroutine(Vibrate(times - 1, deltaTime));
    }
}
