using JqClient.Weapon;
using Mox.Share;

namespace Nerrin.Client.Tests.Units;

public sealed class LoadingTests : IDisposable
{
    const uint Zombie = 3001, NoSuchRow = 4711;

    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_model_requested_twice_is_complete_and_exists_only_once()
    {
        // From now on the model comes from the cache, in the same frames in every run.
        stage.Figure(Stage.HeroModel).DestroyUnit(true);
        for (var framesBetween = 0; framesBetween < 12; framesBetween++)
        {
            var hero = Stage.Player(9);
            hero.LoadModel(Stage.HeroModel, true);
            stage.Run(framesBetween * 0.02f);
            hero.LoadModel(NoSuchRow, true);
            stage.Load(hero, Stage.HeroModel);
            stage.Run(0.3f);
            Assert.Equal(hero.ModelSlot!.handr, hero.weaponObj!.Transform.Parent);
            Assert.Single(hero.PlayerObj.Object.GetComponentsInChildren<ModelSlot>(true));
            Assert.Equal(2, Scenes.FindAll<ItemSlot>(includeInactive: true).Count(slot => !slot.Object.IsAsset));
            hero.DestroyUnit(true);
        }
    }

    [Fact]
    public void A_crown_appears_and_disappears_with_its_jewel()
    {
        var hero = stage.Figure(Stage.HeroModel);
        bool Shines() => hero.ModelBox!.GetComponentsInChildren<Renderer>(includeInactive: false).Exists(part => part.Name == "barrow crown Glow");
        Assert.False(Shines());
        hero.ModelSlot!.activeSkinnedMeshRenderer("barrow crown", "");
        Assert.True(Shines());
    }

    [Theory]
    [InlineData(5301)]
    [InlineData(5302)]
    public void A_dead_bodys_metal_and_shield_fade_with_it(uint model)
    {
        var body = stage.Figure(model);
        body.SwitchToAlphaShader(true);
        body.SetModelAlpha(0.5f);
        Assert.All(body.ModelBox!.GetComponentsInChildren<Renderer>(includeInactive: false),
            part => Assert.All(part.SharedMaterials, material => Assert.Equal((part.Name, 0.5f), (part.Name, material.Color.A))));
    }

    [Fact]
    public void The_heros_outline_does_not_show_through_a_guards_shield()
    {
        Assert.All(stage.Figure(5302).ModelBox!.GetComponentsInChildren<Renderer>(includeInactive: false), part => Assert.True(part.HidesAll, part.Name));
    }

    [Fact]
    public void A_hero_whose_model_lacks_his_colours_wears_the_plain_parts()
    {
        const ulong Visitor = 2;
        var parts = stage.LoadedHero(Visitor).ModelSlot!.rendererList;
        parts.RemoveAll(part => part.Name.EndsWith(" 2", StringComparison.Ordinal));
        new common.UserHero { heroId = 1, userId = (long)Visitor }.RefreshAllEquipMesh(Visitor);
        Assert.Equal(["body", "hair"], parts.Where(part => part.Object.ActiveSelf).Select(part => part.Name).Intersect(["body", "hair"]).Order());
    }

    [Fact]
    public void A_dye_stays_on_the_clothes_that_were_dyed()
    {
        var parts = stage.Figure(Stage.HeroModel).ModelSlot!;
        var boots = parts.rendererList.Single(part => part.Name == "fur boots");
        Color Shade() => boots.MaterialsInUse()[0].Color;
        var plain = Shade();

        parts.activeSkinnedMeshRenderer("fur boots", "berry_dye.mat");
        // The colour is taken back before its material has loaded.
        parts.activeSkinnedMeshRenderer("fur boots", "");
        stage.Run(0.5f);
        Assert.Equal(plain, Shade());

        parts.activeSkinnedMeshRenderer("fur boots", "berry_dye.mat");
        stage.Until(() => Shade() != plain);
        parts.changeSkinnedMeshRenderer("fur boots", "fur boots", "");
        Assert.Equal(plain, Shade());
    }

    [Theory]
    [InlineData("", "berry_dye.mat", false)]
    [InlineData("", "berry_dye.mat", true)]
    [InlineData("berry_dye.mat", "", false)]
    [InlineData("berry_dye.mat", "", true)]
    public void Boots_keep_their_colour_when_a_shade_draught_wears_off(string before, string after, bool changesInTheShade)
    {
        var hero = stage.Figure(Stage.HeroModel);
        var boots = hero.ModelSlot!.rendererList.Single(part => part.Name == "fur boots");
        (float, float, float) Shade() => boots.MaterialsInUse()[0].Color is var colour ? (colour.R, colour.G, colour.B) : default;
        void Wear(string dye)
        {
            hero.ModelSlot.activeSkinnedMeshRenderer("fur boots", dye);
            stage.Run(1);
        }
        // The hero's look is recorded with the boots that he is wearing at first.
        Wear(before);
        hero.RecordShader();

        if (!changesInTheShade) Wear(after);
        hero.MakeTransparent();
        hero.SetModelAlpha(0.5f);
        if (changesInTheShade) Wear(after);
        var worn = Shade();
        Assert.Equal(0.5f, boots.MaterialsInUse()[0].Color.A, 0.01f);
        Mox.Effect.UnitLooks.MakeOpaque(hero);
        Assert.Equal((worn, 1), (Shade(), boots.MaterialsInUse()[0].Color.A));
        Wear(before);
        Assert.NotEqual(worn, Shade());
    }

    [Fact]
    public void Requesting_the_same_model_keeps_it_and_another_replaces_it_until_it_is_reset()
    {
        var unit = stage.Figure(Zombie);
        var (first, loads, firstLoads) = (unit.ModelBox, 0, 0);
        unit.OnLoadCompleteHandler += (_, _) => loads++;
        unit.OnFirstLoadCompleteHandler += (_, _) => firstLoads++;
        stage.Load(unit, Zombie);
        Assert.Equal((first, 1, 1), (unit.ModelBox, loads, firstLoads));

        stage.Load(unit, Stage.HeroModel);
        Assert.Equal((false, 2, 1, 2), (first.Alive(), loads, firstLoads, unit.ItemSlotList.Count));

        unit.ResetChangeModel();
        stage.Until(() => unit.LoadComplete);
        Assert.Equal((Zombie, 0), (unit.GeneralModelId, unit.ItemSlotList.Count));
    }

    [Fact]
    public void A_unit_hidden_on_load_can_be_neither_seen_nor_hit_until_it_is_shown()
    {
        var hero = Stage.Player(9);
        hero.HideOnLoad = true;
        stage.Load(hero, Stage.HeroModel);
        Assert.False(hero.HitCollider.Enabled || hero.weaponObj!.ActiveInHierarchy || hero.SkinMeshRenders.Any(r => r.Enabled));
        hero.HideOrShowAllRender(true, true, false);
        hero.SpawnActionComplete();
        Assert.True(hero.HitCollider.Enabled && hero.weaponObj!.ActiveInHierarchy && hero.SkinMeshRenders.All(r => r.Enabled));
    }

    [Fact]
    public void Units_with_the_same_model_have_their_own_materials()
    {
        var (one, other) = (stage.Figure(Zombie), stage.Figure(Zombie));
        Assert.NotSame(one.SkinMeshRenders[0].SharedMaterials[0], other.SkinMeshRenders[0].SharedMaterials[0]);
    }
}
