using ZrServerScriptBase;

namespace ZrServerScriptAuto;

/// <summary>The damage scripts: each skill that does damage has a method here, named by the skill's key. <see cref="HurtRule"/> says what it does.</summary>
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

    void Hurt(uint script)
    {
        var (isMagic, share, radius, angle) = HurtRule.Of(script)!;
        if (radius == 0 && isMagic) MagAtt(share, 0);
        else if (radius == 0) PhyAtt(share, 0);
        else if (angle < 180) PhySector(angle, radius, share, 0);
        else PhyRound(radius, share, 0);
    }

    public void Skill_Skill__HurtAction_cs__51940001() => Hurt(51940001);
    public void Skill_Skill__HurtAction_cs__51940002() => Hurt(51940002);
    public void Skill_Skill__HurtAction_cs__51940003() => Hurt(51940003);
    public void Skill_Skill__HurtAction_cs__51940004() => Hurt(51940004);
    public void Skill_Skill__HurtAction_cs__51940005() => Hurt(51940005);
    public void Skill_Skill__HurtAction_cs__51940007() => Hurt(51940007);
    public void Skill_Skill__HurtAction_cs__51940008() => Hurt(51940008);
    public void Skill_Skill__HurtAction_cs__51940010() => Hurt(51940010);
    public void Skill_Skill__HurtAction_cs__51940011() => Hurt(51940011);
    public void Skill_Skill__HurtAction_cs__51940012() => Hurt(51940012);
    public void Skill_Skill__HurtAction_cs__51940014() => Hurt(51940014);
    public void Skill_Skill__HurtAction_cs__51940015() => Hurt(51940015);
    public void Skill_Skill__HurtAction_cs__51940016() => Hurt(51940016);
    public void Skill_Skill__HurtAction_cs__51940017() => Hurt(51940017);
    public void Skill_Skill__HurtAction_cs__51940018() => Hurt(51940018);
    public void Skill_Skill__HurtAction_cs__51940019() => Hurt(51940019);
    public void Skill_Skill__HurtAction_cs__51940020() => Hurt(51940020);
    public void Skill_Skill__HurtAction_cs__51940021() => Hurt(51940021);
    public void Skill_Skill__HurtAction_cs__51940022() => Hurt(51940022);
    public void Skill_Skill__HurtAction_cs__51940023() => Hurt(51940023);
    public void Skill_Skill__HurtAction_cs__51940024() => Hurt(51940024);
    public void Skill_Skill__HurtAction_cs__51940025() => Hurt(51940025);
    public void Skill_Skill__HurtAction_cs__51940026() => Hurt(51940026);
    public void Skill_Skill__HurtAction_cs__51940027() => Hurt(51940027);
    public void Skill_Skill__HurtAction_cs__51940028() => Hurt(51940028);
    public void Skill_Skill__HurtAction_cs__51940029() => Hurt(51940029);
}

public static class MainClass
{
    public static void LoadAll() => ConfigScriptAuto.LoadAll();
}

public class DesignerCode;
