namespace Mox.Tutorial;

/// <summary>The columns of a step with sample values, for who writes tutorials. The game reads the table instead.</summary>
public sealed class ModelTutorialStep
{
    public bool Key, HasMask;
    public string CompleteModel = "1;2;3;4", ControlName = "", Keyrelated = "1,2,3,4", Description = "1";
    public int Id = 1, character_location = 1;
}

/// <summary>Templates may carry it; by design it does nothing.</summary>
public sealed class TutorialDetection : Component
{
    public void JudgeTutorialStep() { }
}
