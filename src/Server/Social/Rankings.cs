using System;
using System.Linq;
using common;
using Mox.Network;
using response;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class DuelRecord
{
    public int Won { get; set; }
}

/// <summary>All accounts by level, by strength, and by the heroes they have beaten.</summary>
sealed class Rankings : Feature
{
    const int Shown = 50;

    /// <summary>By the type of ranking, which counts from 1.</summary>
    static readonly Func<Account, int>[] Measures = [account => account.Hero.level, account => Strength(account.Hero), account => account.Saved<DuelRecord>().Won];

    public override void Start()
    {
        On<IntInfo>(ClientRequestId.LOCAL_RANKING, Answer);
        Listen<HeroDied>(death =>
        {
            if (death.Killer != death.Player.Uid && World.FindAccount(death.Killer) is { } winner) winner.Saved<DuelRecord>().Won++;
        });
    }

    static int Strength(UserHero hero) =>
        Jobs.AtLevel(hero, job => job.Attack) + Jobs.AtLevel(hero, job => job.Defence) + Outfit.Sum(hero, piece => (int)piece.Attack + (int)piece.Defence);

    void Answer(Player player, IntInfo request)
    {
        var measure = Measures.ElementAtOrDefault(request.value - 1) ?? throw new Refusal(INVALID_REQUEST_DATA);
        var ranked = World.Store.Accounts.OrderByDescending(measure).ThenByDescending(account => (account.Hero.level, account.Hero.heroExp, -account.Uid)).ToList();
        var ranking = new RankingResp { type = request.value, total = ranked.Count, ownRank = ranked.IndexOf(player.Account) + 1 };
        ranking.players.AddRange(ranked.Take(Shown).Select(account =>
            new RankedPlayer { uid = account.Uid, name = account.Name, clanName = Get<Clans>().Of(account.Uid)?.Name ?? "", value = measure(account) }));
        player.Send(ClientRequestId.LOCAL_RANKING, ranking);
    }
}
