namespace Mox.Tutorial;

/// <summary>The columns of a tutorial's step with sample values, for people who write tutorials. The game itself reads them from the table.</summary>
public sealed class ModelTutorialStep
{
    public bool Key, HasMask;
    public string CompleteModel = "1;2;3;4", ControlName = "", Keyrelated = "1,2,3,4", Description = "1";
    public int Id = 1, character_location = 1;
}

/// <summary>Does nothing by design. It exists because templates of the interface may use it.</summary>
public sealed class TutorialDetection : Component
{
    public void JudgeTutorialStep() { }
}
