namespace Mox.Units.Npc;

public sealed class ChatInfo
{
    public uint ChatId;
    public BaseUnit? TargetUnit;
    public string Text = "NO TEXT";
    public float Time = 4;
    public bool AutoHide = true;
}

public sealed class NpcChat : Component
{
    const float CHECK_INTERVAL = 0.4f, BASE_CHAT_TIME = 3, TIME_PER_WORD = 0.1f, Earshot = 5;
    const int ByLevel = 3;

    readonly ChatInfo chatInfo = new();
    BaseNpc npc = null!;
    uint[] chatList = [];
    int currentChatIndex;
    float cdTime, currentCheckTime, speaksFor;

    public void Init(BaseNpc npc)
    {
        this.npc = npc;
        chatInfo.TargetUnit = npc;
        chatList = NormalNpcConfig.GetConfig(npc.NpcId)?.Chat ?? [];
        GameMgr.Instance.NpcMgr.ChatList.Add(this);
    }

    public override void OnDestroy() => GameMgr.Instance.NpcMgr.ChatList.Remove(this);

    /// <summary>
    /// Whether NPCs may chat now. They don't during a fight, while the player is being told something else or the name of the place, or while an
    /// enemy is at the walls of his home.
    /// </summary>
    internal static bool IsTimeForSmallTalk => !NoticeUIMsgQueue.IsNamingPlace && (Calm.Peace | Calm.Silence | Calm.Walls).Reigns();

    public void OnUpdate(float deltaTime)
    {
        if (speaksFor > 0 && (speaksFor -= deltaTime) > 0 && !IsTimeForSmallTalk) StopTalking();
        if (cdTime > 0)
        {
            cdTime -= deltaTime;
            return;
        }
        currentCheckTime += deltaTime;
        if (currentCheckTime < CHECK_INTERVAL) return;
        currentCheckTime = 0;
        if (chatList.Length > 0 && CheckChatDistance() && IsTimeForSmallTalk) Say(chatList[currentChatIndex++ % chatList.Length]);
    }

    /// <summary>Says the next line, in answer to the player's click. False if the NPC has none, or if no text can be shown above his head.</summary>
    internal bool Answer()
    {
        if (chatList.Length == 0 || npc.hudController == null) return false;
        Say(chatList[currentChatIndex++ % chatList.Length]);
        return true;
    }

    public bool CheckChatDistance() =>
        Data.myPlayerUnit is { } me && BaseUnitUtils.GetXZDistance(me.LocalPosition, npc.LocalPosition) < Earshot;

    void Say(uint line)
    {
        if (ChatConfig.GetConfig(line) is not { Content.Length: > 0 } row)
        {
            LogUtils.Error("ChatConfig has nothing to say, ID =", line);
            return;
        }
        cdTime = row.CoolDown;
        chatInfo.ChatId = line;
        chatInfo.Text = TextOf(row);
        chatInfo.Time = BASE_CHAT_TIME + TIME_PER_WORD * row.Content.Length;
        speaksFor = chatInfo.Time;
        if (npc.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("ShowChat", hud, chatInfo.Text, chatInfo.Time);
    }

    /// <summary>One of the row's texts at random. If the row's texts depend on how well the NPC knows the hero, the one for the hero's level.</summary>
    internal static string TextOf(ChatConfig row) => LanguageString.GetLang(row.Type == ByLevel
        ? row.Content[Math.Clamp((HeroMgr.Instance.MainHero?.level ?? 1) - 1, 0, row.Content.Length - 1)] : Chance.OneOf(row.Content));

    void StopTalking()
    {
        speaksFor = 0;
        if (npc.hudController is { } hud) LuaUtils.CallLuaFunctionWithSelf("EndChat", hud);
    }
}
