namespace Mox.Units;

public partial class BaseUnit
{
    void ModelLoaded(SceneObject model)
    {
        if (ModelBox.Alive())
        {
            FirstLoadModel = false;
            LetGo();
            ModelBox.Destroy();
            ClearItemRes();
        }
        ModelRefresh(model);
        AddUnitExpression();
    }

    void ModelRefresh(SceneObject model)
    {
        var cfg = ModelCfg!;
        ModelBox = model;
        ModelSlot = SlotOf(model, cfg.Model);
        ModelSlot.Paint = Paint;
        var scale = cfg.ZoomRate > 0 ? cfg.ZoomRate * Data.modelExtraScale : 1;
        if (ModelSlot.body.Alive()) ModelSlot.body.LocalScale = new Vector3(scale);
        ModelSlot.FindRootChild(cfg.IsEmptyAction);

        model.Transform.SetParent(PlayerObj, keepWorld: false);
        model.Transform.LocalPosition = Vector3.Zero;
        model.Transform.LocalRotation = Quaternion.Identity;
        model.SetActive(true);
        if (this == Data.myPlayerUnit) CoroutineMgr.Instance.StartCoroutine(LoadingUtils.CreateHeroHeadCamera());
        FitHitCollider(model);
        FitInteractiveCollider();
        TellHud("OnRefreshHeight");
        if (!State.LoadCompleteNoSetActionGroup && cfg.ActionGroup != 0) TakePosture(cfg.ActionGroup);
        MakeRagdoll();

        SkinMeshRenders.Clear();
        SkinMeshRenders.AddRange(ModelSlot.rendererList);
        if (HideOnLoad) HideOrShowAllRender(false, controlShadow: true, force: true);
        if (!cfg.IsEmptyAction) AddAnimationState();
        if (ClientData.Type == EntityType.Player) ModelSlot.initShowerRenderList(ClientData.job);
    }

    /// <summary>Finds the model's slots, and logs any errors in them. A model without slots gets empty ones, which only know its renderers.</summary>
    static ModelSlot SlotOf(SceneObject model, string name)
    {
        if (model.GetComponent<ModelSlot>() is not { } slot)
        {
            LogUtils.Error($"{name} needs a ModelSlot");
            slot = model.AddComponent<ModelSlot>();
            model.CollectComponents(slot.rendererList, true);
            return slot;
        }
        if (slot.headSlot == null) LogUtils.Warn($"{name}: its ModelSlot names no 'headSlot'");
        if (slot.root == model.Transform) LogUtils.Error($"{name}: the 'root' of its ModelSlot must be a bone, not the model itself");
        return slot;
    }

    /// <summary>Sizes the collider for hits like the model's own capsule, or by the values in the model's row, if it has any.</summary>
    void FitHitCollider(SceneObject model)
    {
        var cfg = ModelCfg!;
        if (model.GetComponent<CapsuleCollider>() is { } own)
        {
            HitCollider.Height = modelHeight = own.Height;
            HitCollider.Center = own.Center;
            HitCollider.Radius = own.Radius;
            own.DestroyNow();
        }
        else if (!cfg.IgnoreCollider && cfg.BodyHeight <= 0)
            LogUtils.Warn($"{cfg.Model} needs a CapsuleCollider, or a 'BodyHeight' in the table GeneralModel: until then, it's hit as if it were 1 m high");
        if (cfg.BodyHeight > 0)
        {
            HitCollider.Height = cfg.BodyHeight;
            HitCollider.Center = new Vector3(0, cfg.BodyHeight / 2, 0);
        }
        if (cfg.BodyRadius > 0) HitCollider.Radius = cfg.BodyRadius * cfg.ZoomRate;
    }

    void FitInteractiveCollider()
    {
        if (ModelCfg!.InteractiveColliderScale <= 0) return;
        if (interactiveCollider == null)
        {
            var holder = new SceneObject("interactiveCollider", PlayerObj) { Layer = LayerConstants.HelpAim };
            interactiveCollider = holder.AddComponent<CapsuleCollider>();
            interactiveCollider.IsTrigger = true;
            if (HitBox.GetComponent<ColliderSource>() is { info: var whose })
                holder.AddComponent<ColliderSource>().info = new ColliderInfo { pid = whose.pid, name = whose.name, type = whose.type };
        }
        interactiveCollider.Height = HitCollider.Height;
        interactiveCollider.Center = HitCollider.Center;
        interactiveCollider.Radius = ModelCfg.InteractiveColliderScale;
    }
}
