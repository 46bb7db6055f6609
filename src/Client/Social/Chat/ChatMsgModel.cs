using System.Globalization;

namespace Mox.DataModel;

/// <summary>One line of a chat channel. The client fills sender, texts and time; the other fields belong to the scripts.</summary>
public sealed class ChatMsgModel
{
    /// <summary>The sender's user id, in digits.</summary>
    public string ID = "";
    public string Name = "", Message = "";
    /// <summary>In the player's language; empty while there is none.</summary>
    public string TranslateMessage = "";
    public string ModId = "", Level = "", Extra = "", MessageId = "", Language = "";
    public int allianceRank;
    public string asn = "", allianceId = "";
    public bool IsMouth;
    public int K, X, Y;
    /// <summary>Milliseconds since 1970.</summary>
    public long time;

    /// <summary>Takes the time from a <see cref="MessageId"/> such as "7_1500". True when the sender has no name but his id.</summary>
    public bool ParserChatData()
    {
        if (MessageId.Split('_') is [_, var digits]) time = long.TryParse(digits, CultureInfo.InvariantCulture, out var read) ? read : 0;
        return ID == Name;
    }
}
