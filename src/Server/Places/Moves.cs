using System.Globalization;
using Event = JqConfig.TwoDimConfig.UnitState;

namespace Nerrin.Server;

/// <summary>A hero has moved. Announced at most a few times a second, however often his client reports it.</summary>
sealed record HeroMoved(Player Player);

/// <summary>The player's client reports the positions of the units that it controls, such as enemies.</summary>
sealed record PositionsReported(Player Player, PosInfoArray Positions);

/// <summary>Keeps track of where heroes are, and shows it to others.</summary>
sealed class Moves : Feature
{
    /// <summary>How many metres beyond a place's edge the hero may run while his client is asking to leave.</summary>
    const float Overrun = 3;

    /// <summary>Clients may be this many times faster than the tables allow: a hero glides along walls, and his client predicts where he will be.</summary>
    const float SpeedLeeway = 1.25f;

    sealed class Steps
    {
        /// <summary>Whether the others have yet to be told of the hero's last move, and when they were told of one.</summary>
        public bool AreUntold;
        public DateTimeOffset ToldAt;

        /// <summary>When the hero was last put back because he couldn't have got that far.</summary>
        public DateTimeOffset PutBackAt;
    }

    public override void Start()
    {
        On<C2S_moveAction>(ClientRequestId.SCENE_MOVE, (player, move) => Move(player, move.x, move.y, move.angle, move.onMove));
        On<MoveActionEnd>(ClientRequestId.SCENE_MOVE_END, (player, move) => Move(player, move.x, move.z, move.angle, false));
        On<PosInfoArray>(ClientRequestId.CHANGE_POS, KeepPosition);
    }

    /// <summary>
    /// Ignores the client's silence while the place was loading. After any other silence the hero may have walked far, but during that one he couldn't.
    /// </summary>
    public override void AfterReady(Player player) => player.Session.TakeSilence();

    public override void Leave(Player player) => player.Note<Steps>().AreUntold = false;

    public override void Tick()
    {
        foreach (var player in World.Players)
        {
            if (player.Note<Steps>().AreUntold) Tell(player);
            if (IsWatched(player)) player.Account.Note<Stride>().Note(Speed(player) * SpeedLeeway, Now);
        }
    }

    /// <summary>Call this when the hero has got off his motorbike.</summary>
    public void GetOff(Player player) => player.Account.Note<Stride>().GetOff(Speed(player) * SpeedLeeway);

    /// <summary>Reads "x,y,z" as a point on the ground. Anything that isn't a number becomes NaN.</summary>
    public static Vector2 Ground(string position)
    {
        if (position.Split(',') is not [var x, _, var z]) throw new BadPacketException("a position needs three numbers");
        return new(Number(x), Number(z));

        static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
    }

    /// <summary>Stops the hero where he is. Others are told at the next tick.</summary>
    public static void Halt(Player player)
    {
        player.Note<Steps>().AreUntold |= player.IsWalking;
        player.IsWalking = false;
    }

    void Move(Player player, float x, float z, float angle, bool walking)
    {
        if (!float.IsFinite(x + z + angle)) throw new BadPacketException("it moved to a position that isn't a number");
        // While the client is still loading the place or showing the map, the hero can't walk.
        if (!player.IsReady || player.Raid.Id == Rules.MapId) return;
        var edge = player.Raid.Edge;
        if (!CanReach(player, new(x, z))) return;
        player.Account.X = Math.Clamp(x, -edge, edge);
        player.Account.Z = Math.Clamp(z, -edge, edge);
        // The angle is kept within one turn, since a huge one might overflow when converted to radians.
        player.Account.Angle = angle % 360;
        player.IsWalking = walking;
        if (Math.Max(Math.Abs(x), Math.Abs(z)) > edge + Overrun) PutBack(player);
        var steps = player.Note<Steps>();
        steps.AreUntold = true;
        // Steps are passed on at once, to keep their even rhythm. If they come too fast, they wait for the next tick, and only the last one counts.
        if (Now - steps.ToldAt >= Rules.PushInterval / 2) Tell(player);
    }

    /// <summary>Whether the hero's speed is checked. Where a player is alone, his client is trusted.</summary>
    bool IsWatched(Player player) => player.FightsOnServer && Rules.Folder != null;

    /// <summary>Whether the hero can have got there by now. If not, he is put back.</summary>
    bool CanReach(Player player, Vector2 at)
    {
        if (!IsWatched(player)) return true;
        var (speed, stride) = (Speed(player), player.Account.Note<Stride>());
        stride.Note(speed * SpeedLeeway, Now);
        // The client may not know yet that its hero can't move, so his steps are ignored without putting him back.
        if (speed == 0) player.IsWalking = false;
        else if (stride.Allows(Vector2.Distance(player.Position, at), Now, player.Session.TakeSilence())) return true;
        else if (Now >= player.Note<Steps>().PutBackAt.AddSeconds(1))
        {
            player.Note<Steps>().PutBackAt = Now;
            World.Log($"{player} moved faster than possible, and was put back");
            PutBack(player);
        }
        return false;
    }

    /// <summary>The hero's speed; 0 while he is staggered, or on a motorbike with an empty tank.</summary>
    float Speed(Player player) => !Fights.May(Fights.Of(player), Event.Move) ? 0
        : Get<Vehicles>().Speed(player) ?? (Jobs.Of(player.Hero).MoveSpeed + Outfit.Sum(player.Hero, piece => piece.MoveSpeed)) * Draughts.Haste(player);

    /// <summary>
    /// Moves the hero back to where the server has him. Otherwise his client would go on from somewhere else, and everything he did there
    /// would be refused as too far away.
    /// </summary>
    public static void PutBack(Player player)
    {
        if (!player.IsReady) return;
        player.Send(ServerPushId.SYNC_FORCE_STOP,
            new S2C_forceStopMove { actorId = player.Uid, x = player.Account.X, z = player.Account.Z, angle = player.Account.Angle });
    }

    void KeepPosition(Player player, PosInfoArray positions)
    {
        if (!player.IsReady) return;
        if (positions.array.Find(info => info.unitId == player.Uid) is { } own)
        {
            var at = Ground(own.pos);
            Move(player, at.X, at.Y, player.Account.Angle, false);
        }
        Announce(new PositionsReported(player, positions));
    }

    void Tell(Player player)
    {
        var steps = player.Note<Steps>();
        steps.AreUntold = false;
        steps.ToldAt = Now;
        Announce(new HeroMoved(player));
        var account = player.Account;
        player.Place.Tell(ServerPushId.SCENE_MOVE, except: player, record: new S2C_moveAction
        {
            actorId = account.Uid, x = account.X, y = account.Z, angle = account.Angle, onMove = player.IsWalking,
        });
    }
}
