using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The recipes that a player has spent points on.</summary>
sealed class LearnedRecipes
{
    public HashSet<int> Ids { get; set; } = [];
}

sealed record RecipeLearned(Player Player, int Recipe);

sealed record ItemMade(Player Player, int Item, int Count);

/// <summary>
/// Levels bring points, points buy recipes, and recipes make things. A recipe that costs no points is known as soon as the hero reaches its level.
/// </summary>
sealed class Recipes : Feature
{
    /// <summary>The numbers that say what a request wants. The answer carries the same number, but crafting is answered only with the changed bag.</summary>
    const int Learn = 1, Make = 2, Forget = 3, TellOfNew = 4;

    const uint ByLevel = 1;
    const int MostNames = 2;

    static IEnumerable<BlueprintConfig> All => Enumerable.Range(0, BlueprintConfig.count).Select(ConfigLoader.GetBlueprintConfigByIndex);

    public override void Start()
    {
        On<ItemReq>(ClientRequestId.BLUEPRINT_OPT, Handle);
        Listen<LevelGained>(gain => Reward(gain.Player, gain.Level));
    }

    public override void FillLogin(Player player, LoginResponse reply)
    {
        reply.userBluePrints.AddRange(Known(player));
        reply.profile!.bluePrintPoint = Points(player);
    }

    public static bool Knows(Player player, BlueprintConfig recipe) =>
        recipe.IsLearned != 0 || Learned(player).Contains((int)recipe.Id) || IsFree(recipe) && player.Hero.level >= recipe.UnlockNum;

    static bool IsFree(BlueprintConfig recipe) => recipe is { UnlockType: ByLevel, Points: 0 };
    static HashSet<int> Learned(Player player) => player.Account.Saved<LearnedRecipes>().Ids;
    static IEnumerable<int> Known(Player player) => All.Where(recipe => Knows(player, recipe)).Select(recipe => (int)recipe.Id);

    static int Points(Player player) =>
        Jobs.AtLevel(player.Hero, job => job.Points) - Learned(player).Sum(id => (int?)BlueprintConfig.GetConfig((uint)id)?.Points ?? 0);

    void Handle(Player player, ItemReq request)
    {
        Require(request.item is { itemCount: Learn or Make or Forget }, INVALID_REQUEST_DATA);
        if (request.item.itemCount == Forget) ForgetAll(player);
        else if (BlueprintConfig.GetConfig((uint)request.item.itemId) is not { IsShow: true } recipe) throw new Refusal(CONFIG_NOT_EXIST);
        else if (request.item.itemCount == Learn) LearnOne(player, recipe);
        else MakeOne(player, recipe);
    }

    void LearnOne(Player player, BlueprintConfig recipe)
    {
        Require(!Knows(player, recipe), BLUEPRINT_ALREADY_UNLOCKED);
        Require(recipe.UnlockType == ByLevel, BLUEPRINT_IS_LOCK);
        Require(player.Hero.level >= recipe.UnlockNum, LEVEL_TOO_LOW);
        Require(Points(player) >= recipe.Points, BLUEPRINT_POINT_NOT_ENOUGH);
        Learned(player).Add((int)recipe.Id);
        TellPoints(player);
        Answer(player, Learn, [(int)recipe.Id]);
        Announce(new RecipeLearned(player, (int)recipe.Id));
    }

    void MakeOne(Player player, BlueprintConfig recipe)
    {
        Require(Knows(player, recipe), BLUEPRINT_IS_LOCK);
        Require(player.Hero.hp > 0, HERO_IS_DEAD);
        Require(!Get<Furnishings>().HasAll(player, (int)recipe.ProductId), FURNITURE_NUM_LIMIT);
        var materials = Goods.Of(recipe.Raw.Zip(recipe.Num, (item, count) => new ItemCount((int)item, (int)count)));
        var (product, count) = ((int)recipe.ProductId, Math.Max(1, (int)recipe.ProductNum));
        Get<Bags>().Trade(player, materials, Goods.Of(product, count));
        Announce(new ItemMade(player, product, count));
    }

    /// <summary>Forgets all recipes that were bought with points, and gives the points back.</summary>
    void ForgetAll(Player player)
    {
        Require(Learned(player).Count > 0, BLUEPRINT_IS_LOCK);
        Get<Bags>().Pay(player, new Goods { Gold = GameConfig.ResetBlueprintCost });
        Learned(player).Clear();
        TellPoints(player);
        Answer(player, Forget, Known(player));
    }

    static void Reward(Player player, int level)
    {
        TellPoints(player);
        var fresh = All.Where(recipe => IsFree(recipe) && recipe is { IsShow: true, IsLearned: 0 } && recipe.UnlockNum == level).Select(recipe => (int)recipe.Id).ToList();
        if (fresh.Count == 0) return;
        Answer(player, Learn, fresh);
        // The level-up notice only says how many recipes are new. A few are also named; a longer list would cover the view.
        if (fresh.Count <= MostNames) Answer(player, TellOfNew, fresh);
    }

    static void TellPoints(Player player) => player.Send(ServerPushId.BLUEPRINT_POINT_INFO, new IntInfo { value = Points(player) });

    static void Answer(Player player, int action, IEnumerable<int> recipes)
    {
        var answer = new UserBluePrintsResp { actionType = action };
        answer.bluePrintsIdList.AddRange(recipes);
        player.Send(ClientRequestId.BLUEPRINT_OPT, answer);
    }
}
