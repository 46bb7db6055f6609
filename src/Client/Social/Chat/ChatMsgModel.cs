namespace Mox.DataModel;

/// <summary>One line of a chat. The client sets sender, texts and time; only scripts use the other fields.</summary>
public sealed class ChatMsgModel
{
    /// <summary>The sender's user number, as text.</summary>
    public string ID = "";
    public string Name = "", Message = "";
    /// <summary>The line in the player's language; empty if there is no translation.</summary>
    public string TranslateMessage = "";
    public string ModId = "", Level = "", Extra = "", MessageId = "", Language = "";
    public int allianceRank;
    public string asn = "", allianceId = "";
    public bool IsMouth;
    public int K, X, Y;
    /// <summary>When the line was written, in milliseconds since 1970.</summary>
    public long time;

    /// <summary>Reads the time from a <see cref="MessageId"/> such as "7_1500". Returns whether the sender's name is just his number.</summary>
    public bool ParserChatData()
    {
        if (MessageId.Split('_') is [_, var digits]) time = long.TryParse(digits, CultureInfo.InvariantCulture, out var read) ? read : 0;
        return ID == Name;
    }
}
