/*
 * Lists clans, takes requests to join, and carries out the president's answers. Apply either
 * admits the player at once through Clans.Admit or, if the clan has OnRequest set, has Ask add an
 * application to that clan's own list. The president's requests find their clan through Clans.Led,
 * never by a clan number from the client. Applications are removed here by TurnAway, which tells
 * the applicants, and by Withdraw, which tells the presidents.
 */
using static Mox.Constants.ServerErrorCode;
using static Mox.Network.ServerPushId;
using static Nerrin.Server.Refusals;

namespace Nerrin.Server;

/// <summary>The way into a clan: finding one, asking, and the president's answer.</summary>
sealed class ClanApplications : Feature
{
    const int PageLength = 20;

    Clans Clans => Get<Clans>();
    List<Clan> All => Clans.Roll.Clans;

    public override void Start()
    {
        On<ClanReq>(ClientRequestId.CLAN_QUERY, (player, request) => List(player, All, Math.Max(1, request.value)));
        // An empty name matches every clan. Only the first page of matches is sent.
        On<ClanReq>(ClientRequestId.CLAN_QUERY_BYNAME, (player, request) =>
            List(player, All.Where(clan => clan.Name.Contains(request.clanName.Trim(), StringComparison.OrdinalIgnoreCase)), 1));
        On<ClanReq>(ClientRequestId.CLAN_APPLY, Apply);
        On<ClanReq>(ClientRequestId.CLAN_APPROVAL, (player, request) => Approve(Clans.Led(player), Named(player, request)));
        On(ClientRequestId.CLAN_APPROVAL_ALL, ApproveAll);
        On<ClanReq>(ClientRequestId.CLAN_REFUSE_APPLY, Refuse);
        On(ClientRequestId.CLAN_REFUSE_APPLY_ALL, RefuseAll);
    }

    static void List(Player player, IEnumerable<Clan> clans, int page)
    {
        var list = new ClanListResp { page = page };
        // Pages count from 1 and chunks from 0. With 45 clans, page 3 holds the last 5, and page 4
        // is sent empty.
        list.clan.AddRange((clans.Chunk(PageLength).ElementAtOrDefault(page - 1) ?? []).Select(clan => Clans.Page(clan, player.Uid)));
        player.Send(CLAN_LIST_DATA, list);
    }

    /// <summary>
    /// Adds one to ask about the size that the clan would have after the next player joins.
    /// </summary>
    static bool HasRoom(Clan clan) => IsWithin(GameConfig.ClanPlayerNumLimit, clan.Members.Count + 1);

    void Apply(Player player, ClanReq request)
    {
        Require(Clans.Of(player.Uid) == null, InAClan);
        var clan = All.Find(clan => clan.Id == request.value) ?? throw new Refusal(ALLIANCE_NOT_EXIST);
        Require(HasRoom(clan), ClanIsFull);
        if (clan.OnRequest) Ask(player, clan);
        else Clans.Admit(clan, player.Uid, CLAN_JOIN_OK);
    }

    void Ask(Player player, Clan clan)
    {
        // Asking again adds no second application, but the client still gets its answer. Withdraw
        // relies on this, as it looks for one application per clan.
        if (!clan.IsAskedBy(player.Uid))
        {
            Require(IsWithin(GameConfig.ClanApplyListLimit, clan.Applications.Count + 1), TooManyApplications);
            // Counts the player's open applications in all clans, including the one about to be
            // made.
            Require(IsWithin(GameConfig.PlayerClanApplyLimit, All.Count(other => other.IsAskedBy(player.Uid)) + 1), TooManyApplications);
            // The counter is shared by all clans and only goes up, so a number names one
            // application in the whole roll.
            var application = new ClanApplication(++Clans.Roll.LastApplication, player.Uid);
            clan.Applications.Add(application);
            World.Find(clan.President)?.Send(ADD_CLAN_APPLY, Record(application));
        }
        player.Send(CLAN_JOIN_APPLY, Clans.Page(clan, player.Uid));
    }

    /// <summary>
    /// Searches only the president's own clan, so the number of another clan's application is
    /// refused like one that is gone.
    /// </summary>
    ClanApplication Named(Player president, ClanReq request) =>
        Clans.Led(president).Applications.Find(application => application.Id == request.value) ?? throw new Refusal(ApplicationIsGone);

    void Approve(Clan clan, ClanApplication application)
    {
        // The clan may have filled up since the player applied, so room is checked again for each
        // applicant.
        Require(HasRoom(clan), ClanIsFull);
        Clans.Admit(clan, application.Uid, CLAN_JOIN_OK);
    }

    /// <summary>Lets in all applicants, the earliest first. If the clan fills up, the others keep waiting, and the president is told why.</summary>
    void ApproveAll(Player player)
    {
        var clan = Clans.Led(player);
        // Loops over a copy, so that applications can leave the list while their owners are
        // admitted.
        foreach (var application in clan.Applications.ToArray()) Approve(clan, application);
    }

    void Refuse(Player player, ClanReq request)
    {
        // Named throws before anything is removed, so the president's client hears of a removal
        // only if there was one.
        TurnAway(Clans.Led(player), [Named(player, request)]);
        player.Send(REM_CLAN_APPLY, new IntArrayInfo { array = { request.value } });
    }

    void RefuseAll(Player player)
    {
        var clan = Clans.Led(player);
        TurnAway(clan, [.. clan.Applications]);
        player.Send(REM_ALL_CLAN_APPLY);
    }

    public void TurnAway(Clan clan, ClanApplication[] applications)
    {
        foreach (var application in applications)
        {
            clan.Applications.Remove(application);
            // The application is already gone by now, so it also ends for an applicant who is
            // offline; he just gets no message.
            if (World.Find(application.Uid) is not { } applicant) continue;
            applicant.Send(USER_CLAN_REFUSE, new TitleAndContent { content = clan.Name });
            applicant.Send(CLAN_JOIN_APPLY, Clans.Page(clan, applicant.Uid));
        }
    }

    /// <summary>Ends all applications of a player who has joined a clan.</summary>
    public void Withdraw(long uid)
    {
        foreach (var clan in All)
        {
            if (clan.Applications.Find(application => application.Uid == uid) is not { } ended) continue;
            clan.Applications.Remove(ended);
            World.Find(clan.President)?.Send(REM_CLAN_APPLY, new IntArrayInfo { array = { ended.Id } });
        }
    }

    /// <summary>
    /// An applicant without a card in the store is shown with an empty name and level 0.
    /// </summary>
    public ClanApplyResp Record(ClanApplication application) => new()
    {
        id = application.Id, uname = World.Store.FindCard(application.Uid)?.Name ?? "", ulevel = World.Store.FindCard(application.Uid)?.Level ?? 0,
    };
}
