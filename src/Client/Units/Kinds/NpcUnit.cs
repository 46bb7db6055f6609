namespace Mox.Units;

/// <summary>An NPC that the server moves.</summary>
public partial class NpcUnit : BaseUnit
{
    public NormalNpcConfig? normalNpcConfig;
    public bool VisibleUnit = true;

    public NpcUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        HitCollider.Enabled = true;
        normalNpcConfig = NormalNpcConfig.GetConfig(c.SubType);
        CapEffects();
        CanBeLocked = false;
        // Without this, an NPC that starts hidden would be visible from when his model arrives until it is complete.
        PlayerObj.Object.SetActive(VisibleUnit = normalNpcConfig?.Visible ?? true);
    }

    public override void ShowClickEffect(bool isShow) => ShowPlainRing(isShow, 2);
    public override void OnHit() => GatherMgr.Instance.UseFromAfar((long)Pid);
    public override float GetBodyRadius() => Row()?.NpcRadiusServer ?? 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.ModelId, m => m.CollideGroup) : 0;

    NormalNpcConfig? Row() => Expect(normalNpcConfig, "NormalNpcConfig");

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        LayRenderersOn(LayerConstants.Player);
        if (normalNpcConfig is { StartAction: not 0 and var start }) AnimationControl.FadeIn(start);
        SetNpcVisibity(normalNpcConfig?.Visible ?? true);
        ObeyQuests();
        Controller.GuideController.Instance.showNpcHud();
    }

    public void SetNpcVisibity(bool value)
    {
        PlayerObj.Object.SetActive(value);
        VisibleUnit = value;
        var reach = normalNpcConfig?.EffectRadius ?? 0;
        if (value) GatherMgr.Instance.AddSceneEntityTransform((long)Pid, PlayerObj, Usable.Person, reach);
        else GatherMgr.Instance.RemoveSceneEntityTransform((long)Pid);
        ShowName(value);
    }

    void ShowName(bool shows)
    {
        if (shows == (hudController != null)) return;
        ClientData.Name = LanguageString.GetLang(normalNpcConfig?.Name ?? "");
        // The scripts of other worlds may only know the client's own NPCs.
        try { GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", shows ? "CreateNpc" : "DestroyTarget", [shows ? this : Pid]); }
        catch (ScriptException e) { Log.Error($"the name of the NPC {ClientData.SubType} can't be shown", e); }
        if (!shows) hudController = null;
    }

    /// <summary>Repeats everything that quests have made the NPC do so far.</summary>
    void ObeyQuests()
    {
        // An NPC who gets another model must not get a second agent.
        var isDriven = PlayerObj.Object.GetComponent<NpcAgent>() != null;
        var step = Controller.GuideController.Instance.GetCurrentGuideData()?.guideConfig;
        for (var i = 0; i < QuestEventquestConfig.count; i++)
        {
            var row = ConfigLoader.GetQuestEventquestConfigByIndex(i);
            if (row.NpcId != ClientData.SubType || (step != null && !(GuideConfig.GetConfig(row.GuideId)?.Rank < step.Rank))) continue;
            foreach (var command in Split(row.Event, '|'))
                if (Split(command, ';') is [var verb, var argument, ..]) Obey(verb, argument);
            if (isDriven) continue;
            foreach (var entry in Split(row.AIEvent, ';'))
                if (Split(entry, ',') is ["Start", var tree, ..]) StartAgent(tree, row.ActionZone);
        }
    }

    internal void StartAgent(string tree, float[] actionZone)
    {
        if (normalNpcConfig != null) AddAgent<NpcAgent>()?.InitAgent(this, normalNpcConfig, tree, actionZone);
    }

    static string[] Split(string? text, char separator) => text?.Split(separator, StringSplitOptions.TrimEntries) ?? [];

    void Obey(string verb, string argument)
    {
        if (verb == "SetVisible") SetNpcVisibity(argument == "true");
        if (verb is not ("PlayAnimation" or "StopAnimation")) return;
        if (!uint.TryParse(argument, out var action)) LogUtils.Error($"the table QuestEventquest: '{verb}' needs the number of an action, not '{argument}'");
        else if (verb == "PlayAnimation") AnimationControl.FadeIn(action);
        else AnimationControl.StopActionForce(action);
    }

    /// <summary>Makes the NPC turn to the player's hero.</summary>
    public void SetTarget()
    {
        if (!CanUseRes || Data.myPlayerUnit is not { IsDead: false } hero) return;
        foreach (var agent in PlayerObj.Object.GetComponents<NpcAgent>()) agent.SetTarget(hero);
    }

    public void ClearTarget()
    {
        if (!PlayerObj.Alive()) return;
        foreach (var agent in PlayerObj.Object.GetComponents<NpcAgent>()) agent.ClearTarget();
    }
}
