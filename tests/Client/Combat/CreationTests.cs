using JqClient.Engine;
using Mox.Engine;
using Mox.Share;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combat;

public sealed class CreationTests : PlayedTests
{
    const uint Hollow = 23000201, Home = 23000001, FlameFan = 51940018, Beam = 53740043, Burning = 53740045;
    const int Sentry = 10702001, Shaman = 10702005;

    [Fact]
    public void Flames_set_an_enemy_alight_and_break_a_keg_a_boss_draws_a_beam_and_leaving_ends_it_all()
    {
        game.WalkIn();
        game.TravelTo(Hollow);
        game.Until("enemies", () => Data.playerUnits.GetEnemyByCfgId(Sentry)?.CanUseRes == true && Data.playerUnits.GetEnemyByCfgId(Shaman)?.CanUseRes == true);
        game.Play(3);
        var (hero, sentry, shaman) = (Data.myPlayerUnit!, (BaseUnit)Data.playerUnits.GetEnemyByCfgId(Sentry)!, (BaseUnit)Data.playerUnits.GetEnemyByCfgId(Shaman)!);
        var keg = Scenes.Find("Breakables/keg")!.GetComponent<BreakableObjects>()!;
        hero.LocalPosition = hero.ServerSyncPosition = keg.Transform.Position - Vector3.UnitZ * 3;
        hero.SetFacing(0);
        sentry.LocalPosition = hero.LocalPosition + new Vector3(1.3f, 0, 2.5f);
        FightManager.ClientCastSkill(hero.Pid, FlameFan, hero.LocalEulerAngles, hero.LocalPosition, false, 1, false);
        game.Until("a burning enemy", () => sentry.EffectList.Exists(e => e.TemplateId == Burning), 3);
        game.Until("a broken keg", () => keg.broken, 1);

        shaman.LocalPosition = hero.LocalPosition + Vector3.UnitX * 3;
        shaman.SetAttacker(hero);
        game.Until("a beam", () => shaman.EffectList.Exists(e => e is { TemplateId: Beam, isPlayStartEffect: true }));

        var running = BaseEffectMgr._effectList.Concat(BaseEffectMgr.lastingList).ToArray();
        game.TravelTo(Home);
        Assert.All(running, effect => Assert.True(effect.IsDestroy && effect.moveTarget == null));
        Assert.Equal(0, FightManager._objEffectDict.Count);
    }
}
