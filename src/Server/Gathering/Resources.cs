namespace Nerrin.Server;

/// <summary>One bush, tree or box in a place, and its record as the clients know it.</summary>
sealed record Deposit(Spot Spot, GatherConfig Row, Resource Record)
{
    public const int Opened = -1;
    public const uint Box = 3;
    const uint Kindling = 5;

    /// <summary>The corpse whose things are in this box; null for other boxes and for anything that grows.</summary>
    public Corpse? Corpse { get; init; }

    /// <summary>The numbers of the players who have searched this box.</summary>
    public HashSet<long> Searched { get; } = [];

    /// <summary>The numbers of the players who are looking into this box now.</summary>
    public HashSet<long> Lookers { get; } = [];

    /// <summary>
    /// For a box in which each player finds the full contents: what is left for those who have already taken something, by their numbers. Null if
    /// all players share the contents.
    /// </summary>
    public Dictionary<long, List<ItemCount>>? Rests { get; init; }

    /// <summary>The record as this player sees it, with what is left for him.</summary>
    public Resource For(Player player)
    {
        if (Rests?.GetValueOrDefault(player.Uid) is not { } rest) return Record;
        var own = ProtoBuf.Serializer.DeepClone(Record);
        own.itemStr = Boxes.Text(rest);
        return own;
    }

    public int Id => Record.globalId;
    public bool IsBox => Row.Type == Box;
    /// <summary>Whether heroes burn the resource down. Their swings yield nothing; whatever it hides falls out once it has burnt down.</summary>
    public bool Burns => Row.Type == Kindling;
    public bool IsOpen => IsBox && Record.hp == Opened;
    public bool Stands => Record.hp > 0 || IsOpen;
}

/// <summary>The things that a dead hero or boss has left, as they are saved. Times are seconds since 1970.</summary>
class Corpse
{
    public float X { get; init; }
    public float Z { get; init; }
    public int Start { get; init; }
    public int End { get; init; }
    public List<ItemCount> Items { get; set; } = [];
}

/// <summary>A corpse that every player may empty for himself: each finds the full contents, once.</summary>
sealed class Hoard : Corpse
{
    /// <summary>What is left for each player who has already taken something, by the player's number.</summary>
    public Dictionary<long, List<ItemCount>> Rests { get; init; } = [];
}

/// <summary>Something has been taken out of a corpse, which may be empty now.</summary>
sealed record CorpseSearched(Corpse Corpse);

/// <summary>The resources of each place: what is there, what is taken from it, and what grows back.</summary>
sealed class Resources : Feature
{
    const int Removed = 2, Changed = 3;

    sealed class Deposits : List<Deposit>;

    Spots Spots => Get<Spots>();

    public IEnumerable<Deposit> In(Place place) => place.Note<Deposits>();

    public Deposit? Find(Place place, int id) => place.Note<Deposits>().Find(deposit => deposit.Id == id);

    /// <summary>Whether that cell of the home holds a resource that can't be built over.</summary>
    public bool Covers(Place place, int x, int z) => place.Note<Deposits>().Exists(deposit =>
    {
        var corner = new Vector2(x, z) * GameConfig.GridLength;
        var nearest = Vector2.Clamp(deposit.Spot.At, corner - new Vector2(GameConfig.GridLength), corner);
        return deposit.Stands && Vector2.Distance(nearest, deposit.Spot.At) < deposit.Row.CollisionRadius;
    });

    public bool IsFree(Place place, Vector2 spot, float radius) =>
        !place.Note<Deposits>().Exists(deposit => deposit.Stands && Vector2.Distance(spot, deposit.Spot.At) < deposit.Row.CollisionRadius + radius);

    public override void Open(Place place)
    {
        foreach (var spot in Spots.Of(place).Where(spot => spot.Resource != 0))
        {
            Spots.Regrow(place, spot);
            if (GatherConfig.GetConfig((uint)spot.Resource) is { } row) place.Note<Deposits>().Add(Make(place, spot, row));
            else World.Log($"the spot {spot.Key} names the resource {spot.Resource}, which isn't in the table Gather");
        }
    }

    Deposit Make(Place place, Spot spot, GatherConfig row)
    {
        var state = Spots.State(place, spot);
        var isBox = row.Type == Deposit.Box;
        var record = new Resource
        {
            globalId = Spots.NewId(), configId = spot.Resource, x = spot.At.X, z = spot.At.Y, rotation = spot.Yaw,
            hp = state?.Hp ?? row.GatherHp, itemStr = state?.Items ?? (isBox ? row.GatherDrop : null) ?? "", objId = spot.ObjId,
        };
        // Where players meet, nobody can take what another player's goal has promised him, or what he finds in a box that looks the same.
        return new Deposit(spot, row, record) { Rests = isBox && place.Raid.IsPublic ? state?.Rests ?? [] : null };
    }

    /// <summary>
    /// Lays a corpse in the place, as a box that stays until the corpse disappears. Only the owner may take from it for as long as the row's "PVPFreezeTime" says.
    /// </summary>
    public void Lay(Place place, uint kind, Corpse corpse, Account? owner = null)
    {
        var row = GatherConfig.GetConfig(kind)!;
        // Bodies lie at different angles, but each must lie the same way when the place opens again.
        var laid = Make(place, new Spot("", new Vector2(corpse.X, corpse.Z), Yaw: corpse.Start * 37 % 360, (int)kind), row)
            with { Corpse = corpse, Rests = (corpse as Hoard)?.Rests };
        laid.Record.itemStr = Boxes.Text(corpse.Items);
        if (corpse.Items.Count == 0) laid.Record.hp = Deposit.Opened;
        if (owner != null) (laid.Record.uid, laid.Record.uname, laid.Record.freezeExpireTime) = (owner.Uid, owner.Name, corpse.Start + (int)row.PVPFreezeTime);
        place.Note<Deposits>().Add(laid);
        Tell(place, SceneContents.Added, laid);
    }

    public static bool Holds(Place place, Corpse corpse) => place.Note<Deposits>().Exists(deposit => deposit.Corpse == corpse);

    public static void Remove(Place place, Predicate<Corpse> which)
    {
        foreach (var laid in place.Note<Deposits>().FindAll(deposit => deposit.Corpse is { } corpse && which(corpse)))
        {
            place.Note<Deposits>().Remove(laid);
            if (laid.Stands) Tell(place, Removed, laid);
            laid.Record.hp = 0;
        }
    }

    /// <summary>
    /// Clients are told even of resources that have been used up, such as felled trees, since they show the stumps. An emptied box leaves nothing.
    /// </summary>
    public override void FillScene(Player player, SceneContents contents) =>
        contents.Resources.list.AddRange(player.Place.Note<Deposits>().Where(one => one.Stands || !one.IsBox).Select(one => one.For(player)));

    public override void Tick()
    {
        foreach (var place in World.Places)
        {
            Remove(place, corpse => corpse.End <= Seconds);
            var deposits = place.Note<Deposits>();
            for (var i = 0; i < deposits.Count; i++)
            {
                var old = deposits[i];
                // A resource doesn't grow back while a player is so close that he would end up inside a tree.
                if (old.Record.hp > 0 || place.Players.Exists(player => Vector2.Distance(player.Position, old.Spot.At) < old.Row.GatherRange)) continue;
                if (!Spots.Regrow(place, old.Spot)) continue;
                if (old.IsOpen) Tell(place, Removed, old);
                Tell(place, SceneContents.Added, deposits[i] = Make(place, old.Spot, old.Row));
            }
        }
    }

    /// <param name="except">A player who needn't be told, since his client has already shown it.</param>
    public void Strike(Place place, Deposit deposit, int damage, Player? except = null)
    {
        deposit.Record.hp = int.Max(0, deposit.Record.hp - damage);
        Spots.Keep(place, deposit.Spot, deposit.Record.hp);
        Tell(place, deposit.Stands ? Changed : Removed, deposit, except);
    }

    /// <summary>Sets the contents of a box that is now open. If each player finds the full contents there, they change for this player only.</summary>
    public void Fill(Player player, Deposit box, string items)
    {
        var (place, record) = (player.Place, box.Record);
        if (box.Rests is { } rests) rests[player.Uid] = [.. ItemCount.Parse(items)];
        else record.itemStr = items;
        record.hp = record.itemStr == "" && box.Row.DisappearEmpty ? 0 : Deposit.Opened;
        Tell(place, box.Stands ? Changed : Removed, box);
        if (box.Corpse is not { } corpse) Spots.Keep(place, box.Spot, record.hp, record.itemStr, box.Rests);
        else
        {
            corpse.Items = [.. ItemCount.Parse(record.itemStr)];
            Announce(new CorpseSearched(corpse));
        }
    }

    static void Tell(Place place, int state, Deposit deposit, Player? except = null)
    {
        foreach (var witness in place.Witnesses.Where(witness => witness != except))
            witness.Send(ServerPushId.SCENE_RES, new ResourceList { state = state, list = { deposit.For(witness) } });
    }
}
