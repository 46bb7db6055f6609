using System.Collections;

namespace Mox.GUI;

// What comes, stays a while, and goes.
public partial class StateMsgPanel
{
    const string RAID_LOGO_PATH = "Res/Textures/UI/CampLogo/LogoImages/{0}.png", RAID_LOGO_PATH_BUNDLE = "Res/Textures/UI/CampLogo/LogoImages/{0}.tex";
    const string PVE_SHARE_LOGO_NAME = "lianbang", RAID_LOGO_NAME = "neutral";
    const uint PveRaid = 1, SharedRaid = 5;

    public SceneObject? FightCapacityRoot, UpRoot, DownRoot, campLogoRoot;
    public NumberFromTo? UpLabel, DownLabel;
    public Picture? campLogo;
    public Label? sceneName;
    public Sprite? missionCompleted, levelUpEffect;
    /// <summary>Seconds in which a number counts; that the quest's and the level's sign stay; and until the latter comes.</summary>
    public float duration = 0.5f, stayTime = 2.5f, levelUpEffectStayTime = 0.6f, levelUpEffectDelayTime = 0.8f;

    float currentFightCapacity;
    Vector3 startPostion;

    void NoteFightCapacity(Message? message) => currentFightCapacity = Data.myPlayerInfo.InfoMinor.FightCapacity;

    public void OnPlayerAttrChange(Message msg) => ShowFightCapacity();

    void ShowFightCapacity()
    {
        var (old, now) = (currentFightCapacity, (float)Data.myPlayerInfo.InfoMinor.FightCapacity);
        if (Data.raidType == PveRaid) currentFightCapacity = now;
        if (Data.raidType == PveRaid || MathF.Abs(now - old) < 1) { strength.Skip(); return; }
        currentFightCapacity = now;
        // TODO GuiUtils.PlaySound(53300165, false)
        UpRoot?.SetActive(now > old);
        DownRoot?.SetActive(now < old);
        if ((now > old ? UpLabel : DownLabel) is { } number)
        {
            (number.from, number.to, number.time) = ((int)old, (int)now, duration);
            number.Play();
        }
        strength.Play(Fade(new TweenSet(FightCapacityRoot?.GetComponents<TweenAlpha>() ?? [])));
    }

    IEnumerator Fade(TweenSet fade)
    {
        fade.Restart();
        yield return new WaitSeconds(duration + fade.Seconds);
    }

    void ShowCampLogo()
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is { ShowEnterSceneHint: true } raid) place.Play(ShowPlace(raid));
        else place.Skip();
    }

    IEnumerator ShowPlace(RaidConfig raid)
    {
        if (sceneName != null) sceneName.Text = string.IsNullOrEmpty(raid.PlanetName) ? Language.LanguageString.GetLang($"{raid.Name}") : raid.PlanetName;
        var path = string.Format(null, ResourceMgr.Instance.UseBundle ? RAID_LOGO_PATH_BUNDLE : RAID_LOGO_PATH, raid.Type == SharedRaid ? PVE_SHARE_LOGO_NAME : RAID_LOGO_NAME);
        if (campLogo != null && AssetStore.Has(path))
        {
            var load = ResourceMgr.Instance.Load<Texture>(path);
            yield return load;
            campLogo.Texture = load.Resource as Texture;
        }
        var tweens = new TweenSet(campLogoRoot);
        tweens.Restart();
        yield return new WaitSeconds(tweens.Seconds);
        if (campLogo != null) campLogo.Texture = null;
    }

    /// <summary>The banner unrolls from its right end, and later rolls up to its left one.</summary>
    IEnumerator ShowMissionCompletedTip()
    {
        if (missionCompleted?.GetComponent<TweenScale>() is not { } roll) yield break;
        missionCompleted.Pivot = Side.Right;
        missionCompleted.Transform.LocalPosition = startPostion;
        GuiUtils.PlayTweenForward(roll, true);
        yield return new WaitSeconds(stayTime);
        missionCompleted.Pivot = Side.Left;
        missionCompleted.Transform.LocalPosition = startPostion - new Vector3(missionCompleted.Width, 0, 0);
        roll.PlayReverse();
        yield return new WaitSeconds(roll.Duration);
    }

    IEnumerator ShowLevelUpEffect()
    {
        if (levelUpEffect?.GetComponent<TweenAlpha>() is not { } fade) yield break;
        fade.Value = fade.From;
        yield return new WaitSeconds(levelUpEffectDelayTime);
        GuiUtils.PlayTweenForward(fade, true);
        yield return new WaitSeconds(fade.Duration + fade.Delay + levelUpEffectStayTime);
        fade.PlayReverse();
        yield return new WaitSeconds(fade.Duration);
    }
}
