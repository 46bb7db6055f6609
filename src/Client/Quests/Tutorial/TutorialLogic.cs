namespace Mox.Tutorial;

/// <summary>Runs through the steps that are listed in a tutorial's row.</summary>
public sealed class TutorialLogic
{
    internal const int None = -1;

    int mStepIndex = None;

    public TutorialLogic() => Step = new TutorialStep(this);

    /// <summary>The current step. The same object is used for all of them.</summary>
    public TutorialStep? Step { get; private set; }
    public int TutorialID { get; set; } = None;
    public bool Running => TutorialID != None;
    public TutorialConfig? CurrentData => Running ? TutorialConfig.GetConfig((uint)TutorialID) : null;

    public void StartTutorial(int tutorialID)
    {
        (TutorialID, mStepIndex) = (tutorialID, None);
        OpenUITutorial();
        StartNextStep();
    }

    public void OpenUITutorial() => PanelManager.CheckShow(PanelId.TUTORIAL_MAIN, Step);

    /// <summary>Starts the next step; steps with the number -1 are skipped. If the table lacks the tutorial, it ends immediately.</summary>
    public void StartNextStep()
    {
        if (!Running) return;
        var steps = (CurrentData?.Index ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);
        do mStepIndex++; while (mStepIndex < steps.Length && steps[mStepIndex] == "-1");
        if (mStepIndex < steps.Length) Step?.StartStep(TutorialID, int.Parse(steps[mStepIndex], CultureInfo.InvariantCulture));
        else OnTutorialFinished();
    }

    public void OnTutorialFinished()
    {
        Step?.RecordKey(true);
        var finished = TutorialID;
        TutorialID = None;
        TutorialSystem.Instance.OnTutorialFinished(finished);
    }

    public void Clear()
    {
        TutorialID = mStepIndex = None;
        Step?.Clear();
        Step = null;
    }
}

public sealed class TutorialState
{
    public enum eTutorialState { None, OnStepWating, OnStepProcessing, OnStepBegan, OnStepFinished }

    public eTutorialState m_TutorialState;
    public eTutorialState State { get => m_TutorialState; set => m_TutorialState = value; }
}

/// <summary>The current step. Scripts take its state from waiting to finished, and then call <see cref="OnFinished"/>.</summary>
public sealed class TutorialStep(TutorialLogic logic)
{
    public enum eCompleteModel { Button, AnyMouseDown }

    int m_TutorialID = TutorialLogic.None;

    /// <summary>The state of the step; null once the tutorial is over.</summary>
    public TutorialState? TutorialState { get; private set; } = new();
    public int StepID { get; set; } = TutorialLogic.None;
    public TutorialStepConfig? CurrentStep => StepID == TutorialLogic.None ? null : TutorialStepConfig.GetConfig((uint)StepID);

    public int GetTutorialID() => m_TutorialID;
    public int GetStepID() => StepID;
    public TutorialState? GetTutorialState() => TutorialState;

    public void StartStep(int tutorialID, int stepID)
    {
        (m_TutorialID, StepID) = (tutorialID, stepID);
        TutorialState?.State = TutorialState.eTutorialState.OnStepWating;
    }

    public void OnInitSuccess() => TutorialState?.State = TutorialState.eTutorialState.OnStepProcessing;

    public void OnFinished()
    {
        if (TutorialState?.State != TutorialState.eTutorialState.OnStepFinished) return;
        RecordKey(false);
        StepID = TutorialLogic.None;
        logic.StartNextStep();
    }

    public void RecordKey(bool isFinished)
    {
        if (isFinished || CurrentStep is { Key: true }) LogUtils.Debug($"Tutorial ID {m_TutorialID} ,Step: {StepID}");
    }

    public void Clear() => TutorialState = null;

    // These do nothing, but scripts of other worlds may call them.
    public void OnTrigger() { }
    public void OnInit() { }
    public void OnStart() { }
}
