using Mox.Loot;

namespace Mox.Engine;

/// <summary>Saves work by hiding small things that are far from the point that the camera looks at: decoration, effects and loot.</summary>
public sealed class LODMgr : Singleton<LODMgr>
{
    const string Decoration = "EnvDynamicObjects";
    const int CHECK_FRAME_COUNT = 15;
    /// <summary>The square of a diagonal, in metres. Renderers with larger bounds are never hidden.</summary>
    const float MIN_EXCLUDE_SQR_SIZE = 225;
    /// <summary>In seconds. An effect that begins in view and is shorter than this is never hidden.</summary>
    const float MIN_EFFECT_TIME = 5;
    /// <summary>
    /// A thing is hidden when its distance from the camera's target exceeds the camera's own distance by this many metres. The first number applies to
    /// everything. Animated models stop moving instead of being hidden, and larger ones do so farther away (see the next line).
    /// </summary>
    static readonly float[] VISIBLE_DIST_DELTA = [15, 40, 70];
    /// <summary>The largest models for each of the three distances, by the square of their diagonal in metres. Larger ones never stop moving.</summary>
    static readonly float[] ANIMATION_RENDERER_SQR_SIZE = [225, 2500, 10000];

    readonly record struct SkinnedAnimationInfo(Vector3 centerPos, float visibleSqrDist);

    readonly LinkedList<LODDataChunk> lodDataList = [];
    readonly HashSet<object> toDeleteSet = [];
    readonly List<Renderer> rendererList = [];
    readonly Dictionary<Renderer, ParticleSystem> particleRendererDict = [];
    readonly Dictionary<Cutscenes.Curve, Component?> splineDict = [];
    readonly Dictionary<AnimationPlayer, SkinnedAnimationInfo> aniPosDict = [];
    float[] visibleSqrDists = [900, 3025, 7225];
    int counter;

    public void OnUpdate()
    {
        if (Data.MainCamera == null || --counter > 0) return;
        counter = CHECK_FRAME_COUNT;
        CheckSceneDatas();
        CheckDataChunks();
    }

    public void InitByScene()
    {
        var distance = Data.gameViewManager?.GetCameraDistanceByRaid() ?? 0;
        visibleSqrDists = Array.ConvertAll(VISIBLE_DIST_DELTA, beyond => (distance + beyond) * (distance + beyond));
        if (Scenes.Find(Decoration) is not { } root) return;
        foreach (var renderer in root.GetComponentsInChildren<Renderer>(includeInactive: true).Where(renderer => IsManaged(renderer.Object)))
        {
            var size = renderer.Bounds.Size.LengthSquared();
            if (renderer is SkinnedRenderer skin) AddAnimation(skin, size);
            else if (size <= MIN_EXCLUDE_SQR_SIZE) AddRenderer(renderer);
        }
        foreach (var spline in root.GetComponentsInChildren<Cutscenes.Curve>())
            splineDict[spline] = spline.Transform.Parent?.Object.GetComponentInChildren<Cutscenes.Action_FollowCurve>();
    }

    static bool IsManaged(SceneObject thing) => thing.Tag != TagConstants.UNMANAGED;

    void AddRenderer(Renderer renderer)
    {
        rendererList.Add(renderer);
        if (renderer.GetComponent<ParticleSystem>() is not { } particles) return;
        SetParticleSize.SetParticleByQuality(renderer.Object, 1);
        particleRendererDict[renderer] = particles;
    }

    /// <summary>
    /// Watches an animated model, so that its animation stops while it is far away. If several skins share one animation, the size of the first one counts.
    /// </summary>
    void AddAnimation(SkinnedRenderer skin, float size)
    {
        var tier = Array.FindIndex(ANIMATION_RENDERER_SQR_SIZE, largest => size <= largest);
        if (tier >= 0 && skin.Bones.FirstOrDefault()?.Object.GetComponentInParent<AnimationPlayer>() is { } player)
            aniPosDict.TryAdd(player, new SkinnedAnimationInfo(skin.Bounds.Center, visibleSqrDists[tier]));
    }

    public void Clear()
    {
        lodDataList.Clear();
        toDeleteSet.Clear();
        rendererList.Clear();
        particleRendererDict.Clear();
        splineDict.Clear();
        aniPosDict.Clear();
    }

    public void AddEffectData(EffectData e)
    {
        if (!e.moveTarget.Alive() || EffectConfig.GetConfig(e.TemplateId) is { IsUiEffect: true }) return;
        if (e.moveTarget.Transform.Children is [var asset, ..] && (!IsManaged(asset.Object) || e.allTime < MIN_EFFECT_TIME && IsNear(e.LocalPosition))) return;
        Watch(new EffectDataChunk(e));
    }

    /// <summary>Watches dropped loot, so that it can be hidden. If it lands in view, it always stays visible.</summary>
    public void AddLootData(DroppedItem item)
    {
        if (item.Alive() && IsManaged(item.Object) && !IsNear(item.loot.Position)) Watch(new LootDataChunk(item));
    }

    void Watch(LODDataChunk chunk)
    {
        lodDataList.AddFirst(chunk);
        toDeleteSet.Remove(chunk.Data);
    }

    // The effect is only marked here and removed from the list later, since a loop may be going through the list right now.
    public void RemoveEffectData(EffectData e) => toDeleteSet.Add(e);
    public void RemoveLootData(DroppedItem item) => toDeleteSet.Add(item);

    /// <summary>Whether a place is close enough to the point that the camera looks at. Without a camera, every place is.</summary>
    public bool IsVisible(Vector3 targetPos, float sqrDist) =>
        (Data.cameraManager?.viewTarget.OrNull() ?? Data.MainCamera?.Transform) is not { } middle || Vector3.DistanceSquared(middle.Position, targetPos) < sqrDist;

    internal bool IsNear(Vector3 point) => IsVisible(point, visibleSqrDists[0]);

    public void CheckSceneDatas()
    {
        CheckSceneRenderers();
        CheckSceneSplines();
        CheckSceneAnimations();
    }

    static bool Stands(Component part) => part.Alive() && part.Object.ActiveInHierarchy;

    public void CheckSceneRenderers()
    {
        foreach (var renderer in rendererList)
        {
            if (!Stands(renderer) || IsNear(renderer.Bounds.Center) == renderer.Enabled) continue;
            renderer.Enabled = !renderer.Enabled;
            if (particleRendererDict.TryGetValue(renderer, out var particles)) LODDataChunk.Run(particles, renderer.Enabled);
        }
    }

    public void CheckSceneSplines()
    {
        foreach (var (spline, mover) in splineDict)
        {
            if (!Stands(spline) || spline.Transform.Children.Any(node => IsNear(node.Position)) == spline.Enabled) continue;
            spline.Enabled = !spline.Enabled;
            mover.OrNull()?.Enabled = spline.Enabled;
        }
    }

    public void CheckSceneAnimations()
    {
        foreach (var (player, info) in aniPosDict)
            if (Stands(player) && IsVisible(info.centerPos, info.visibleSqrDist) != player.Enabled) player.Enabled = !player.Enabled;
    }

    public void CheckDataChunks()
    {
        for (LinkedListNode<LODDataChunk>? node = lodDataList.First, next; node != null; node = next)
        {
            next = node.Next;
            if (node.Value.targetObject.Alive() && !toDeleteSet.Contains(node.Value.Data)) node.Value.UpdateVisibility();
            else
            {
                node.Value.ResetVisibility();
                lodDataList.Remove(node);
            }
        }
        toDeleteSet.Clear();
    }
}
