using System.Globalization;
using System.Text;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Naming
{
    public bool HasRenamed { get; set; }
}

/// <summary>The player has a new name, and his client has been told.</summary>
sealed record Renamed(Player Player);

/// <summary>Lets a player choose a name: free the first time, then for gold. No two players have the same one.</summary>
sealed class Names : Feature
{
    const string GivenPrefix = "Survivor ";

    /// <summary>The player's name until he chooses one.</summary>
    public static string Given(long uid) => GivenPrefix + uid;

    public override void Start() => On<BuildingReq>(ClientRequestId.CHANGE_USER_NAME, Rename);

    public override void AfterLogin(Player player) => TellPrice(player);

    void Rename(Player player, BuildingReq request)
    {
        var name = Typed.Tidy(request.stringParam?.param ?? "");
        Require(IsWithin(GameConfig.PlayerNameMaxLength, Encoding.UTF8.GetByteCount(name)), USER_NAME_TOO_LONG);
        Require(name.Length >= Math.Max(1, GameConfig.PlayerNameMinLength) && name.All(IsPlain), INVALID_OPERATION);
        // Names such as "Survivor 12" are reserved, since new players are given them.
        var isGiven = name.StartsWith(GivenPrefix, StringComparison.OrdinalIgnoreCase) && name[GivenPrefix.Length..].All(char.IsAsciiDigit);
        Require(!isGiven && World.Store.OwnerOf(Card.MarkOf(name)) == null, USER_NAME_REPEAT);
        var naming = player.Account.Saved<Naming>();
        if (naming.HasRenamed) Get<Bags>().Pay(player, new Goods { Gold = GameConfig.ChangeNameDiamond });

        naming.HasRenamed = true;
        player.Account.Name = player.Hero.name = name;
        World.Store.Mark(player.Account);
        TellPrice(player);
        player.Send(ClientRequestId.CHANGE_USER_NAME, new StringParam { param = name });
        Get<Heroes>().Tell(player);
        Announce(new Renamed(player));
    }

    /// <summary>Allows the letters of any alphabet. Refuses invisible characters, and those that a label reads as markup.</summary>
    static bool IsPlain(char c) => char.IsLetterOrDigit(c) || c is ' ' or '_' or '-' or '\'' or '.'
        || char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    static void TellPrice(Player player) =>
        player.Send(ServerPushId.CAN_FREE_MODIFY_NAME, new BoolInfo { value = !player.Account.Saved<Naming>().HasRenamed });
}
