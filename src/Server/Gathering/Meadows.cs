using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// Tall grass and herbs. One swing cuts them, and after a while they grow back in front of the players. Heroes can't get stuck in them, so they grow
/// back even where one is standing.
/// </summary>
sealed class Meadows : Feature
{
    /// <summary>How many metres and degrees the hero may miss the grass by.</summary>
    const float Leeway = 0.5f, AngleLeeway = 10;

    sealed class Plants : Dictionary<int, Spot>;

    Spots Spots => Get<Spots>();

    /// <summary>The skill that cuts grass. It belongs to the weapon that the table Game names for this.</summary>
    static SkillConfig? Mowing =>
        SkillConfig.GetConfig(EquipConfig.GetConfig(ItemConfig.GetConfig((uint)GameConfig.CutGrassWeapon)?.RelatedId ?? 0)?.CutGrassSkillId ?? 0);

    public override void Start()
    {
        On<CutGrassReq>(ClientRequestId.SCENE_START_CUT_GRASS, Mow);
        On<IntInfo>(ClientRequestId.SCENE_PICK_HERB, Pick);
    }

    public override void Open(Place place)
    {
        foreach (var spot in Spots.Of(place).Where(spot => spot.Resource == 0)) place.Note<Plants>()[Spots.NewId()] = spot;
        Regrow(place);
    }

    public override void Tick()
    {
        foreach (var place in World.Places)
        {
            var grown = Regrow(place);
            if (GrassAmong(grown, place) is { list.Count: > 0 } grass) place.Tell(ServerPushId.SYNC_SCENE_GRASS, grass);
            foreach (var witness in place.Witnesses) ShowHerbs(witness, grown);
        }
    }

    /// <summary>Lets everything grow back that is due, and returns it.</summary>
    Plants Regrow(Place place)
    {
        var (plants, grown) = (place.Note<Plants>(), new Plants());
        foreach (var (old, spot) in plants.Where(plant => Spots.Regrow(place, plant.Value)).ToArray())
        {
            plants.Remove(old);
            var id = Spots.NewId();
            plants[id] = grown[id] = spot;
        }
        return grown;
    }

    GrassList GrassAmong(Plants plants, Place place)
    {
        var grass = new GrassList { state = SceneContents.Added };
        foreach (var (id, spot) in plants.Where(plant => plant.Value.Grass != 0))
            grass.list.Add(new Grass { globalId = id, configId = spot.Grass, x = spot.At.X, z = spot.At.Y, rotation = spot.Yaw, hp = Stands(place, spot) ? 1 : 0 });
        return grass;
    }

    void ShowHerbs(Player player, Plants plants)
    {
        var herbs = new ResourceList { state = SceneContents.Added };
        foreach (var (id, spot) in plants)
        {
            if (GatherNpcConfig.GetConfig((uint)Herb(player, spot)) is not { } row) continue;
            var yield = Boxes.Text(Yield(player, spot, row).Items);
            herbs.list.Add(new Resource { globalId = id, configId = (int)row.Id, x = spot.At.X, z = spot.At.Y, rotation = spot.Yaw, itemStr = yield });
        }
        if (herbs.list.Count > 0) player.Send(ServerPushId.SYNC_SCENE_HERBS, herbs);
    }

    public override void FillScene(Player player, SceneContents contents) =>
        contents.Grass.list.AddRange(GrassAmong(player.Place.Note<Plants>(), player.Place).list);

    public override void AfterReady(Player player) => ShowHerbs(player, player.Place.Note<Plants>());

    bool Stands(Place place, Spot spot) => Spots.State(place, spot) == null;

    /// <summary>The row of the herb on the spot now; 0 for none.</summary>
    int Herb(Player player, Spot spot) => Baskets.Is(spot) ? Get<Baskets>().Contents(player) : Stands(player.Place, spot) ? spot.Herb : 0;

    /// <summary>What the hero always gets for a herb, or what he finds in a basket.</summary>
    Goods Yield(Player player, Spot spot, GatherNpcConfig row)
    {
        var portions = Baskets.Is(spot) ? Get<Baskets>().Portions(player) : 1;
        return Goods.Of(Things(row).Where(thing => !IsExtra(thing.Chance)).Select(thing => thing.Item with { Count = thing.Item.Count * portions }));
    }

    /// <summary>What the hero finds on top of that this time: a herb yields some things only by chance.</summary>
    IEnumerable<ItemCount> Extras(GatherNpcConfig row)
    {
        (uint Loot, float Chance)[] slots = [(row.LootSlotId1, row.Probability1), (row.LootSlotId2, row.Probability2), (row.LootSlotId3, row.Probability3)];
        return [
            .. Things(row).Where(thing => IsExtra(thing.Chance) && World.Random.NextSingle() < thing.Chance).Select(thing => thing.Item),
            .. slots.Where(slot => !IsExtra(slot.Chance) || World.Random.NextSingle() < slot.Chance).SelectMany(slot => Loots.Yield((int)slot.Loot)),
        ];
    }

    static IEnumerable<(ItemCount Item, float Chance)> Things(GatherNpcConfig row) =>
        row.GatherItem.Zip(row.GatherItemNumber).Select((thing, i) => (new ItemCount((int)thing.First, (int)thing.Second), row.GatherItemProbability.ElementAtOrDefault(i)));

    static bool IsExtra(float chance) => chance is > 0 and < 1;

    /// <summary>Cuts the grass within the hero's swing. If his bag is full, everybody still sees him swing, but the grass stays.</summary>
    void Mow(Player player, CutGrassReq swing)
    {
        var (place, from, skill) = (player.Place, Spots.Stance(player, swing.x, swing.z), Mowing);
        Require(Spots.MayGather(player) && skill != null, GATHER_STATE_INVALID);
        var cut = place.Note<Plants>().Where(plant => plant.Value.Grass != 0 && Stands(place, plant.Value) && IsInSwing(plant.Value.At - from, swing.angle, skill)).ToList();
        var yield = cut.SelectMany(plant => Loots.Yield(DestructibleObjConfig.GetConfig((uint)plant.Value.Grass)?.LootId ?? 0));
        var reward = Goods.Of(yield.GroupBy(entry => entry.Item, (item, same) => new ItemCount(item, same.Sum(entry => entry.Count))));
        Require(World.IsKept || reward.IsNothing, Refusals.NotKept);

        var news = new CutGrassResp { uid = player.Uid, bagFull = !Get<Bags>().TryGive(player, reward) };
        if (!news.bagFull)
        {
            cut.ForEach(plant => Spots.Keep(place, plant.Value, hp: 0));
            news.grassIdList.AddRange(cut.Select(plant => plant.Key));
            news.dropList.AddRange(reward.Specs());
        }
        place.Tell(ServerPushId.SYNC_CUT_GRASS, news);
        if (news.grassIdList.Count > 0) Announce(new ResourceGathered(player, 0, reward.Items));
    }

    static bool IsInSwing(Vector2 way, float facing, SkillConfig skill)
    {
        var off = Math.Abs(Math.IEEERemainder(float.RadiansToDegrees(float.Atan2(way.X, way.Y)) - facing, 360));
        return way.Length() <= skill.CutGrassRadius + Leeway && (off <= skill.CutGrassAngle + AngleLeeway || way.Length() < Leeway);
    }

    void Pick(Player player, IntInfo id)
    {
        var spot = player.Place.Note<Plants>().GetValueOrDefault(id.value);
        var isGift = spot != null && Baskets.Is(spot);
        Require(isGift ? player is { IsReady: true, Hero.hp: > 0 } : Spots.MayGather(player), GATHER_STATE_INVALID);
        var row = spot == null ? null : GatherNpcConfig.GetConfig((uint)Herb(player, spot));
        Require(spot != null && row != null, GATHER_RES_NOT_EXISTS);
        Require(Vector2.Distance(player.Position, spot.At) <= row.EffectRadius + Leeway, GATHER_DISTANCE_ERROR);
        Require(row.RequireBuffId == 0 || Draughts.Works(player, row.RequireBuffId), GATHER_CONDITION_ERROR);
        var reward = Yield(player, spot, row);

        Get<Bags>().Give(player, reward);
        Get<Draughts>().Change(player, begins: row.PickAddBuffId);
        if (isGift) Get<Baskets>().Empty(player);
        else Spots.Keep(player.Place, spot, hp: 0);
        // The owner and his guests each find their own contents in the basket.
        foreach (var witness in player.Place.Witnesses.Where(witness => !isGift || witness.Raid.IsNeighborHome == player.Raid.IsNeighborHome))
            witness.Send(ClientRequestId.SCENE_PICK_HERB, id);
        Gathering.ShowGain(player, reward);
        // The extras drop on the ground, so a full bag doesn't keep the hero from picking the herb, and he can't pick it again for better luck.
        var extras = Extras(row).ToArray();
        Get<Loots>().Drop(player, extras, spot.At);
        Announce(new ResourceGathered(player, (int)row.Id, [.. reward.Items, .. extras]));
    }
}
