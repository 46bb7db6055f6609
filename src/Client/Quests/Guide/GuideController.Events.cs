namespace Mox.Controller;

// Makes NPCs do something when a step of the guide ends, as its row in the table says. If a part of the row's text is faulty, it is logged, and the other parts
// are still carried out.
partial class GuideController
{
    const int AboutNpc = 2;

    /// <param name="str">A text such as "2;SetVisible;101,true|2;PlayAnimation;101,5001".</param>
    public void GuideOverEvent(string str)
    {
        foreach (var part in str.Split('|'))
        {
            if (part.Split(';') is not [var kind, var verb, var param]) LogUtils.Error($"the table Guide: 'QuestEvent' needs three parts, separated by semicolons, not '{part}'");
            else if (Number(kind) != AboutNpc) continue;
            else if (verb == "SetVisible") SetVisibleFunc(param);
            else if (verb == "StopAnimation") StopAnimationFunc(param);
            else if (verb == "PlayAnimation") PlayAnimationFunc(param);
        }
    }

    public void SetVisibleFunc(string param) => WithNpc(param, (npc, flag) => npc.SetNpcVisibity(flag == "true"));

    public void StopAnimationFunc(string param) => WithNpc(param, (npc, action) =>
    {
        if (Number(action) is { } id) npc.AnimationControl.StopActionForce((uint)id);
    });

    public void PlayAnimationFunc(string param) => WithNpc(param, (npc, action) =>
    {
        if (Number(action) is { } id) npc.AnimationControl.FadeIn((uint)id);
    });

    /// <param name="AIEventStr">A text such as "Start,101,Npc_Aggressive".</param>
    void GuideOverAIEvent(string? AIEventStr, float[] actionZone)
    {
        foreach (var entry in (AIEventStr ?? "").Split(';'))
        {
            if (entry.Split(',', StringSplitOptions.TrimEntries) is not ["Start", var id, var tree, ..] || Number(id) is not { } staticId) continue;
            if (Data.GetNpcUnitByStaticId(staticId) is { CanUseRes: true } npc && npc.PlayerObj.Alive()) npc.StartAgent(tree, actionZone);
        }
    }

    static void WithNpc(string param, Action<NpcUnit, string> act)
    {
        if (param.Split(',') is not [var id, var value, ..]) LogUtils.Error("the table Guide: there must be an NPC and a value in", param);
        else if (Number(id) is { } staticId && Data.GetNpcUnitByStaticId(staticId) is { } npc) act(npc, value);
    }

    static int? Number(string text)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number)) return number;
        LogUtils.Error("the table Guide: there must be a number in place of", text);
        return null;
    }
}
