using Mox.Controller;

namespace Mox.Tutorial;

/// <summary>Starts tutorials, one at a time, and each only once per player on this device. The scripts' panel shows the steps.</summary>
public sealed class TutorialSystem
{
    static TutorialSystem? instance;

    /// <summary>The system for the current tutorial. After that has ended, the next call creates a new one.</summary>
    public static TutorialSystem Instance
    {
        get
        {
            if (instance == null) Singletons.OnReset(() => instance = null);
            return instance ??= new TutorialSystem();
        }
    }

    public TutorialLogic? TutorialLogic { get; private set; }

    /// <summary>What to do when the tutorial ends, provided that the player has seen its current step.</summary>
    Action? read;

    static string Key(int tutorialID) => $"{PlayerPrefsKeyConstants.TUTORIAL_STEP_RECORD}{Data.myId}{tutorialID}";

    public bool CheckCanTutorial(int tutorialID) =>
        !RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) && Prefs.GetInt(Key(tutorialID)) == 0
        && TutorialConfig.GetConfig((uint)tutorialID) is { } row
        && (row.MaxEffectLevel == 0 || HeroMgr.Instance.MainHero?.level <= row.MaxEffectLevel) && IsDue(tutorialID);

    /// <summary>Whether the guide is at the tutorial's step, if it belongs to one. If not, the tutorial closes before the player has seen it.</summary>
    public static bool IsDue(int tutorialID) => TutorialConfig.GetConfig((uint)tutorialID) is { GuideId: var step }
        && (step == 0 || GuideController.Instance.GetCurrentGuideData()?.guideConfigId == step);

    /// <summary>Starts a tutorial if its conditions are met. Closes any panel that fills the screen, since it would cover the tutorial.</summary>
    internal bool TryTutorial(int tutorialID)
    {
        if (!CheckCanTutorial(tutorialID)) return false;
        if (PanelManager.HasScreenPanel()) PanelManager.CloseScreenPanel();
        InitTutorial(tutorialID);
        return true;
    }

    /// <summary>Marks the tutorial as done and starts it. If another one is running, that one continues, and this one is never shown.</summary>
    public void InitTutorial(int tutorialID)
    {
        Prefs.SetInt(Key(tutorialID), 1);
        if (TutorialLogic != null) TutorialLogic.OpenUITutorial();
        else
        {
            TutorialLogic = new TutorialLogic();
            StartTutorial(tutorialID);
        }
    }

    /// <summary>The same, and calls <paramref name="whenRead"/> once the player has read the tutorial.</summary>
    internal void InitTutorial(int tutorialID, Action whenRead)
    {
        if (TutorialLogic == null) read = whenRead;
        InitTutorial(tutorialID);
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
        if (TutorialLogic?.Step?.TutorialState?.State >= TutorialState.eTutorialState.OnStepBegan) read?.Invoke();
        TutorialLogic?.Clear();
        TutorialLogic = null;
        instance = null;
    }

    /// <summary>Called in every frame. It does nothing, since a tutorial's steps don't depend on time.</summary>
    public void UpdateTutorial() { }
}
