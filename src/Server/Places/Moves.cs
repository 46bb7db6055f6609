using System.Globalization;
using Event = JqConfig.TwoDimConfig.UnitState;

namespace Nerrin.Server;

/// <summary>Told a few times a second at most, however often the client speaks.</summary>
sealed record HeroMoved(Player Player);

/// <summary>Where units stand, as far as the player's client leads them.</summary>
sealed record PositionsReported(Player Player, PosInfoArray Positions);

/// <summary>Where heroes stand, and what the others see of it.</summary>
sealed class Moves : Feature
{
    /// <summary>Metres beyond the edge that he may run while he waits to be let out.</summary>
    const float Overrun = 3;

    /// <summary>A client's speed is not exact: it glides along walls, and predicts where it will be.</summary>
    const float SpeedLeeway = 1.25f;

    /// <summary>Whether the others have yet to hear of his last move, and when they heard of the one before.</summary>
    sealed class Steps
    {
        public bool AreUntold;
        public DateTimeOffset ToldAt;
        public DateTimeOffset PutBackAt;
    }

    public override void Start()
    {
        On<C2S_moveAction>(ClientRequestId.SCENE_MOVE, (player, move) => Move(player, move.x, move.y, move.angle, move.onMove));
        On<MoveActionEnd>(ClientRequestId.SCENE_MOVE_END, (player, move) => Move(player, move.x, move.z, move.angle, false));
        On<PosInfoArray>(ClientRequestId.CHANGE_POS, KeepPosition);
    }

    /// <summary>What he did while the place was loading doesn't count.</summary>
    public override void AfterReady(Player player) => player.Session.TakeSilence();

    public override void Leave(Player player) => player.Note<Steps>().AreUntold = false;

    public override void Tick()
    {
        foreach (var player in World.Players)
            if (player.Note<Steps>().AreUntold) Tell(player);
    }

    /// <summary>Reads "x,y,z" as a point on the ground; what is no number becomes NaN.</summary>
    public static Vector2 Ground(string position)
    {
        if (position.Split(',') is not [var x, _, var z]) throw new BadPacketException("a position has three numbers");
        return new(Number(x), Number(z));

        static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
    }

    void Move(Player player, float x, float z, float angle, bool walking)
    {
        if (!float.IsFinite(x + z + angle)) throw new BadPacketException("it moved to a place that is no number");
        // Sent before the client learned that it is elsewhere now.
        if (!player.IsReady) return;
        var edge = player.Place.Raid.Edge;
        if (!CanReach(player, new(x, z))) return;
        player.Account.X = Math.Clamp(x, -edge, edge);
        player.Account.Z = Math.Clamp(z, -edge, edge);
        // Within one turn, or it might not survive being turned into radians.
        player.Account.Angle = angle % 360;
        player.IsWalking = walking;
        if (Math.Max(Math.Abs(x), Math.Abs(z)) > edge + Overrun) PutBack(player);
        var steps = player.Note<Steps>();
        steps.AreUntold = true;
        // Passed on at once, the steps keep their even rhythm. What comes too fast waits for the next tick, and only the last counts.
        if (Now - steps.ToldAt >= Rules.PushInterval / 2) Tell(player);
    }

    /// <summary>Where he is alone, his own client leads him. Elsewhere he is put back when he claims to be farther than he can be.</summary>
    bool CanReach(Player player, Vector2 at)
    {
        if (!player.Place.Raid.Shared || Rules.Folder == null) return true;
        var speed = Speed(player);
        // That he can't move may be news to his client: then these steps just don't count.
        if (speed == 0) player.IsWalking = false;
        else if (player.Account.Note<Stride>().Allows(Vector2.Distance(player.Position, at), speed * SpeedLeeway, Now, player.Session.TakeSilence())) return true;
        else if (Now >= player.Note<Steps>().PutBackAt.AddSeconds(1))
        {
            player.Note<Steps>().PutBackAt = Now;
            World.Log($"{player} is faster than he can be, and is put back");
            PutBack(player);
        }
        return false;
    }

    /// <summary>0 while he staggers, or sits on an empty tank.</summary>
    float Speed(Player player) => !Fights.May(Fights.Of(player), Event.Move) ? 0
        : Get<Vehicles>().Speed(player) ?? (Jobs.Of(player.Hero).MoveSpeed + Outfit.Sum(player.Hero, piece => piece.MoveSpeed)) * Draughts.Haste(player);

    /// <summary>Or he would go on where the server doesn't have him, out of reach of everything.</summary>
    public static void PutBack(Player player) => player.Send(ServerPushId.SYNC_FORCE_STOP,
        new S2C_forceStopMove { actorId = player.Uid, x = player.Account.X, z = player.Account.Z, angle = player.Account.Angle });

    void KeepPosition(Player player, PosInfoArray positions)
    {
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
