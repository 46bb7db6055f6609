namespace Mox.GUI;

// The notices that are shown for a while and then disappear.
public partial class StateMsgPanel
{
    const string RAID_LOGO_PATH = "Res/Textures/UI/CampLogo/LogoImages/{0}.png";
    const string RAID_LOGO_PATH_BUNDLE = "Res/Textures/UI/CampLogo/LogoImages/{0}.tex";
    const string PVE_SHARE_LOGO_NAME = "lianbang", RAID_LOGO_NAME = "neutral";
    const uint PveRaid = 1, SharedRaid = 5, FightCapacitySound = 53300165;

    public SceneObject? FightCapacityRoot, UpRoot, DownRoot, campLogoRoot;
    public NumberFromTo? UpLabel, DownLabel;
    public Picture? campLogo;
    public Label? sceneName, missionName, missionReward;
    public Sprite? missionCompleted, levelUpEffect;
    /// <summary>How many seconds it takes to count to the new value of the hero's strength.</summary>
    public float duration = 0.5f;
    /// <summary>How many seconds the banner of a finished quest stays.</summary>
    public float stayTime = 2.5f;
    public float levelUpEffectStayTime = 0.6f, levelUpEffectDelayTime = 0.8f;

    float currentFightCapacity;
    Vector3 startPostion;

    void NoteFightCapacity(Message message)
    {
        // If an earlier change of the hero's strength is still waiting to be shown, the number counts from the strength before that change.
        if (NoticeUIMsgQueue.Instance?.showQueue.Contains(NoticeUIMsgQueueType.FIGHT_CAPACITY_CHANGE) == true) return;
        currentFightCapacity = Data.myPlayerInfo.InfoMinor.FightCapacity;
    }

    public void OnPlayerAttrChange(Message msg) => ShowFightCapacity();

    void ShowFightCapacity()
    {
        float old = currentFightCapacity, now = Data.myPlayerInfo.InfoMinor.FightCapacity;
        if (Data.raidType == PveRaid) currentFightCapacity = now;
        if (Data.raidType == PveRaid || MathF.Abs(now - old) < 1)
        {
            strength.Skip();
            return;
        }
        currentFightCapacity = now;
        GuiUtils.PlaySound(FightCapacitySound, false);
        UpRoot?.SetActive(now > old);
        DownRoot?.SetActive(now < old);
        if ((now > old ? UpLabel : DownLabel) is { } number)
        {
            number.from = (int)old;
            number.to = (int)now;
            number.time = duration;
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
        sceneName?.Text = WorldMapMgr.Instance.GetNeighborName(raid.Id) is { Length: > 0 } owner ? WorldMapMgr.NameOfHome(Label.Plain(owner))
            : string.IsNullOrEmpty(raid.PlanetName) ? Language.LanguageString.GetLang($"{raid.Name}") : raid.PlanetName;
        // The name stays hidden while the picture behind it is loading.
        var tweens = new TweenSet(campLogoRoot);
        tweens.Rewind();
        var logo = raid.Type == SharedRaid ? PVE_SHARE_LOGO_NAME : RAID_LOGO_NAME;
        var path = string.Format(null, ResourceMgr.Instance.UseBundle ? RAID_LOGO_PATH_BUNDLE : RAID_LOGO_PATH, logo);
        if (campLogo != null && AssetStore.Has(path))
        {
            var load = ResourceMgr.Instance.Load<Texture>(path);
            yield return load;
            campLogo.Texture = load.Resource as Texture;
        }
        tweens.Restart();
        yield return new WaitSeconds(tweens.Seconds);
        campLogo?.Texture = null;
    }

    /// <summary>The banner unrolls from its right end. Later, it fades away while it rolls up towards its left end.</summary>
    IEnumerator ShowMissionCompletedTip(uint questId)
    {
        var row = QuestConfig.GetConfig(questId);
        missionName?.Text = LanguageString.GetLang("1009019", [LanguageString.GetLang(row?.QuestName)]);
        missionReward?.Text = Reward(row);
        if (missionCompleted?.GetComponent<TweenScale>() is not { } roll) yield break;
        missionCompleted.Alpha = 1;
        missionCompleted.Pivot = Side.Right;
        missionCompleted.Transform.LocalPosition = startPostion;
        GuiUtils.PlayTweenForward(roll, true);
        yield return new WaitSeconds(stayTime);
        missionCompleted.Pivot = Side.Left;
        missionCompleted.Transform.LocalPosition = startPostion - new Vector3(missionCompleted.Width, 0, 0);
        roll.PlayReverse();
        for (var left = roll.Duration; left > 0; left -= Clock.Delta)
        {
            missionCompleted.Alpha = left / roll.Duration;
            yield return null;
        }
    }

    static string Reward(QuestConfig? quest) => string.Join("   ", ((string[])
    [
        quest is { GiftReward: not 0 } ? LanguageString.GetLang("1009020", [ItemText.Describe($"{quest.GiftReward},1")]) : "",
        quest is { ExpReward: not 0 } ? LanguageString.GetLang("1009014", [quest.ExpReward]) : "",
    ]).Where(part => part != ""));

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
