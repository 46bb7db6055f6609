using static Mox.Utils.GuiUtils;

namespace Mox.Units;

/// <summary>When a weapon leaves a trail, and for how many seconds, in each of its skill's actions (3001 to 3003).</summary>
public sealed record WeaponEffectData(uint skillId, uint weaponId, float startTime1, float duraTime1, float startTime2, float duraTime2,
    float startTime3, float duraTime3, string weaponName);

// What a cast shows besides its action: effects, camera movements, changes to the interface, and the weapon's trail.
public partial class BaseUnit
{
    /// <summary>The lowest priority of all, so that the end of a cast never shows an interface that something else has hidden.</summary>
    const int CastUiDepth = -1;

    static readonly WeaponEffectData[] weaponTrails =
    [
        new(51940014, 10200026, 0.6f, 0.15f, 0.55f, 0.15f, 0.6f, 0.15f, "Weapon02_taidao"),
        new(51940012, 10200082, 0.1f, 0.2f, 0.1f, 0.3f, 0.1f, 0.2f, "Weapon_kejidao"),
    ];

    public WeaponEffectData[] weaponEffectArr = weaponTrails;
    public EffectData? effectSkillState;

    bool Zooms(CastActionStateData cast) => cast.StateData.CameraChangeLast > 0 && (State.IsMe || ClientData.Type == EntityType.Enemy);

    void ChangeView(CastActionStateData cast)
    {
        var row = cast.StateData;
        for (var i = 0; i < row.EffectIds?.Length && i < row.EffectTimes?.Length; i++)
            FightManager.InsertSkillEffect(row.Id, Pid,
                EffectMgr.Instance.PlayEffectsForUnit(this, row.EffectIds[i], LocalPosition, true, cast.ActionEffectTime, row.EffectTimes[i]));
        if (Zooms(cast))
            Data.cameraManager?.CameraZoom(row.CameraChangeDelay, row.CameraChangeLast, row.TargetDistance, row.TargetVerticalAngle, 0,
                row.CameraChangeSpeed, row.CameraChangeSpeed, isLinear: false, saveData: true, relativeDistance: false, isResetCameraTween: true,
                row.CameraOffset, targetFixedIsWorld: false);
        if (row.IsHideUi) SetUIVisibleMode(UIVisibleMode.FRONT, CastUiDepth);
        if (row.HideShieldSlot) ModelSlot?.shieldSlot.OrNull()?.Object.SetActive(false);
        if (!State.IsMe || !row.IsTouchCast) return;

        Data.touchCast = Data.lockTouchCast != TouchCastType.None ? Data.lockTouchCast : TouchCastType.Joystick;
        if (Data.touchCast != TouchCastType.Joystick) return;
        SetUIVisibleMode(UIVisibleMode.ONLYJOYSTICK, CastUiDepth);
        Data.mousePosition = new Vector3(Screen.Width / 2, Screen.Height / 2, 0);
        PanelManager.CheckShow(PanelId.TOUCH_CAST);
    }

    /// <param name="timeOver">True if the cast has run its full time. In that case the camera returns by itself.</param>
    void RestoreView(CastActionStateData cast, bool timeOver)
    {
        StopTouchCast();
        if (cast.StateData.IsHideUi) SetUIVisibleMode(UIVisibleMode.ALL, CastUiDepth);
        if (cast.StateData.HideShieldSlot) ModelSlot?.shieldSlot.OrNull()?.Object.SetActive(true);
        if (timeOver || !Zooms(cast) || Data.cameraManager.OrNull() is not { } camera) return;
        camera.StopCameraTween();
        camera.ResetCameraTween(0.5f, 0);
    }

    public void StopTouchCast()
    {
        if (!State.IsMe) return;
        if (Data.touchCast == TouchCastType.Joystick) SetUIVisibleMode(UIVisibleMode.ALL, CastUiDepth);
        Data.touchCast = TouchCastType.None;
    }

    /// <summary>Plays the skill's linked effect, on the ground or as a beam to the target.</summary>
    public EffectData? PlaySkillStateEffet(ulong targetId, uint skillId, Vector3 rotate, Vector3 location, uint hotkey) =>
        effectSkillState = EffectMgr.Instance.PlayEffectsForSkillState(Pid, targetId, skillId, rotate.Y, location, hotkey, 0);

    public void ClearSkillStateEffect()
    {
        if (effectSkillState != null) effectSkillState.DestroyNow = effectSkillState.IsDestroy = true;
        effectSkillState = null;
    }

    void ShowWeaponTrail(CastActionStateData cast)
    {
        foreach (var t in weaponEffectArr)
            if (t.skillId == cast.StateData.Id)
                TestWeaponEffect(cast.NowActionId, t.weaponId, t.startTime1, t.duraTime1, t.startTime2, t.duraTime2, t.startTime3, t.duraTime3, t.weaponName);
    }

    public void TestWeaponEffect(uint actionId, uint weaponId, float startTime1, float duraTime1, float startTime2, float duraTime2,
        float startTime3, float duraTime3, string weaponName)
    {
        if (Data.GetCurrentWeaponId() != weaponId || EquipConfig.GetConfig(weaponId) == null) return;
        var trail = actionId switch
        {
            3001 => TestWeaponEffect0(startTime1, duraTime1, weaponName),
            3002 => TestWeaponEffect0(startTime2, duraTime2, weaponName),
            3003 => TestWeaponEffect0(startTime3, duraTime3, weaponName),
            _ => null,
        };
        if (trail != null) CoroutineMgr.Instance.StartCoroutine(trail);
    }

    /// <summary>Waits for <paramref name="time1"/> seconds, and then shows the weapon's trail for <paramref name="time2"/> seconds.</summary>
    public IEnumerator TestWeaponEffect0(float time1, float time2, string weaponName)
    {
        yield return new IdleForSeconds(time1);
        var trail = weaponObj.OrNull()?.Transform.FindChild(weaponName)?.Object.GetComponentInChildren<TrailRenderer>(true);
        trail?.Enabled = true;
        yield return new IdleForSeconds(time2);
        trail.OrNull()?.Enabled = false;
    }
}
