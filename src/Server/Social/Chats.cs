using static Mox.Network.ServerPushId;
using static Nerrin.Server.Refusals;

namespace Nerrin.Server;

/// <param name="At">When the line was written, in milliseconds since 1970. No two lines of a channel have the same time.</param>
sealed record ChatLine(long Uid, string Name, string Text, long At);

sealed class WorldChannel
{
    public List<ChatLine> Lines { get; init; } = [];
}

/// <summary>The chat of all players, and the chat of each clan. To write while he is alone in the wild, a player needs carrier pigeons at home.</summary>
sealed class Chats : Feature
{
    const int KeptLines = 50;

    /// <summary>How many lines may come at once. People chat in quick short lines, so only players who keep writing are slowed down.</summary>
    const int LinesAtOnce = 5;

    /// <summary>The code of a reply that brings a token for the translation service.</summary>
    const int TokenIssued = 2000;

    /// <summary>The perch for pigeons, and the dovecote that it becomes after two upgrades. Only the dovecote also lets a player write.</summary>
    const int Perch = 10030013, Dovecote = 10030015;

    sealed class Pace
    {
        /// <summary>When everything that the player has written would have been written at the channel's pace.</summary>
        public DateTimeOffset CaughtUp { get; set; }
    }

    public override void Start()
    {
        On<StringParam>(ClientRequestId.SEND_CHAT_MESSAGE, (player, line) =>
            Say(player, line.param, World.Saved<WorldChannel>().Lines, World.Players, CHAT_DATA_COMMON, CHAT_DATA_TRANSLATION));
        On<StringParam>(ClientRequestId.CLAN_CHAT_REQ_MSG, SayInClan);
        // The server has no key for a translation service, so its tokens are made up, and work only with a service that accepts any.
        On(ClientRequestId.GET_CHAT_TRANSLATETOKEN, player =>
            player.Send(ClientRequestId.GET_CHAT_TRANSLATETOKEN, new ChatTranslateTokenResp { code = TokenIssued, token = $"{Guid.NewGuid():N}" }));
        Listen<HomeChanged>(change => change.Player.Send(SYNC_CHAT_FURNITURE, new IntInfo { value = Pigeons(change.Player) }));
        Listen<ClanJoined>(joined => joined.Player.Send(CLAN_CHAT_MSG_LOGIN, History(joined.Clan.Lines)));
    }

    public override void FillLogin(Player player, LoginResponse reply) => (reply.chatSession, reply.chatFurnitureId) = (GameConfig.ChatOpen ? "local" : "", Pigeons(player));

    static int Pigeons(Player player) => Furnishings.Of(player.Account).Find(thing => thing.itemId is >= Perch and <= Dovecote)?.itemId ?? 0;

    public override void AfterLogin(Player player)
    {
        player.Send(CHAT_DATA_LOGIN, History(World.Saved<WorldChannel>().Lines));
        if (Get<Clans>().Of(player.Uid) is { } clan) player.Send(CLAN_CHAT_MSG_LOGIN, History(clan.Lines));
    }

    void SayInClan(Player player, StringParam line)
    {
        var clan = Get<Clans>().Own(player);
        Say(player, line.param, clan.Lines, Get<Clans>().Present(clan), CLAN_CHAT_MSG, CLAN_CHAT_DATA_TRANSLATION);
    }

    void Say(Player player, string typed, List<ChatLine> channel, IEnumerable<Player> listeners, ServerPushId said, ServerPushId translated)
    {
        var (text, pace) = (Typed.Tidy(typed), player.Account.Note<Pace>());
        Require(GameConfig.ChatOpen, Mox.Constants.ServerErrorCode.INVALID_STATE);
        Require(!Get<Places>().IsInTheWild(player) || player.IsLooking || player.FightsOnServer || Pigeons(player) == Dovecote, NoPigeons);
        Require(text != "", NothingSaid);
        Require(pace.CaughtUp <= Now.AddSeconds(GameConfig.WorldChannelCD * (LinesAtOnce - 1)), TooFast);
        pace.CaughtUp = (pace.CaughtUp > Now ? pace.CaughtUp : Now).AddSeconds(GameConfig.WorldChannelCD);
        var line = new ChatLine(player.Uid, player.Account.Name, text, Math.Max(Now.ToUnixTimeMilliseconds(), channel is [.., var last] ? last.At + 1 : 0));
        channel.Add(line);
        channel.RemoveRange(0, Math.Max(0, channel.Count - KeptLines));
        var translation = new TranslationResp { content = text };
        translation.translation.AddRange(Phrasebook.Translate(text));
        foreach (var listener in listeners)
        {
            listener.Send(said, Record(line));
            if (translation.translation.Count > 0) listener.Send(translated, translation);
        }
    }

    static ChatMessage Record(ChatLine line) => new() { uid = line.Uid, name = line.Name, content = line.Text, ts = line.At };

    static ChatMessageList History(List<ChatLine> channel)
    {
        var history = new ChatMessageList();
        history.message.AddRange(channel.Select(Record));
        foreach (var line in history.message) line.translate.AddRange(Phrasebook.Translate(line.content));
        return history;
    }
}
