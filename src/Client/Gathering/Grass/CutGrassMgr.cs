using Mox.CutGrass;

namespace Mox.Manager;

/// <summary>The patches of tall grass in the scene, and the cuts that the server reports.</summary>
public sealed class CutGrassMgr : Singleton<CutGrassMgr>
{
    const int Added = 1;

    readonly Dictionary<int, CutGrassRes> _resDic = [];
    /// <summary>Cuts that have begun but haven't reached the grass yet.</summary>
    readonly List<Coroutine> cuts = [];
    int _resTotalCount, _loadedResCount;

    public CutGrassRes? GetCutGrassResByGlobalId(int globalId) => _resDic.GetValueOrDefault(globalId);

    /// <summary>The tool for cutting grass, which every hero has.</summary>
    public ItemConfig? GetCutGrassWeaponItemCfg() => ItemConfig.GetConfig((uint)GameConfig.CutGrassWeapon);

    public SkillConfig? GetCutGrassSkillCfg() =>
        GetCutGrassWeaponItemCfg() is { } item && EquipConfig.GetConfig(item.RelatedId) is { } blade
            ? SkillConfig.GetConfig(blade.CutGrassSkillId) : null;

    public void ParseServerData(GrassList? resList)
    {
        if (resList is not { state: Added }) return;
        // The number of patches isn't known until all have begun to load. A patch with a cached model loads at once, and must not count as the last one.
        var total = _resTotalCount;
        _resTotalCount = int.MaxValue;
        foreach (var grass in resList.list)
        {
            if (_resDic.ContainsKey(grass.globalId))
            {
                LogUtils.Error("CutGrassMgr ParseServerData add but is already in _resMap, globalId =", grass.globalId);
                continue;
            }
            if (grass.hp > 0) RemoveOldUnder(grass);
            _resDic[grass.globalId] = new CutGrassRes(grass);
            total++;
        }
        _resTotalCount = total;
        CheckLoadCompleted();
    }

    /// <summary>Removes the old patch where a new one has grown. The server sends no message for that.</summary>
    void RemoveOldUnder(Grass grown)
    {
        var old = _resDic.Values.FirstOrDefault(patch => (patch.grass.configId, patch.grass.x, patch.grass.z) == (grown.configId, grown.x, grown.z));
        if (old != null) RemoveFromMap(old.grass.globalId);
    }

    public void LoadComplete(int resGlobalId)
    {
        _loadedResCount++;
        CheckLoadCompleted();
    }

    void CheckLoadCompleted()
    {
        if (_loadedResCount < _resTotalCount) return;
        MoxMain.Instance.grassResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
        // The grass may have grown around a hero who stands still.
        GatherMgr.Instance.LookAround();
    }

    public void RemoveFromMap(int globalId)
    {
        if (!_resDic.Remove(globalId, out var patch)) return;
        var wasLoading = patch.IsLoading;
        patch.RemoveFromMap();
        if (wasLoading) LoadComplete(globalId);
    }

    public void RemoveFromMap()
    {
        foreach (var patch in _resDic.Values) patch.RemoveFromMap();
        _resDic.Clear();
        cuts.ForEach(CoroutineMgr.Instance.CancelCoroutine);
        cuts.Clear();
        _resTotalCount = _loadedResCount = 0;
    }

    /// <summary>All grass that the player may cut. His neighbours' grass is off limits.</summary>
    internal IEnumerable<Transform> Patches => WorldMapMgr.Instance.IsInNeighborHome() ? [] : Uncut;

    /// <summary>All uncut grass here, whoever owns it.</summary>
    internal IEnumerable<Transform> Uncut => _resDic.Values.Where(patch => patch.IsUncut).Select(patch => patch._objTransform!);

    /// <summary>The places of all grass that the player may cut and whose yield is wanted.</summary>
    internal IEnumerable<Vector3> Giving(Predicate<string?> suits) =>
        WorldMapMgr.Instance.IsInNeighborHome() ? [] : _resDic.Values.Where(patch => patch.IsUncut && suits(patch.Yield)).Select(patch => patch._objTransform!.Position);

    IEnumerable<Vector3> Standing => Patches.Select(patch => patch.Position);

    /// <summary>The nearest patch that can be cut; null when there is none within that distance.</summary>
    public Vector3? NearestGrass(Vector3 from, float distance, Predicate<Vector3>? counts = null) => NearestPatch(from, distance, counts)?.Position;

    Transform? NearestPatch(Vector3 from, float distance, Predicate<Vector3>? counts = null) =>
        Patches.Where(patch => Vector3.Distance(patch.Position, from) <= distance).OrderBy(patch => Vector3.Distance(patch.Position, from))
            .FirstOrDefault(patch => counts?.Invoke(patch.Position) != false);

    /// <summary>The patch that the hero would cut from that point.</summary>
    internal Transform? PatchAtHand(Vector3 from) => GetCutGrassSkillCfg() is { } skill ? NearestPatch(from, skill.CutGrassRadius) : null;

    /// <summary>Whether the player's hero can cut a patch from where he stands.</summary>
    public bool CheckHaveGrass()
    {
        if (GetCutGrassSkillCfg() is not { } skill || Data.myPlayerUnit is not { } me || !me.PlayerObj.Alive()) return false;
        var (at, facing) = (me.LocalPosition, BaseUnitUtils.GetVectorByAngleY(me.LocalEulerAngles.Y));
        return Standing.Any(patch => Vector3.Distance(patch, at) <= skill.CutGrassRadius
            && Math.Abs(BaseUnitUtils.GetAngle(facing, patch - at)) <= skill.CutGrassAngle);
    }

    /// <summary>Turns the hero to a patch that is near enough to cut. False when there is none.</summary>
    internal bool TurnToGrass(BaseUnit me)
    {
        if (GetCutGrassSkillCfg() is not { } skill || NearestGrass(me.LocalPosition, skill.CutGrassRadius) is not { } patch) return false;
        me.ForceChangeFaceDirection(patch);
        return true;
    }

    public void OnStartCutGrass(BaseUnit? unit, List<int> grassList)
    {
        if (unit is not { CanUseRes: true, IsDead: false } || GetCutGrassSkillCfg() is not { } skill) return;
        var isMe = unit.Pid == Data.myId;
        // If the hero's own weapon cuts grass, he has already swung it.
        var ownAttack = SkillConfig.GetConfig(isMe ? Data.GetCurrentNormalSkill() : unit.GetCurrentNormalSkill());
        if (ownAttack is not { CastType: 0 }) Swing(unit, skill);
        else if (isMe) Data.UpdateSkillCd(skill.Id);
        cuts.RemoveAll(cut => cut.isDone);
        cuts.Add(CoroutineMgr.Instance.StartCoroutine(Execute(skill.ActionHurtTime, grassList)));
        CoroutineMgr.Instance.StartCoroutine(End(skill.Cooldown, unit));
    }

    void Swing(BaseUnit unit, SkillConfig skill)
    {
        unit.lockTargetId = 0;
        if (unit.Pid == Data.myId) FightManager.StrikeWithFreeLegs(unit, Act);
        else Act();
        if (unit is PlayerUnit { userHeroData: { } hero } && GetCutGrassWeaponItemCfg() is { } blade)
            hero.UpdateTempWeaponMeshRender(unit.Pid, (int)blade.Id);

        void Act() => FightManager.DoActionState(unit.Pid, skill.Id, unit.LocalEulerAngles, unit.LocalPosition, false, 0, false);
    }

    IEnumerator Execute(float seconds, List<int> grassList)
    {
        yield return new IdleForSeconds(seconds);
        foreach (var id in grassList)
            if (GetCutGrassResByGlobalId(id) is { grass.hp: > 0 } patch) patch.Cut();
    }

    static IEnumerator End(float seconds, BaseUnit unit)
    {
        yield return new IdleForSeconds(seconds);
        if (unit is PlayerUnit { userHeroData: { TempWeaponItemId: > 0 } hero }) hero.ResetWeaponMeshRender(unit.Pid, false);
        GatherMgr.Instance.DispCutGrassSprite();
    }
}
