using ZrServerScriptAuto;

namespace ZrServerScriptBase;

public delegate void ScriptAction();
public delegate ScriptAction? GetAction(string key, IDestructibleUnit? src, IDestructibleUnit? tar, uint configId);

/// <summary>Runs the script that decides who is hurt by a skill, and how much.</summary>
public static class ServerScriptMgr
{
    public const string HurtScript = "Skill_Skill__HurtAction_cs__";

    public static void Init()
    {
        Singletons.OnReset(() => ScriptActionBase.ActionGetter = null);
        try { MainClass.LoadAll(); }
        catch (Exception e) { Log.Error("the hurt scripts could not be loaded", e); }
    }

    public static void DoAction(string key, IDestructibleUnit? src, IDestructibleUnit? tar, uint configId)
    {
        try { ScriptActionBase.ActionGetter?.Invoke(key, src, tar, configId)?.Invoke(); }
        catch (Exception e) { Log.Error($"the hurt script {key} failed", e); }
    }
}

/// <summary>One run of a script: the attacker, the target and the skill.</summary>
public class ScriptActionBase(IDestructibleUnit? src, IDestructibleUnit? tar, uint configId)
{
    public static GetAction? ActionGetter { get; set; }

    public IDestructibleUnit? Src { get; set; } = src;
    public IDestructibleUnit? Tar { get; set; } = tar;
    public uint ConfigId = configId;

    public void SetContext(IDestructibleUnit? src, IDestructibleUnit? tar, uint configId) => (Src, Tar, ConfigId) = (src, tar, configId);
}
