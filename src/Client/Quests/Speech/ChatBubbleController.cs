namespace Mox.Controller;

/// <summary>Makes the player's hero comment on what happens: at random, not too often, and one remark at a time.</summary>
public sealed class ChatBubbleController : Singleton<ChatBubbleController>
{
    const int TYPE_SHOW_ONCE = 2;

    readonly Dictionary<uint, double> _lastShowTime = [];
    Coroutine? awaitsView;
    /// <summary>The row of the hero's last remark in the table Chat.</summary>
    uint said;

    public bool Open { get; set; } = GameConfig.Chatbubble;

    bool IsTimeToTalk => Open && !IsSilenced && !PanelManager.HasScreenPanel() && Data.myProfile != null && HeroMgr.Instance.MainHero is { hp: > 0 };

    /// <summary>Whether the player is building, looking at the map or being spoken to. The hero then says nothing, and his last remark disappears.</summary>
    internal static bool IsSilenced => BuildModeMgr.Instance.InBuildMode || RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)
        || PanelManager.IsPanelOpened(PanelId.DIALOG) || PanelManager.IsPanelOpened(PanelId.NPC_CHATDIALOG);

    /// <returns>Whether the hero has said something.</returns>
    public bool ShowChatBubble(uint chatBubbleId)
    {
        if (GuiMgr.Instance.bubbleMsgPanel is not { } panel || !IsTimeToTalk) return false;
        if (ChatConfig.GetConfig(chatBubbleId) is not { } row)
        {
            LogUtils.Error("ChatConfig is null, id:" + chatBubbleId);
            return false;
        }
        var (key, now) = (string.Format(null, PlayerPrefsKeyConstants.CHAT_BUBBLE_SHOWED_KEY, Data.myId, chatBubbleId), Data.GetClientSeconds());
        if (row.Type == TYPE_SHOW_ONCE && Prefs.GetInt(key) == 1) return false;
        if (row.Random.Length == 0 || (_lastShowTime.TryGetValue(chatBubbleId, out var last) && (float)(now - last) < row.CoolDown)) return false;
        if (Choose(row.Random, Dice.Shared.Next(1, 101)) is not { } line || line >= row.Content.Length) return false;
        if (row.Type == TYPE_SHOW_ONCE) Prefs.SetInt(key, 1);
        _lastShowTime[chatBubbleId] = now;
        panel.EndChatBubbles();
        panel.AddChatBubbleMsg(LanguageString.GetLang(row.Content[line]));
        said = chatBubbleId;
        return true;
    }

    /// <summary>Call this when a remark is no longer true. If it is still visible, it disappears.</summary>
    internal void TakeBack(uint chatBubbleId)
    {
        if (said != chatBubbleId) return;
        said = 0;
        GuiMgr.Instance.bubbleMsgPanel?.EndChatBubbles();
    }

    /// <summary>
    /// Makes the hero say something as soon as the player can see him, that is, when the place has loaded and no window covers him. If several remarks are
    /// waiting, he only says the last one.
    /// </summary>
    internal void ShowWhenSeen(uint chatBubbleId)
    {
        if (Calm.View.Reigns())
        {
            ShowChatBubble(chatBubbleId);
            return;
        }
        CoroutineMgr.Instance.CancelCoroutine(awaitsView);
        awaitsView = CoroutineMgr.Instance.StartCoroutine(Wait());

        IEnumerator Wait()
        {
            while (!Calm.View.Reigns()) yield return null;
            ShowChatBubble(chatBubbleId);
        }
    }

    /// <summary>Chooses an entry by weight: the first one where the sum of the weights exceeds the roll.</summary>
    internal static int? Choose(int[] weights, int roll)
    {
        for (var i = 0; i < weights.Length; i++)
            if ((roll -= weights[i]) < 0) return i;
        return null;
    }
}
