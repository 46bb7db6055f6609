namespace Mox.Engine;

// Decides whether an effect plays at all, and which of its variants.
public sealed partial class EffectMgr
{
    internal override bool PlayeffectBefore(EffectData data)
    {
        if (RowOf(data) is not { } row || IsTooSlightForChat(data, row)) return false;
        data.SelectRes = data.NormalRes;
        FightManager.CheckNoPlayForMaxEffect(data);
        var unit = UnitOf(data.BindUnitId);
        // A pet's effects count as its master's.
        var source = unit is { ClientData.OwnerId: not 0 and var owner } ? UnitOf(owner) : unit;
        if (unit != null)
        {
            if (!HasRoomOn(unit, data)) return false;
            if (unit.ModelCfg is { } model) data.ModelSizeType = model.BodySize;
            if (unit is EnemyUnit { IsMinion: true }) Switch(data, ref row, row.MinionEffectId);
            if (row.ViewModel == EffectData.EFFECT_ONLY_ME_VIEW && source?.Pid != Data.myId) return false;
        }
        if (IsTooFar(data, row)) return false;
        ChooseVariant(data, ref row, source);
        if (data.IsToLand) data.startPos += Vector3.UnitY * EffectData.TO_LAND_Y_OFFSET;
        if (row.IsModel) data.NoSetLayerAndTag = true;
        if (data.noPlayForMax && !data.EmptyRes && unit?.canDestroyEffectList is { } counted)
        {
            data.needCheckCanDestroyCount = true;
            counted.Add(data);
        }
        return true;
    }

    static bool IsTooSlightForChat(EffectData data, EffectConfig row) =>
        Data.InSimpleChatMode && data.allTime >= 0 && data.allTime <= GameConfig.SimpleChatEffectThreshold
        && row.EffectCompleteId == 0 && string.IsNullOrEmpty(row.DelayEffect) && row.BankName != "UI";

    static bool HasRoomOn(BaseUnit unit, EffectData data)
    {
        var isFull = data.noPlayForMax && !data.EmptyRes && unit.canDestroyEffectList?.Count >= unit.playEffectMax;
        if (!unit.modelHideForMax && !isFull) return true;
        if (data.TemplateId == Data.debugEffectId)
            LogUtils.Debug($"the effect {data.TemplateId} isn't played: unit {unit.Pid}",
                unit.modelHideForMax ? "is hidden" : $"has {unit.canDestroyEffectList?.Count} effects, and {unit.playEffectMax} are allowed");
        return false;
    }

    /// <summary>Whether the effect is too far away to be seen. An effect that is only being preloaded isn't anywhere yet.</summary>
    static bool IsTooFar(EffectData data, EffectConfig row) =>
        row.ViewDistance != 0 && !data.loadCompleteToCache && Data.myPlayerUnit is { CanUseRes: true } me
        && BaseUnitUtils.GetXZDistance(me.LocalPosition, data.startPos) > row.ViewDistance;

    static void ChooseVariant(EffectData data, ref EffectConfig row, BaseUnit? source)
    {
        // The lists of variants are indexed by material, ground and weather, which count from 1, and by size, which counts from 0.
        Switch(data, ref row, At(row.MaterialEffect, data.TriggerHitType - 1));
        // The ground is checked before the weather, since the floor of a house stays dry.
        if (row.GroundMaterialEffect.Length > 0) Switch(data, ref row, At(row.GroundMaterialEffect, BuildingManager.Instance.GroundAt(data.startPos) - 1));
        Switch(data, ref row, At(row.WeatherEffect, (uint)Data.currentWeatherType - 1));
        Switch(data, ref row, At(row.SizeRes, data.ModelSizeType));
        if (source == null) return;
        if (IsOtherPlayer(source) && !Switch(data, ref row, row.OtherPlayerEffectId)) Rename(data, row.OtherPlayerEffectName);
        Rename(data, row.CampPlayerEffectName);
        Switch(data, ref row, row.CampPlayerEffectId);

        static uint At(uint[] ids, uint index) => index < ids.Length ? ids[index] : 0;
    }

    static bool IsOtherPlayer(BaseUnit? unit) => unit is { ClientData.Type: EntityType.Player } && unit.Pid != Data.myId;

    static bool Switch(EffectData data, ref EffectConfig row, uint variantId)
    {
        if (variantId == 0 || EffectConfig.GetConfig(variantId) is not { } variant) return false;
        row = variant;
        (data.SelectRes, data.NormalRes, data.PackageUrl, data.TemplateId) = (row.SrcName, row.SrcName, row.PackageName, row.Id);
        return true;
    }

    static void Rename(EffectData data, string? asset)
    {
        if (!string.IsNullOrEmpty(asset)) data.SelectRes = data.NormalRes = asset;
    }
}
