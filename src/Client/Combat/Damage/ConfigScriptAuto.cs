using Mox.Build;
using ZrServerScriptBase;

namespace ZrServerScriptAuto;

/// <summary>The hurt scripts: a method for each skill that does damage, named by its key.</summary>
public partial class ConfigScriptAuto(IDestructibleUnit? src, IDestructibleUnit? tar, uint configId) : ScriptActionBase(src, tar, configId)
{
    public delegate ScriptAction ActionGetWrap(ConfigScriptAuto script);

    public static readonly Dictionary<string, ActionGetWrap> ActionDic = [];

    public static ConfigScriptAuto _ => new(null, null, 0);

    public static void LoadAll()
    {
        Load();
        ActionGetter = MyGetAction;
    }

    public static void Load()
    {
        foreach (var method in typeof(ConfigScriptAuto).GetMethods())
            if (method.Name.StartsWith(ServerScriptMgr.HurtScript, StringComparison.Ordinal)) Add(method.Name, method.CreateDelegate<ScriptAction>);
    }

    public static void Add(string key, ActionGetWrap wrap) => ActionDic[key] = wrap;

    public static ScriptAction? MyGetAction(string key, IDestructibleUnit? src, IDestructibleUnit? tar, uint configId) =>
        ActionDic.GetValueOrDefault(key)?.Invoke(new ConfigScriptAuto(src, tar, configId));

    public void Skill_Skill__HurtAction_cs__51940001() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940002() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940003() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940004() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940005() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940007() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940008() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940010() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940011() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940012() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940014() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940015() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940016() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940017() => PhyRound(1.3, 1, 0);
    public void Skill_Skill__HurtAction_cs__51940018() => PhySector(120, 5, 1, 0);
    public void Skill_Skill__HurtAction_cs__51940019() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940020() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940021() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940022() => PhyAtt(0.2, 0);
    public void Skill_Skill__HurtAction_cs__51940023() => PhyAtt(0.2, 0);
    public void Skill_Skill__HurtAction_cs__51940024() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940025() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940026() => MagAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940027() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940028() => PhyAtt(1, 0);
    public void Skill_Skill__HurtAction_cs__51940029() => PhyAtt(1, 0);
}

public static class MainClass
{
    public static void LoadAll() => ConfigScriptAuto.LoadAll();
}

/// <summary>The place for rules that designers write by hand; there are none.</summary>
public class DesignerCode;
