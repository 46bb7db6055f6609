namespace Mox.Engine;

/// <summary>A scene that is being loaded. Coroutines can wait for it.</summary>
public abstract class WaitForSceneLoad : IWaitable
{
    /// <summary>The progress once the loader has opened the scene.</summary>
    internal const float Opened = 0.7f;

    public string SceneName { get; init; } = "";
    /// <summary>How far the load has got, from 0 to 1. If the loader gives up, the progress stays where it was, and the load never ends.</summary>
    public float Progress { get; set; }
    /// <summary>Whether another scene has been requested since. This load still ends, but must not open its scene over the newer one.</summary>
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
        LogUtils.Debug("LoadScene sceneName", handle.SceneName, handle);
        TimeUtils.LogDuringTime("start LoadScene");
        foreach (var loader in resLoaders.ToArray())
        {
            handle.Progress = 0;
            CoroutineMgr.Instance.StartCoroutine(loader.LoadScene(handle.SceneName, handle), _ => Complete(handle), null);
            yield return null;
        }
    }

    void Complete(WaitForSceneLoadInternal handle)
    {
        if (handle.Progress + 0.01 < WaitForSceneLoad.Opened)
        {
            LogUtils.Error("Load Scene(", handle.SceneName, ") failed !!!");
            return;
        }
        if (!handle.IsOvertaken) FinishScene();
        handle.Progress = 1;
        handle.Ready = true;
        TimeUtils.LogDuringTime("after LoadScene");
    }

    void FinishScene()
    {
        Scenes.Find(BundleConsts.SCENE_COMP_REF_SLOT_NODE)?.GetComponent<ComponentRefSlot>()?.RebuildRefs();
        if (Scenes.Find(BundleConsts.STATIC_OBJ_ROOT_NAME) is { } still)
        {
            var game = GameMgr.Instance;
            game.combineMeshTime = game.sceneVertexCount = game.sceneTrianglesCount = 0;
            if (still.Tag != JqClient.Constants.TagConstants.UNMANAGED && still.GetComponent<BatchStaticObjects>() == null) still.AddComponent<BatchStaticObjects>();
        }
        // The scene's light is switched on only now that the scene is the current one.
        if (Scenes.FindAll<Scene.LightSettings>() is [var lights, ..]) lights.Enabled = true;
        loadSceneCoroutine = null;
    }
}
