using System.Collections;

namespace Mox.Engine;

public abstract class WaitForSceneLoad : IWaitable
{
    public string SceneName { get; init; } = "";
    /// <summary>0 to 1. A load that failed stays below 0.7 and never ends.</summary>
    public float Progress { get; set; }
    /// <summary>Another scene has been asked for since. The load still ends, but must not open its scene over the newer one.</summary>
    internal bool IsOvertaken { get; set; }
}

public sealed partial class ResourceMgr
{
    internal sealed class WaitForSceneLoadInternal : WaitForSceneLoad
    {
        public bool Ready;
        public override bool isDone => Ready;
    }

    Routine? loadSceneCoroutine;
    WaitForSceneLoadInternal? newestScene;

    public WaitForSceneLoad LoadScene(string sceneName)
    {
        if (loadSceneCoroutine != null)
        {
            LogUtils.Debug("LoadScene StopCoroutine");
            loadSceneCoroutine.Stop();
            loadSceneCoroutine = null;
        }
        if (newestScene != null) newestScene.IsOvertaken = true;
        var handle = newestScene = new WaitForSceneLoadInternal { SceneName = sceneName };
        loadSceneCoroutine = LoadTasks.Start(StartSceneLoad(handle));
        return handle;
    }

    IEnumerator StartSceneLoad(WaitForSceneLoadInternal handle)
    {
        LogUtils.Debug("LoadScene sceneName", handle.SceneName);
        foreach (var loader in resLoaders)
        {
            handle.Progress = 0;
            CoroutineMgr.Instance.StartCoroutine(loader.LoadScene(handle.SceneName, handle), _ => Complete(handle), null);
            yield return null;
        }
    }

    void Complete(WaitForSceneLoadInternal handle)
    {
        if (handle.Progress + 0.01 < 0.7)
        {
            LogUtils.Error("Load Scene(", handle.SceneName, ") failed !!!");
            return;
        }
        if (!handle.IsOvertaken) FinishScene();
        handle.Progress = 1;
        handle.Ready = true;
    }

    void FinishScene()
    {
        // TODO ComponentRefSlot.RebuildRefs on the object BundleConsts.SCENE_COMP_REF_SLOT_NODE
        // TODO BatchStaticObjects, GameMgr.combineMeshTime: equal meshes are drawn at once by the engine already
        // Scenes keep theirs switched off until they are the current one.
        if (Scenes.FindAll<Scene.LightSettings>() is [var lights, ..]) lights.Enabled = true;
        loadSceneCoroutine = null;
    }
}
