using Mox.DataModel;

namespace Mox.Chat;

/// <summary>Handles the chat of all players and that of the clan. Sends the player's lines, and keeps the latest lines from the server.</summary>
public sealed partial class ChatController : Component
{
    public const int MAX_MESSAGE_NUM = 50;
    const int ClanChannel = 1;

    public static ChatController? Instance;
    internal static bool m_WorldHistoryDataPulled;

    /// <summary>Whether the server has opened the chat for this login.</summary>
    public bool ChatOpen;
    /// <summary>The lines of both chats, the oldest first.</summary>
    [NotData] public List<ChatMsgModel> All_Country_ChatData = [], All_Aliance_ChatData = [];

    // For scripts of other worlds.
    public long UserLoginTime;
    public string Now_str = "", Key_Sys = "@20171130_";
    public bool isWorld = true, isInitOver;

    readonly Dictionary<long, UserInfo> m_LocalUserPool = [];
    bool m_InitSdkFinish;
    long UserOfflineTime;

    static string OwnId => Data.myId.ToString(CultureInfo.InvariantCulture);
    static string OfflineTimeKey => OwnId + "_Tav_Off_Line_Time_Key";
    static bool HasClan => ClanMgr.Instance.MyClanInfo != null;

    public override void Awake()
    {
        Instance = this;
        PlayerChange.Clears(ForgetPlayer);
        Singletons.OnReset(() => (Instance, m_WorldHistoryDataPulled) = (null, false));
    }

    public override void OnDestroy()
    {
        if (Instance == this) Instance = null;
    }

    void ForgetPlayer()
    {
        All_Country_ChatData.Clear();
        ClearOwnerClanData();
        ForgetOrders();
        UserOfflineTime = 0;
    }

    public void HandleLogin(string? session)
    {
        ChatOpen = !string.IsNullOrEmpty(session);
        m_InitSdkFinish |= ChatOpen;
    }

    bool IsReady(string what)
    {
        if (ChatOpen && !m_InitSdkFinish) LogUtils.Debug($"{what}-Sdk is not ready~");
        return ChatOpen && m_InitSdkFinish;
    }

    /// <summary>Sends a line to the clan if the type is 1, or else to all players. The line appears once the server has sent it back.</summary>
    public void SendCountryMessage(string text, int type)
    {
        if (!IsReady("SendCountryMessage")) return;
        Data.SendData(new StringParam { param = IgnoreEmoji(text) }, type == ClanChannel ? ClientRequestId.CLAN_CHAT_REQ_MSG : ClientRequestId.SEND_CHAT_MESSAGE);
    }

    static string IgnoreEmoji(string text) => new([.. text.Select(c => char.IsSurrogate(c) ? '*' : c)]);

    public void ReceiveOwerCountryData(ChatMessage line) => ReceiveOwerCountryData(new ChatMessageList { message = { line } });

    public void ReceiveOwerCountryData(ChatMessageList lines) => Receive(lines, All_Country_ChatData, EventConstants.MESSAGE_RECEIVE_NEW_MESSAGE);

    public void ReceiveOwerClanData(ChatMessage line) => ReceiveOwerClanData(new ChatMessageList { message = { line } });

    public void ReceiveOwerClanData(ChatMessageList lines)
    {
        if (HasClan) Receive(lines, All_Aliance_ChatData, EventConstants.MESSAGE_RECEIVE_NEW_CLAN_MESSAGE);
    }

    public void ClearOwnerClanData() => All_Aliance_ChatData.Clear();

    void Receive(ChatMessageList lines, List<ChatMsgModel> channel, EventConstants changed)
    {
        channel.AddRange(lines.message.Select(TransformChatData));
        channel.Sort(CompareDataByTime);
        channel.RemoveRange(0, Math.Max(0, channel.Count - (MAX_MESSAGE_NUM + 1)));
        changed.Send();
    }

    public ChatMsgModel TransformChatData(ChatMessage line) => new()
    {
        ID = line.uid.ToString(CultureInfo.InvariantCulture),
        Name = line.name,
        Message = line.content,
        TranslateMessage = InOwnLanguage(line.translate) ?? "",
        time = line.ts,
    };

    public static int CompareDataByTime(ChatMsgModel a, ChatMsgModel b) => a.time.CompareTo(b.time);

    /// <summary>When a line was written, as hour and minute in the player's time zone.</summary>
    public string GetTimeStringByData(ChatMsgModel? line) =>
        line == null ? "" : TimeUtils.ConverIntToDateTime((int)(line.time / 1000)).ToString("HH:mm", CultureInfo.InvariantCulture);

    public override void OnFocus(bool focused)
    {
        if (focused || !ChatOpen || Data.myId == 0 || Data.GetClientSeconds() is not (>= 0 and var now)) return;
        var milliseconds = ((long)now * 1000).ToString(CultureInfo.InvariantCulture);
        Prefs.SetString(OfflineTimeKey, milliseconds);
        LogUtils.Debug($"offline time: {milliseconds}");
    }

    /// <summary>When the player last switched to another window, in milliseconds since 1970; 0 if he never has.</summary>
    public long getUserOffLineTime()
    {
        if (long.TryParse(Prefs.GetString(OfflineTimeKey), CultureInfo.InvariantCulture, out var stored)) UserOfflineTime = stored;
        return UserOfflineTime;
    }

    /// <summary>Scripts of other worlds may call it to load the history. Sends nothing, since the server sends the history at login anyway.</summary>
    public void GeCountryMessage()
    {
        if (!IsReady("GetWorldChatData")) return;
        var since = m_WorldHistoryDataPulled ? 0 : getUserOffLineTime();
        m_WorldHistoryDataPulled = true;
        LogUtils.Debug($"GeCountryMessage:{since}");
    }

    public UserInfo? getUserInfoById(long uid) => m_LocalUserPool.GetValueOrDefault(uid);

    // These do nothing, since the chat uses the game's own connection, so the server already knows the player. Scripts of other worlds may call them.
    public void UpdateUserInfo(string name) { }
    public void UpdataPlayerInfo(string first, string second) { }
    public void SendPosTation(string name, int K, int X, int Y, int Z) { }
    public void StopSDK() { }
    public bool CheckUserInBlackList(long uid) => false;
}
