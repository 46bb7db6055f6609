using Jq.ConfigGen;
using Jq.Game;
using JqClient.ColliderSlot;
using JqClient.Constants;
using JqClient.Effect;
using JqClient.Engine;
using Mox.Effect;
using Mox.Engine;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Combat;

public sealed class EffectTests : IDisposable
{
    const uint Blood = 53700031, HeavyBlood = 53740001, Spark = 53740002, FireBurst = 53740003, WispBurst = 53740005, Puff = 53740008,
        FireBolt = 53740020, Arrow = 53740022, Flame = 53740024, Whirl = 53740042, Beam = 53740043, Aura = 53740044, HandGlow = 53740047;
    const uint CloudCreation = 53640001, WispCreation = 53640002, FanCreation = 53640003, Stray = 10702002;

    readonly Stage stage = new();
    readonly List<string> complaints = [];
    readonly PlayerUnit hero;
    ulong lastId = 100;

    public EffectTests()
    {
        Log.Written += Listen;
        LayerConstants.Register();
        new SceneObject("camera") { Tag = "MainCamera" }.AddComponent<Engine.Camera>();
        hero = stage.LoadedHero();
        // The hero comes with a guide arrow, which would be counted below.
        Effects.ClearAllCache();
    }

    static EffectMgr Effects => EffectMgr.Instance;
    static GameDataMgr Data => GameDataMgr.Instance;
    static EffectConfig Row(uint id) => EffectConfig.GetConfig(id)!;
    static EffectData[] Playing(uint id) => [.. BaseEffectMgr._effectList.Where(e => e.TemplateId == id)];

    void Listen(LogLevel level, string text, Exception? e) { if (level >= LogLevel.Warning) complaints.Add($"{text} {e}"); }

    public void Dispose()
    {
        Log.Written -= Listen;
        stage.Dispose();
        Assert.Empty(complaints);
    }

    /// <summary>An enemy with an empty body that can be hit, and that takes a limited number of effects.</summary>
    EnemyUnit Enemy(float x, float z)
    {
        var id = ++lastId;
        var enemy = stage.Place(new EnemyUnit(new ClientUnitData(id, "enemy") { Type = EntityType.Enemy, SubType = Stray }, new EnemyUnitStateMachine(id), 0));
        enemy.LocalPosition = new Vector3(x, 0, z);
        enemy.CheckHitCollider(true, false);
        return enemy;
    }

    EffectData On(BaseUnit unit, uint effect, float time = 0, float delay = 0) =>
        Effects.PlayEffectsForUnit(unit, effect, unit.LocalPosition, false, time, delay)!;

    void Preload(params uint[] ids)
    {
        foreach (var id in ids) Effects.CacheEffects(id, Vector3.Zero, false, 30);
        stage.Until(() => BaseEffectMgr.effectLayer!.Transform.ChildCount == 0);
    }

    void Create(uint creation, Vector3 from, Vector3 to, ulong target = 0, float time = 0) => FightManager.PlayCreation(
        new SceneCreationInfo { Id = 900, CreationId = creation, ParentId = hero.Pid, ParentPosition = from, Position = to, TargetId = target, Time = time });

    [Fact]
    public void Every_effect_with_a_template_plays_and_leaves_nothing_behind()
    {
        var rows = Enumerable.Range(0, EffectConfig.count).Select(ConfigLoader.GetEffectConfigByIndex)
            .Where(row => AssetStore.Has($"Res/Prefab/Effect/{row.PackageName}/{row.SrcName}.prefab")).ToArray();
        Assert.True(rows.Length > 30);
        var played = rows.Select(row => On(hero, row.Id, time: 0.5f)).ToArray();
        stage.Until(() => played.All(e => e.isPlayStartEffect));
        stage.Run(4);
        Assert.Empty(BaseEffectMgr._effectList);
        Assert.Empty(hero.EffectList.Intersect(played));
        Assert.All(played, e => Assert.True(e.alreadyAddCache, e.SelectRes));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 2)]
    public void A_delayed_shot_flies_by_the_clock_and_bursts_where_it_was_aimed(float height, float halfway)
    {
        Preload(FireBolt);
        var shot = Effects.CreateEffectData(FireBolt, Vector3.Zero, 1, EffectData.EFFECT_TO_POINT, new Vector3(10, 0, 0), 2, height, 0, 0)!;
        shot.SetDelayTime(0.2f);
        Effects.PlayEffectData(shot);
        stage.Run(0.18f);
        Assert.False(shot.IsShow);
        stage.Run(0.52f);
        Assert.True(Vector3.Distance(new Vector3(5, halfway, 0), shot.moveTarget!.Transform.Position) < 0.05f);
        stage.Run(0.56f);
        Assert.True(Vector3.Distance(new Vector3(10, 0, 0), Assert.Single(Playing(FireBurst)).startPos) < 0.001f);
        // The trail runs out before the carrier goes, and is whole again for the next shot.
        var trail = shot.moveTarget!.GetComponentInChildren<TrailRenderer>()!;
        stage.Run(0.3f);
        Assert.True(shot.alreadyAddCache && trail.Enabled && trail.Time > 0);
    }

    [Fact]
    public void A_reused_carrier_is_as_new_and_its_old_record_can_no_longer_reach_it()
    {
        Preload(HandGlow, HandGlow);
        var first = On(hero, HandGlow, time: -1);
        var carrier = first.moveTarget!;
        Assert.Equal(hero.ModelSlot!.handr, carrier.Transform.Parent);
        Effects.StopEffectAndSetCache(first);
        Assert.DoesNotContain(first, hero.EffectList);
        var second = Effects.PlayEffects(HandGlow, Vector3.One)!;
        Assert.Same(carrier, second.moveTarget);
        Effects.StopEffectAndSetCache(first);
        first.LocalPosition = Vector3.UnitX;
        Assert.True(carrier.ActiveInHierarchy);
        Assert.Equal((Vector3.One, Quaternion.Identity), (carrier.Transform.Position, carrier.Transform.Rotation));
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(2)]
    public void An_effect_stopped_while_loading_is_cached_only_once(float time)
    {
        var glow = On(hero, HandGlow, time);
        Effects.StopEffectAndSetCache(glow);
        stage.Run(1);
        Assert.Equal((1, 0), (BaseEffectMgr.cacheLayer!.Transform.ChildCount, BaseEffectMgr._effectList.Count));
    }

    [Fact]
    public void An_effect_stays_on_the_root_until_the_model_has_loaded()
    {
        hero.LoadModel(Stage.HeroModel, true);
        var glow = On(hero, HandGlow);
        Assert.Equal(hero.PlayerObj, glow.moveTarget!.Transform.Parent);
        stage.Until(() => hero.LoadComplete);
        Assert.Equal(hero.ModelSlot!.handr, glow.moveTarget.Transform.Parent);
    }

    public static TheoryData<string> WaysOut => ["time", "flag", "at once", "stop", "carrier", "target", "unit", "scene"];

    [Theory]
    [MemberData(nameof(WaysOut))]
    public void Slow_motion_and_blackout_are_undone_however_the_effect_ends(string way)
    {
        (Row(Aura).SlowFactor, Row(Aura).IsAllHide, Row(Aura).EffectCompleteId) = ([0.5f], true, Puff);
        var camera = Data.MainCamera!;
        var before = (camera.CullingMask, camera.Background);
        var enemy = Enemy(3, 0);
        var target = new SceneObject("target");
        var effect = way == "target"
            ? Effects.PlayUnitBindEffects(0, Aura, target.Transform, Vector3.One, 50, 0, 3, 0, 0)!
            : On(enemy, Aura, way == "time" ? 0.5f : way == "at once" ? 9999 : -1);
        stage.Until(() => effect is { LoadComplete: true, isPlayStartEffect: true });
        Assert.Equal((0.5f, 1 << LayerConstants.UltskillEffect), (Clock.TimeScale, camera.CullingMask));
        switch (way)
        {
            case "flag": effect.IsDestroy = true; break;
            case "at once": effect.DestroyNow = true; break;
            case "stop": Effects.StopEffectAndSetCache(effect); break;
            case "carrier": effect.moveTarget!.Destroy(); break;
            case "target": target.Destroy(); break;
            case "unit": enemy.DestroyUnit(false); break;
            case "scene": Effects.ClearAllCache(); break;
        }
        stage.Run(way == "time" ? 1.1f : 0.1f);
        Assert.Equal((1f, before), (Clock.TimeScale, (camera.CullingMask, camera.Background)));
        Assert.DoesNotContain(effect, enemy.EffectList);
        Assert.Empty(BaseEffectMgr.lastingList);
        Assert.Equal(way is "time" or "at once", Playing(Puff).Length == 1);
    }

    [Fact]
    public void Time_runs_again_when_the_last_slow_motion_ends_but_not_during_a_pause()
    {
        Row(EffectConfig.SlowMotion).SlowFactor = [0];
        var (brief, lasting) = (On(hero, EffectConfig.SlowMotion, 0.2f), On(hero, EffectConfig.SlowMotion, 0.6f));
        stage.Run(0.4f);
        Assert.True(brief.IsDestroy);
        Assert.Equal(0, Clock.TimeScale);
        stage.Run(0.4f);
        Assert.True(lasting.IsDestroy);
        Assert.Equal(1, Clock.TimeScale);

        Row(EffectConfig.SlowMotion).SlowFactor = [0.5f];
        On(hero, EffectConfig.SlowMotion, 0.2f);
        stage.Run(0.1f);
        Data.PauseGame(true);
        stage.Run(0.4f);
        Assert.Equal(0, Clock.TimeScale);
        Data.PauseGame(false);
        Assert.Equal((0.5f, 1f), (Clock.TimeScale, LocalTime.Instance.TimeScale));
        stage.Run(0.4f);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void A_hero_covered_in_another_material_still_blinks_visibly()
    {
        (Row(Aura).AddMaterial, Row(Aura).DeleteMainMaterial, Row(Aura).AddMaterialChangeTexture, Row(Aura).IsDeletMaterial) = ("rime", true, true, true);
        var renderers = hero.ModelSlot!.rendererList;
        var frost = On(hero, Aura, 5);
        stage.Until(() => renderers.TrueForAll(part => part.SharedMaterials is [{ Name: var name }] && name.StartsWith("rime", StringComparison.Ordinal)));
        hero.PlayAutoExpression();
        stage.Run(0.2f);
        Assert.All(renderers, part => Assert.Equal(part is Patch, part.SharedMaterials[0].MainTexture != null));
        Effects.StopEffectAndSetCache(frost);
        stage.Run(0.1f);
        Assert.All(renderers, part => Assert.DoesNotContain("rime", part.SharedMaterials[0].Name, StringComparison.Ordinal));
    }

    [Fact]
    public void A_frozen_body_keeps_its_rime_when_a_shorter_frost_ends()
    {
        const uint Frozen = 53705302, Frost = 53760003;
        bool IsRimed() => hero.SkinMeshRenders.Exists(part => Array.Exists(part.SharedMaterials, material => material?.Name == "rime_clone"));
        On(hero, Frozen);
        On(hero, Frost);
        stage.Until(IsRimed);
        stage.Run(2);
        Assert.Empty(Playing(Frost));
        Assert.True(IsRimed());
        stage.Run(3);
        Assert.False(IsRimed());
    }

    [Fact]
    public void Short_effects_on_a_unit_are_limited_in_number()
    {
        var enemy = Enemy(3, 0);
        Assert.Equal(8, Enumerable.Range(0, 12).Count(_ => On(enemy, Blood, 5) != null));
        Assert.NotNull(On(enemy, Blood, 5.1f));
        Assert.NotNull(On(enemy, FireBurst));
        Assert.Equal(12, Enumerable.Range(0, 12).Count(_ => On(hero, Blood) != null));
        enemy.canDestroyEffectList![0].DestroyNow = true;
        stage.Run(0.3f);
        Assert.NotNull(On(enemy, Blood));
        Assert.Null(On(enemy, Blood));
    }

    [Fact]
    public void A_shots_shadow_stays_on_the_ground()
    {
        var shot = Effects.PlayParabolaMoveEffects(FireBolt, new Vector3(0, 1.5f, 0), 1, 0, new Vector3(0, 1, 9), 2)!;
        stage.Until(() => shot.LoadComplete);
        stage.Run(0.4f);
        var (shade, body) = (shot.bulletShadow!.Transform.Position, shot.LocalPosition);
        Assert.True(body.Y > 1 && shade.Y < 0.1f);
        Assert.Equal(body.Z, shade.Z, 0.5f);
    }

    [Theory]
    [InlineData(0, 1, HeavyBlood)]
    [InlineData(1, 1, Spark)]
    [InlineData(2, 0, Blood)]
    [InlineData(3, 2, Blood)]
    public void Material_variants_count_from_one_and_size_variants_from_zero(uint material, uint size, uint expected)
    {
        (Row(Blood).MaterialEffect, Row(Blood).SizeRes) = ([Spark, 0], [0, HeavyBlood]);
        var data = Effects.CreateCreationEffects(0, Blood, Vector3.Zero, false, 0, 0)!;
        (data.TriggerHitType, data.ModelSizeType) = (material, size);
        Assert.Equal(expected, Effects.PlayEffectData(data)!.TemplateId);
    }

    [Fact]
    public void Another_players_effect_is_cached_separately_and_thinned_only_once()
    {
        var visitor = stage.LoadedHero(8);
        var rates = Enumerable.Range(0, 4).Select(_ =>
        {
            var aura = On(visitor, Aura, -1);
            stage.Until(() => aura.LoadComplete);
            var rate = aura.ChildParticle!.Max(p => p.Rate);
            Effects.StopEffectAndSetCache(aura);
            return rate;
        }).ToArray();
        Assert.True(rates[1] < rates[0] && rates[1] == rates[3]);
        // The effect is still fading when the visitor leaves.
        On(visitor, Aura, 1);
        stage.Run(0.2f);
        visitor.DestroyUnit(false);
        stage.Run(3);
        Assert.False(On(hero, Aura).LoadComplete);
    }

    [Fact]
    public void Another_players_club_does_not_shake_the_camera()
    {
        const uint Pound = 53750005;
        var visitor = stage.LoadedHero(8);
        Assert.NotEqual(0u, Row(On(hero, Pound).TemplateId).CameraShakeId);
        var (own, others) = (Row(Pound), Row(On(visitor, Pound).TemplateId));
        Assert.Equal((own.SrcName, 0u), (others.SrcName, others.CameraShakeId));
    }

    [Theory]
    [InlineData(1, 99, 99)]
    [InlineData(1, 500, 100)]
    [InlineData(2, 6, 4)]
    [InlineData(2, 15, 7.5f)]
    [InlineData(2, 100, 14)]
    [InlineData(3, 200, 4.54f)]
    public void Particle_counts_are_reduced_according_to_their_level(int level, float count, float expected) =>
        Assert.Equal(expected, SetParticleSize.GetNewCount(count, level), 0.001f);

    [Fact]
    public void Child_effects_start_after_their_delays_and_end_with_their_buff()
    {
        Row(Aura).DelayEffect = $"0.5,{HandGlow};1,{Puff};";
        var aura = Effects.PlayEffectsForBuffId(hero.Pid, new BuffViewData { Id = 77 }, Aura, Vector3.Zero, 20, 0);
        FightManager.InsertBuffEffect(77, hero.Pid, aura);
        stage.Run(0.8f);
        Assert.Equal([true, true, false], FightManager.GetBuffEffects(77, hero.Pid)!.Select(e => e.IsShow));
        FightManager.RemoveBuffEffect(hero.Pid, 77);
        stage.Run(1);
        Assert.Empty(BaseEffectMgr._effectList);
    }

    [Fact]
    public void A_cloud_reports_every_unit_inside_it_at_intervals_except_its_caster()
    {
        var (inside, outside) = (Enemy(1, 0), Enemy(4, 0));
        Create(CloudCreation, Vector3.Zero, Vector3.Zero);
        stage.Run(2.1f);
        Assert.Equal([inside.Pid, inside.Pid, inside.Pid], Data.AskCreationTouchPlayerHitIdList);
        Assert.Empty(outside.CreationHits);
        stage.Run(4);
        Assert.Null(Data.GetCreationUnit(900));
        Assert.Empty(inside.CreationHits);
        Assert.Empty(hero.ClientData.creationConfigToInstanceDict);
        Assert.Empty(hero.ClientData.skillToCreationDict);
    }

    [Fact]
    public void A_removed_creation_stops_emitting_and_hits_nobody()
    {
        Create(CloudCreation, Vector3.Zero, Vector3.Zero);
        var cloud = Data.GetCreationUnit(900)![0];
        stage.Run(0.5f);
        Data.RemoveCreationUnit(900);
        Enemy(1, 0);
        stage.Run(0.2f);
        Assert.DoesNotContain(cloud.ChildParticle!, p => p.IsEmitting);
        Assert.Empty(Data.AskCreationTouchPlayerHitIdList);
    }

    [Fact]
    public void A_wisp_hunts_down_a_moving_victim_and_bursts_once()
    {
        var enemy = Enemy(0, 6);
        Create(WispCreation, Vector3.UnitY, new Vector3(0, 1, 6), enemy.Pid, time: 4);
        stage.Run(0.4f);
        enemy.LocalPosition = new Vector3(5, 0, 0);
        stage.Until(() => Data.AskCreationTouchPlayerHitIdList.Count > 0);
        stage.Run(0.2f);
        Assert.Equal([enemy.Pid], Data.AskCreationTouchPlayerHitIdList);
        Assert.Single(Playing(WispBurst));
    }

    [Fact]
    public void A_fans_flames_spread_out_at_even_angles()
    {
        var ahead = Enemy(0, 4);
        Create(FanCreation, Vector3.Zero, new Vector3(0, 0, 6));
        Assert.Equal([-24, 0, 24], Playing(Flame).Select(e => MathF.Round(Angles.Heading(e.targetPos!.Value))));
        stage.Run(1.2f);
        Assert.Equal([ahead.Pid], Data.AskCreationTouchPlayerHitIdList);
    }

    [Fact]
    public void A_polled_shot_passes_through_units_and_ends_on_a_rock_without_its_final_effect()
    {
        (Row(Arrow).TriggerType, Row(Arrow).TriggerEffectId, Row(Arrow).EffectCompleteId) = (1, [Spark], Puff);
        Preload(Arrow);
        Enemy(0, 3);
        var rock = new SceneObject("rock") { Layer = LayerConstants.Decoration };
        rock.Transform.Position = new Vector3(0, 1, 7);
        rock.AddComponent<BoxCollider>();
        Effects.PlayEffectData(Effects.CreateEffectData(Arrow, Vector3.UnitY, 1, EffectData.EFFECT_TO_POINT, new Vector3(0, 1, 10), 3, 0, 0, hero.Pid));
        stage.Until(() => Playing(Spark).Length > 0);
        Assert.InRange(Playing(Spark)[0].startPos.Z, 6, 6.5f);
        stage.Run(0.6f);
        Assert.Empty(Playing(Arrow).Concat(Playing(Puff)));
    }

    [Fact]
    public void A_shield_counts_as_its_bearer_and_is_switched_off_with_him()
    {
        (Row(Flame).TriggerType, Row(Flame).AddUserNameId) = (EffectData.EFFECT_TRIGGER_USER_BULLET_TYPE, true);
        var shield = On(hero, Flame, 9);
        stage.Until(() => shield.LoadComplete);
        Assert.Equal((hero.Pid, ColliderType.PLAYER, true), (shield.UserName!.info.pid, shield.UserName.info.type, shield.UserName.info.reduceHurt));
        hero.CheckHitCollider(false, true);
        Assert.False(shield.UserCollider!.Enabled);
    }

    [Fact]
    public void A_beam_joins_two_units_and_ends_when_one_leaves()
    {
        var enemy = Enemy(4, 0);
        var beam = Effects.CreateCreationEffects(hero.Pid, Beam, Vector3.Zero, false, 9999, 0)!;
        (beam.ChainCasterId, beam.ChainHurterId, beam.ChainHurterBone) = (enemy.Pid, hero.Pid, "head");
        Effects.PlayEffectData(beam);
        stage.Run(0.3f);
        Assert.True(Vector3.Distance(hero.ModelSlot!.head!.Position, beam.moveTarget!.Transform.ToWorld(Vector3.UnitZ)) < 0.05f);
        enemy.DestroyUnit(false);
        stage.Run(0.1f);
        Assert.True(beam.alreadyAddCache);
    }

    [Fact]
    public void A_whirl_leaves_afterimages_that_vanish_when_it_is_interrupted()
    {
        BaseFightManager.InsertActionEffect(5, hero.Pid, On(hero, Whirl));
        stage.Until(() => ModleMotionBlurBakeMesh.Instance.effectList.Count > 0);
        var copies = ModleMotionBlurBakeMesh.Instance.effectList[0].cloneRenders.ToArray();
        stage.Run(0.1f);
        Assert.NotEmpty(copies);
        Assert.All(copies, copy => Assert.InRange(copy.Fading!.Color.A, 0.01f, 0.5f));
        BaseFightManager.RemoveActionEffect(hero.Pid, 5, timeOver: false);
        stage.Run(0.1f);
        Assert.DoesNotContain(copies, copy => copy.Render.Alive());
    }

    [Fact]
    public void Running_effects_allocate_nothing()
    {
        var enemy = Enemy(1, 0);
        foreach (var id in (uint[])[Aura, HandGlow, EffectConfig.EnemyFindTarget]) On(hero, id, 100);
        Effects.PlayParabolaMoveEffects(FireBolt, Vector3.Zero, 100, 0, Vector3.One * 9, 2);
        Effects.PlayUnitBindEffects(0, Arrow, enemy.PlayerObj, Vector3.One * 9, 100, 0, 3, 0, 0);
        stage.Run(3);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Effects.LateStep();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
