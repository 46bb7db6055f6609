using Mox.Controller;
using Mox.GUI;

namespace Mox.Tutorial;

/// <summary>Starts each tutorial once for a player on this device, one at a time. The scripts' panel shows the steps and says when each is done.</summary>
public sealed class TutorialSystem
{
    static TutorialSystem? instance;

    /// <summary>A new one after every tutorial.</summary>
    public static TutorialSystem Instance
    {
        get
        {
            if (instance == null) Singletons.OnReset(() => instance = null);
            return instance ??= new TutorialSystem();
        }
    }

    public TutorialLogic? TutorialLogic { get; private set; }

    static string Key(int tutorialID) => $"{PlayerPrefsKeyConstants.TUTORIAL_STEP_RECORD}{GameDataMgr.Instance.myId}{tutorialID}";

    public bool CheckCanTutorial(int tutorialID) =>
        !RaidUtils.CheckInWorldRaid(GameDataMgr.Instance.CurrentRaidId) && Prefs.GetInt(Key(tutorialID)) == 0
        && TutorialConfig.GetConfig((uint)tutorialID) is { } row
        && (row.MaxEffectLevel == 0 || HeroMgr.Instance.MainHero?.level <= row.MaxEffectLevel)
        && (row.GuideId == 0 || GuideController.Instance.GetCurrentGuideData()?.guideConfigId == row.GuideId);

    /// <summary>Starts it if it may start, in place of a panel that fills the screen.</summary>
    internal bool TryTutorial(int tutorialID)
    {
        if (!CheckCanTutorial(tutorialID)) return false;
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        InitTutorial(tutorialID);
        return true;
    }

    /// <summary>It counts as done from now on, also when another one runs and it never shows.</summary>
    public void InitTutorial(int tutorialID)
    {
        Prefs.SetInt(Key(tutorialID), 1);
        Prefs.Save();
        if (TutorialLogic != null) TutorialLogic.OpenUITutorial();
        else
        {
            TutorialLogic = new TutorialLogic();
            StartTutorial(tutorialID);
        }
    }

    public void StartTutorial(int tutorialID)
    {
        if (TutorialLogic is { Running: false }) TutorialLogic.StartTutorial(tutorialID);
    }

    public void OnTutorialTrigger(int tutorialID, int stepID)
    {
        if (TutorialLogic is { Running: true } logic && logic.TutorialID == tutorialID && logic.Step?.StepID == stepID)
            EventConstants.BC_MESSAGE_TUTORIAL_EVENTTRIGGER.Send();
    }

    public void OnTutorialFinished(int tid)
    {
        Clear();
        PanelManager.Close(PanelId.TUTORIAL_MAIN);
    }

    public void Clear()
    {
        TutorialLogic?.Clear();
        TutorialLogic = null;
        instance = null;
    }

    /// <summary>The steps need no frames.</summary>
    public void UpdateTutorial() { }
}
