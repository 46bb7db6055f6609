using Mox.Constants;

namespace Nerrin.Server;

/// <summary>The outside accounts of one player, at most one for each platform.</summary>
sealed class Bound
{
    public List<PlatformBindInfo> Accounts { get; init; } = [];
}

/// <summary>
/// Outside accounts that lead to a player. Requests carry nothing but the public id, so anyone who knows it can switch to that player. As with
/// logging in, that is safe only because the server listens on this machine alone.
/// </summary>
sealed class Bindings : Feature
{
    public override void Start()
    {
        On<BindAccountReq>(ClientRequestId.BIND_PLATFORMM, Bind);
        On<BindAccountReq>(ClientRequestId.UNBIND_PLATFORMM, Unbind);
        On<BindAccountReq>(ClientRequestId.SWITCH_ACCOUNT, (player, request) =>
            player.Send(ClientRequestId.SWITCH_ACCOUNT, new LongInfo { value = OwnerOf(request) ?? throw new Refusal(Refusals.BoundToNobody) }));
    }

    public override void FillCard(Account account, Card card) => card.Bound.AddRange(Of(account).Select(info => MarkOf(info.pf, info.pfId)));

    public override void AfterLogin(Player player)
    {
        var list = new PlatformBindInfoList();
        list.platformBindInfo.AddRange(Of(player.Account));
        player.Send(ServerPushId.PLATFORM_BIND_LIST, list);
    }

    void Bind(Player player, BindAccountReq request)
    {
        Require(IsKnown(request.pf) && request.pfId != "", ServerErrorCode.INVALID_REQUEST_DATA);
        Require((OwnerOf(request) ?? player.Uid) == player.Uid, Refusals.BoundToAnother);
        var bound = Of(player.Account);
        Require(!bound.Exists(old => old.pf == request.pf && old.pfId != request.pfId), Refusals.PlatformTaken);
        var info = new PlatformBindInfo { status = 1, pf = request.pf, pfId = request.pfId, pfName = request.pfName };
        bound.RemoveAll(old => Is(old, request));
        bound.Add(info);
        World.Store.Mark(player.Account);
        player.Send(ClientRequestId.BIND_PLATFORMM, info);
    }

    void Unbind(Player player, BindAccountReq request)
    {
        var count = Of(player.Account).RemoveAll(info => Is(info, request));
        World.Store.Mark(player.Account);
        player.Send(ClientRequestId.UNBIND_PLATFORMM, new IntInfo { value = count });
    }

    static bool IsKnown(string platform) => platform is "facebook" or "GP";

    /// <summary>
    /// The player that this outside account belongs to. Only known platforms are looked up: a request that gives "name" as its platform would
    /// otherwise find players by their names.
    /// </summary>
    long? OwnerOf(BindAccountReq request) => IsKnown(request.pf) ? World.Store.OwnerOf(MarkOf(request.pf, request.pfId)) : null;

    static string MarkOf(string platform, string id) => $"{platform} {id}";

    static List<PlatformBindInfo> Of(Account account) => account.Saved<Bound>().Accounts;
    static bool Is(PlatformBindInfo info, BindAccountReq request) => info.pf == request.pf && info.pfId == request.pfId;
}
