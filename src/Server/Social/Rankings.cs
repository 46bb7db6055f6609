using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Ranks all accounts by level, by strength, by heroes beaten, and by victories over the rival in the ring.</summary>
sealed class Rankings : Feature
{
    const int Shown = 50;

    /// <summary>The values to rank by. The type in a request starts at 1.</summary>
    static readonly Func<Card, int>[] Measures = [card => card.Level, card => card.Strength, card => card.Won];

    public override void Start() => On<IntInfo>(ClientRequestId.LOCAL_RANKING, Answer);

    public override void FillCard(Account account, Card card) => (card.Strength, card.Won) = (Strength(account.Hero), account.Saved<DuelRecord>().Won);

    static int Strength(UserHero hero)
    {
        float Stat(Func<JobStateConfig, uint[]> byLevel, Func<EquipConfig, float> bonus) => Jobs.AtLevel(hero, byLevel) + Outfit.Sum(hero, bonus);
        return (int)HeroStrength.Of((int)Stat(job => job.HpMax, piece => piece.Hp), Stat(job => job.Attack, piece => piece.Attack),
            Stat(job => job.MagicAttack, piece => piece.MagicAttack), Stat(job => job.Defence, piece => piece.Defence),
            Stat(job => job.MagicDefence, piece => piece.MagicDefence));
    }

    void Answer(Player player, IntInfo request)
    {
        var measure = Measures.ElementAtOrDefault(request.value - 1) ?? throw new Refusal(INVALID_REQUEST_DATA);
        var ranked = World.Store.Cards.Where(card => card.Uid != Neighbors.Mara).OrderByDescending(measure).ThenByDescending(card => (card.Level, card.Exp, -card.Uid)).ToList();
        var ranking = new RankingResp { type = request.value, total = ranked.Count, ownRank = ranked.FindIndex(card => card.Uid == player.Uid) + 1 };
        ranking.players.AddRange(ranked.Take(Shown).Select(card =>
            new RankedPlayer { uid = card.Uid, name = card.Name, clanName = Get<Clans>().Of(card.Uid)?.Name ?? "", value = measure(card) }));
        player.Send(ClientRequestId.LOCAL_RANKING, ranking);
    }
}
