using Mox.DataModel;

namespace Mox.Chat;

// Translates chat lines. The server sends some translations by itself, and scripts can request others from an outside service.
partial class ChatController
{
    const int TokenIssued = 2000;

    internal readonly Dictionary<string, int> m_translateOrders = [];
    /// <summary>Requests that have been repeated with a new token. Each request is repeated only once.</summary>
    readonly HashSet<string> retried = [];
    string m_TranslateToken = "";
    /// <summary>The text of the latest request, which waits for a token. If another request comes before the token does, this one is dropped.</summary>
    string m_LastMsg = "", m_LastMsgId = "";

    public bool CanTranslate => TranslationService.IsSet;

    public void ReceiveOwnerCountryTranslateData(TranslationResp? chatTranslateData) =>
        Attach(All_Country_ChatData, chatTranslateData, EventConstants.MESSAGE_RECEIVE_TRANSLATE);

    public void ReceiveOwnerClanTranslateData(TranslationResp? chatTranslateData)
    {
        if (HasClan) Attach(All_Aliance_ChatData, chatTranslateData, EventConstants.MESSAGE_RECEIVE_CLAN_TRANSLATE);
    }

    static void Attach(List<ChatMsgModel> channel, TranslationResp? news, EventConstants translated)
    {
        if (news is not { content.Length: > 0 } || InOwnLanguage(news.translation) is not { } text) return;
        var at = channel.FindIndex(line => Awaits(line, news.content));
        if (at >= 0) Attach(channel, at, text, translated);
    }

    /// <summary>Adds a translation to all lines with that text, since requests don't say which line they are for.</summary>
    static void AttachToAll(List<ChatMsgModel> channel, string source, string text, EventConstants translated)
    {
        for (var at = 0; at < channel.Count; at++)
            if (Awaits(channel[at], source)) Attach(channel, at, text, translated);
    }

    static void Attach(List<ChatMsgModel> channel, int at, string text, EventConstants translated)
    {
        channel[at].TranslateMessage = text;
        if (channel[at].ID != OwnId) translated.Send(at);
    }

    static bool Awaits(ChatMsgModel line, string source) => string.IsNullOrEmpty(line.TranslateMessage) && line.Message == source;

    static string? InOwnLanguage(List<TranslationContent> versions) =>
        versions.Find(version => version.type == LanguageMgr.Instance.GetLanguageForChat())?.content;

    public void GetTranslateToken()
    {
        if (ChatOpen) Data.SendData(new StringParam(), ClientRequestId.GET_CHAT_TRANSLATETOKEN);
    }

    public void HandChatTranslateToken(ChatTranslateTokenResp? response)
    {
        if (response?.code != TokenIssued) return;
        m_TranslateToken = response.token;
        TranslateStart();
    }

    /// <summary>Requests a translation. It is shown below all lines with this text, like a translation from the server.</summary>
    public void TranslateMessage(string orderId, string? msg)
    {
        if (!string.IsNullOrEmpty(msg) && m_translateOrders.TryAdd(orderId, 0))
        {
            (m_LastMsg, m_LastMsgId) = (msg, orderId);
            retried.Remove(orderId);
        }
        if (m_TranslateToken == "") GetTranslateToken();
        else TranslateStart();
    }

    internal void TranslateStart()
    {
        if (m_LastMsg != "") StartRoutine(HttpPost());
    }

    internal IEnumerator HttpPost()
    {
        var (order, source) = (m_LastMsgId, m_LastMsg);
        var answer = TranslationService.Post(source, m_TranslateToken);
        if (answer != null) yield return answer;
        m_translateOrders.Remove(order);
        if (answer == null) yield break;
        var (text, isTokenStale) = TranslationService.Read(answer);
        if (isTokenStale && retried.Add(order)) GetTranslateToken();
        if (text == null) yield break;
        AttachToAll(All_Country_ChatData, source, text, EventConstants.MESSAGE_RECEIVE_TRANSLATE);
        AttachToAll(All_Aliance_ChatData, source, text, EventConstants.MESSAGE_RECEIVE_CLAN_TRANSLATE);
    }

    void ForgetOrders()
    {
        StopRoutines();
        m_translateOrders.Clear();
        retried.Clear();
        m_TranslateToken = m_LastMsg = m_LastMsgId = "";
    }
}
