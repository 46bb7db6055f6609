using ZrServerScriptBase;

namespace ZrServerScriptAuto;

/// <summary>The damage scripts. Each skill that does damage has one, whose key contains the skill's id. <see cref="HurtRule"/> says what it does.</summary>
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

    /// <summary>Registers a script for each row of the table Blow. Called again whenever the tables are reloaded.</summary>
    public static void Load()
    {
        ActionDic.Clear();
        foreach (var blow in BlowConfig.All) Add($"{ServerScriptMgr.HurtScript}{blow.Id}", script => () => script.Hurt(blow.Id));
    }

    public static void Add(string key, ActionGetWrap wrap) => ActionDic[key] = wrap;

    public static ScriptAction? MyGetAction(string key, IDestructibleUnit? src, IDestructibleUnit? tar, uint configId) =>
        ActionDic.GetValueOrDefault(key)?.Invoke(new ConfigScriptAuto(src, tar, configId));

    void Hurt(uint skill)
    {
        var (isMagic, share, radius, angle) = HurtRule.Of(skill)!.Value;
        if (radius == 0 && isMagic) MagAtt(share, 0);
        else if (radius == 0) PhyAtt(share, 0);
        else if (isMagic) MagSector(angle, radius, share, 0);
        else if (angle < 180) PhySector(angle, radius, share, 0);
        else PhyRound(radius, share, 0);
    }
}

public static class MainClass
{
    public static void LoadAll() => ConfigScriptAuto.LoadAll();
}

public class DesignerCode;
