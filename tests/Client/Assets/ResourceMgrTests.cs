using System.Collections;
using System.IO;
using JqClient.Engine;
using Mox.Engine;

namespace Nerrin.Client.Tests.Assets;

public sealed class ResourceMgrTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;

    public ResourceMgrTests()
    {
        Clock.DriveByFrames();
        AssetStore.Root = folder;
        Write("res/prefab/loot/box.prefab.bundle", """{ "name": "box" }""");
        Write("res/scenes/home/scene/home.scene.bundle", """{ "name": "home", "children": [{ "name": "Ground" }] }""");
        new SceneObject("Main").AddComponent<Root>();
    }

    sealed class Root : Mox.Main;

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
        AssetStore.Root = "";
        Directory.Delete(folder, true);
    }

    void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
        File.WriteAllText(Path.Combine(folder, path), text);
    }

    static void Until(Func<bool> done)
    {
        for (var i = 0; i < 2000 && !done(); i++)
        {
            PerformanceMgr.Instance.Reset(50);
            CoroutineMgr.Instance.Update();
            GameLoop.RunFrame(0.01f);
        }
        Assert.True(done());
    }

    [Fact]
    public void Parked_instances_are_reused_last_first()
    {
        var load = ResourceMgr.Instance.Load<SceneObject>("Res/Prefab/Loot/box.prefab");
        Assert.Same(load, ResourceMgr.Instance.Load<SceneObject>("Res/Prefab/Loot/box.prefab"));
        Until(() => load.isDone);
        SceneObject a = ResourceMgr.Instance.Instantiate(load)!, b = ResourceMgr.Instance.Instantiate(load)!, used = ResourceMgr.Instance.Instantiate(load)!;
        ResourceMgr.Instance.Destroy(a);
        ResourceMgr.Instance.Destroy(b);
        Assert.False(b.ActiveInHierarchy);
        Assert.Same(b, ResourceMgr.Instance.Instantiate(load));
        Assert.True(b.ActiveInHierarchy);
        ResourceMgr.Instance.ClearCache();
        Assert.Equal((true, false, false), (a.IsDestroyed, b.IsDestroyed, used.IsDestroyed));
    }

    [Fact]
    public void A_missing_asset_is_loaded_again_and_a_missing_model_is_visible()
    {
        var load = ResourceMgr.Instance.Load<Texture>("Res/Textures/none.tex");
        Until(() => load.isDone);
        Assert.Null(load.Resource);
        Assert.NotSame(load, ResourceMgr.Instance.Load<Texture>("Res/Textures/none.tex"));

        Write("res/prefab/character/damaged.prefab.bundle", "{ \"name\": ");
        foreach (var name in new[] { "nobody", "damaged" })
        {
            var model = ResourceMgr.Instance.Load<SceneObject>($"Res/Prefab/Character/{name}.prefab");
            Until(() => model.isDone);
            Assert.NotNull(ResourceMgr.Instance.Instantiate(model)!.GetComponent<Mox.Share.ModelSlot>());
        }
    }

    [Theory]
    [InlineData("home")]
    [InlineData("Res/Scenes/home/scene/home")]
    public void A_scenes_progress_is_complete_once_the_scene_is_open(string request)
    {
        var load = ResourceMgr.Instance.LoadScene(request);
        Assert.False(load.isDone);
        Until(() => load.isDone);
        Assert.Equal((1f, "home_Main"), (load.Progress, Scenes.Current));
        Assert.NotNull(Scenes.Find("Ground"));
        Assert.NotNull(Scenes.Find("ResourcePool"));
    }

    [Fact]
    public void The_loader_for_loose_scenes_gives_models_their_own_materials()
    {
        var model = AssetStore.MissingModel("box").Clone();
        model.KeepAcrossScenes();
        var shared = model.GetComponent<Renderer>()!.SharedMaterials[0];
        var load = new ResourceMgr.WaitForSceneLoadInternal();
        var task = CoroutineMgr.Instance.StartCoroutine(new LocalFileResourceLoader().LoadScene("Res/Scenes/home/scene/home", load));
        Until(() => task.isDone);
        Assert.Equal(("home", 0.7f), (Scenes.Current, load.Progress));
        var own = model.GetComponent<Renderer>()!.SharedMaterials[0];
        Assert.NotSame(shared, own);
        Assert.Equal(shared.Name, own.Name);
    }

    [Fact]
    public void A_list_keeps_its_first_items_active_even_when_it_shrinks_and_grows_within_a_frame()
    {
        var root = new SceneObject("list");
        var pool = new SceneObjectCachePool(2, new SceneObject("item"), root);
        string Items() => string.Concat(root.Transform.Children.Select(item => item.Object.ActiveSelf ? 'X' : '-'));
        pool.FillRootWithCount(5);
        var last = root.Transform.GetChild(4);
        pool.FillRootWithCount(2);
        Assert.Equal("XX--", Items());
        pool.FillRootWithCount(3);
        Assert.Equal("XXX-", Items());
        Assert.Same(last, root.Transform.GetChild(3));
        pool.Clear();
        Assert.Equal("XXX", Items());
    }

    sealed class Slow(Func<bool> ready) : IBundleLoader
    {
        public IEnumerator LoadBundle(string path, WaitForBundleLoad ret)
        {
            while (!ready()) yield return null;
            ret.Bundle = new AssetBundle(new SceneObject(path));
        }
    }

    [Fact]
    public void A_scene_that_loads_too_late_does_not_replace_a_newer_one()
    {
        var ready = false;
        BundleMgr.Instance.RegisterLoader(new Slow(() => ready));
        var late = ResourceMgr.Instance.LoadScene("field");
        for (var i = 0; i < 5; i++) { CoroutineMgr.Instance.Update(); GameLoop.RunFrame(0.01f); }
        var home = ResourceMgr.Instance.LoadScene("home");
        Until(() => home.isDone);
        ready = true;
        Until(() => late.isDone);
        Assert.Equal("home_Main", Scenes.Current);
    }

    sealed class Instant : IBundleLoader
    {
        public IEnumerator LoadBundle(string path, WaitForBundleLoad ret) { ret.Bundle = new AssetBundle(new SceneObject(path)); yield break; }
    }

    [Fact]
    public void Bundles_are_counted_and_limited()
    {
        var mgr = BundleMgr.Instance;
        mgr.RegisterLoader(new Instant());
        var held = Enumerable.Range(0, 32).Select(i => mgr.Load("b" + i)).ToList();
        Until(() => held.All(b => b.isDone));
        Assert.Same(held[0], mgr.Load("b0"));
        var late = mgr.Load("late");
        GameLoop.RunFrame(0.01f);
        Assert.False(late.isDone);
        Assert.True(mgr.Load("always", neverRelease: true).isDone);
        mgr.Release(held[0]);
        GameLoop.RunFrame(0.01f);
        Assert.False(late.isDone);
        mgr.Release(held[0]);
        GameLoop.RunFrame(0.01f);
        Assert.True(late.isDone);
    }

    sealed class Handle(bool done) : WaitForResourceLoad { public override bool isDone => done; }

    [Fact]
    public void An_overflowing_cache_releases_its_newer_half()
    {
        var cache = new ResourceCache(4);
        var handles = new List<Handle>();
        for (var i = 0; i < 5; i++)
        {
            handles.Add(new Handle(done: i == 0) { Path = "p" + i });
            cache.Add(handles[i], true);
            GameLoop.RunFrame(0.01f);
        }
        cache.TryFree();
        // The failed load stays in the strong half; in the weak half it would be tried again.
        Assert.Same(handles[0], cache.Fetch("p0", false));
        Assert.Same(handles[4], cache.Fetch("p4", false));
        cache.Release("p0");
        Assert.Null(cache.Fetch("p0", true));
        GC.KeepAlive(handles);
    }

    [Theory]
    [InlineData("Assets/Res/Textures/UI/Bg/bg 1.PNG", "Res/Textures/UI/Bg/bg1.tex")]
    [InlineData("Assets/Res/Prefab/Loot/a#b.prefab", "Res/Prefab/Loot/a_b.prefab")]
    public void Source_paths_become_bundle_paths(string source, string bundle) => Assert.Equal(bundle, BundleMgr.GetBundlePath(source));
}
