namespace JqClient;

public partial class Unit
{
    /// <summary>The frame clock of skills and hurts; there after the first <see cref="AddKeyEvent"/>.</summary>
    public AnimationKey? KeyEvent;
}
