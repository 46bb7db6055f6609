/*
 * Puts a newly loaded main model in place of the old one and fits the unit to it. CheckAllLoad
 * calls ModelLoaded when the parts have arrived, unless the model was kept; weapon and bag are
 * attached later by ItemLoadComplete. ModelRefresh sets ModelBox and ModelSlot first, since its
 * later steps read them. It then fits the hit collider, from which the interactive one takes its
 * height and centre.
 */
using JqClient.ColliderSlot;
using JqClient.Constants;
using Mox.Share;

namespace Mox.Units;

// Fitting a loaded model into the unit.
public partial class BaseUnit
{
    void ModelLoaded(SceneObject model)
    {
        if (ModelBox.Alive())
        {
            // With this off AfterLoadComplete skips FirstInitAfterLoaded.
            FirstLoadModel = false;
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
        ModelSlot = model.GetComponent<ModelSlot>();
        if (ModelSlot == null)
        {
            // The rest of the unit reads it everywhere; an empty one shows the model without its extras.
            LogUtils.Error(string.Format("模型{0}的ModelSlot找不到!!!!", cfg.Model));
            ModelSlot = model.AddComponent<ModelSlot>();
            model.CollectComponents(ModelSlot.rendererList, true);
        }
        else if (ModelSlot.headSlot == null) LogUtils.Warn(string.Format("模型{0}的ModelSlot.HEAD_SLOT找不到!!!!", cfg.Model));

        // The extra scale works only along with a rate: 1.2 with an extra scale of 1.5 gives 1.8,
        // but a rate of 0 gives plain 1.
        if (ModelSlot.body.Alive()) ModelSlot.body.LocalScale = Vector3.One * (cfg.ZoomRate > 0 ? cfg.ZoomRate * GameDataMgr.Instance.modelExtraScale : 1);
        ModelSlot.FindRootChild(cfg.IsEmptyAction);
        if (ModelSlot.root == model.Transform)
            LogUtils.Error("不能把modelslot的root指向模型最外层,应该指向bip01等动作组件以下的骨骼，模型名字叫", cfg.Model);

        model.Transform.SetParent(PlayerObj, keepWorld: false);
        model.Transform.LocalPosition = Vector3.Zero;
        model.Transform.LocalRotation = Quaternion.Identity;
        model.SetActive(true);
        if (this == GameDataMgr.Instance.myPlayerUnit) CoroutineMgr.Instance.StartCoroutine(LoadingUtils.CreateHeroHeadCamera());
        FitHitCollider(model);
        FitInteractiveCollider();
        TellHud("OnRefreshHeight");
        // The flag holds until AfterLoadComplete clears it. A group of 0 in the row keeps the
        // present posture.
        if (!State.LoadCompleteNoSetActionGroup && cfg.ActionGroup != 0) State.ActionGroupId = cfg.ActionGroup;

        SkinMeshRenders.Clear();
        // A copy: renderers that Attach adds to the slot's list later don't get into it.
        SkinMeshRenders.AddRange(ModelSlot.rendererList);
        if (HideOnLoad) foreach (var renderer in SkinMeshRenders) renderer.Enabled = false; // TODO BaseUnit.HideOrShowAllRender
        if (!cfg.IsEmptyAction) AddAnimationState();
        MakeRagdoll();
        if (ClientData.Type == EntityType.Player) ModelSlot.initShowerRenderList(ClientData.job);
    }

    /// <summary>The model's own capsule gives the measures, and its row overrules them.</summary>
    void FitHitCollider(SceneObject model)
    {
        var cfg = ModelCfg!;
        if (model.GetComponent<CapsuleCollider>() is { } own)
        {
            // This stays the capsule's height even if the row's BodyHeight overrules the collider
            // below.
            modelHeight = own.Height;
            (HitCollider.Height, HitCollider.Center, HitCollider.Radius) = (own.Height, own.Center, own.Radius);
            own.DestroyNow();
        }
        else if (!cfg.IgnoreCollider && cfg.BodyHeight <= 0)
            LogUtils.Warn(string.Format("模型={0}的collider找不到!!!! 默认会用1米高的缺省collider。一般来说是这个collider上还挂了一个rigidbody", cfg.Model));
        // Half the height as centre puts the capsule's foot at the origin: a height of 2 is
        // centred at 1.
        if (cfg.BodyHeight > 0) (HitCollider.Height, HitCollider.Center) = (cfg.BodyHeight, new Vector3(0, cfg.BodyHeight * 0.5f, 0));
        if (cfg.BodyRadius > 0) HitCollider.Radius = cfg.BodyRadius * cfg.ZoomRate;
    }

    void FitInteractiveCollider()
    {
        // The scale serves as the radius itself, not as a factor: 1.5 gives a radius of 1.5.
        if (ModelCfg!.InteractiveColliderScale <= 0) return;
        if (interactiveCollider == null)
        {
            // It hangs on PlayerObj, not on the model, so it outlives a change of model and is
            // only measured anew.
            var holder = new SceneObject("interactiveCollider", PlayerObj) { Layer = LayerConstants.HelpAim };
            interactiveCollider = holder.AddComponent<CapsuleCollider>();
            interactiveCollider.IsTrigger = true;
            if (HitBox.GetComponent<ColliderSource>() is { info: var whose })
                holder.AddComponent<ColliderSource>().info = new ColliderInfo { pid = whose.pid, name = whose.name, type = whose.type };
        }
        (interactiveCollider.Height, interactiveCollider.Center, interactiveCollider.Radius) =
            (HitCollider.Height, HitCollider.Center, ModelCfg.InteractiveColliderScale);
    }
}
