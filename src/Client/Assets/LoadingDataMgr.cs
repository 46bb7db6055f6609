namespace Mox.Engine;

/// <summary>Remembers what has been queued for loading, so that nothing is preloaded twice.</summary>
public sealed class LoadingDataMgr : Singleton<LoadingDataMgr>
{
    public static HashSet<uint> cacheSet = [], creationCacheSet = [], actionCacheSet = [], consumableCacheSet = [], buffCacheSet = [];
    public static HashSet<string> cameraAnimationCacheSet = [];

    public void ClearData()
    {
        cacheSet.Clear();
        creationCacheSet.Clear();
        actionCacheSet.Clear();
        consumableCacheSet.Clear();
        buffCacheSet.Clear();
        cameraAnimationCacheSet.Clear();
    }
}
