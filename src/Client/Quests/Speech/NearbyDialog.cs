using System.Collections;

namespace Mox.GUI;

/// <summary>A row of the table Dialog as a line that fades in and out.</summary>
public sealed class NearbyDialog : Component
{
    const float StaySeconds = 0.2f;

    public Label? myName, message;
    public Picture? head;
    [NotData] public uint dialogId;

    public void Reset()
    {
        dialogId = 0;
        StopRoutines();
        GetComponent<TweenAlpha>()?.Enabled = false;
        GetComponent<Widget>()?.Alpha = 0;
    }

    public void Init(uint dialogId)
    {
        if (DialogConfig.GetConfig(dialogId) is not { } row) return;
        Reset();
        this.dialogId = dialogId;
        myName?.Text = row.LeftName ?? "";
        message?.Text = row.Message ?? "";
        if (string.IsNullOrEmpty(row.LeftHeadImageID)) head?.Texture = null;
        GetComponent<TweenAlpha>()?.PlayForward();
        StartRoutine(DelayHide());
    }

    IEnumerator DelayHide()
    {
        yield return new WaitSeconds(StaySeconds);
        GetComponent<TweenAlpha>()?.PlayReverse();
    }
}

/// <summary>Two places for such lines, of which one shows: blue for a row of type 4, red for one of type 5.</summary>
public sealed class NearbyDialogPanel : Component
{
    const uint Blue = 4, Red = 5;

    public NearbyDialog blue = null!, red = null!;

    public void Initialize()
    {
        blue.Reset();
        red.Reset();
    }

    public void ShowDialog(Message msg)
    {
        if (msg.Body is not uint id || DialogConfig.GetConfig(id) is not { Type: Blue or Red } row) return;
        (row.Type == Red ? blue : red).Reset();
        (row.Type == Red ? red : blue).Init(id);
    }
}
