using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Watched
{
    public int NextAt { get; set; }
}

/// <summary>Gives gold for watching an advert, once an hour. The server decides how much, whatever the client says.</summary>
sealed class Adverts : Feature
{
    /// <summary>The seconds until the next rewarded advert. The client adds them to the time in the reply.</summary>
    const int Wait = 3600, Gold = 20;

    public override void Start() => On(ClientRequestId.CMD_GET_ADS_REWARD, player =>
    {
        var watched = player.Account.Saved<Watched>();
        Require(Seconds >= watched.NextAt, ACTION_ERROR);
        Get<Bags>().Give(player, new() { Gold = Gold });
        watched.NextAt = Seconds + Wait;
        player.Send(ClientRequestId.CMD_GET_ADS_REWARD, new IntInfo { value = watched.NextAt - Wait });
    });

    public override void FillLogin(Player player, LoginResponse reply) => reply.adsRewardNextTS = player.Account.Saved<Watched>().NextAt;
}
