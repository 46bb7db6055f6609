using Mox.GUI.HUD;

namespace Mox.GUI;

/// <summary>
/// A ring that fills over a thing in the world. It is opened with the seconds, the thing, the height above it and perhaps an icon. Two more values, "true"
/// and the whole time, make it show how long the hero has to wait until he can sleep again. The ring stays full until it is closed.
/// </summary>
public sealed class GatherProgress : BasePanel
{
    const string RestedText = "1009021";

    public TargetPosition? _targetPosition;
    public Sprite? _iconSpr, _progressSpr;
    public Label? _labTimer;

    float _time, _processTime;
    int totalTimer;
    bool _showTimer;

    public override void OnShow(PanelMessage msg)
    {
        // A table from a script ends before an icon that is nil.
        if (msg.Values is not { Length: >= 3 } data)
        {
            LogUtils.Error("GatherProgress needs a time, a target and a height");
            return;
        }
        _processTime = 0.01f;
        _time = (float)msg.Number(0);
        _showTimer = data is [_, _, _, _, true, _, ..];
        totalTimer = (int)msg.Number(5);
        if (_targetPosition != null)
        {
            _targetPosition.target = data[1] as Transform ?? (data[1] as SceneObject)?.Transform;
            _targetPosition.targetHeight = (float)msg.Number(2);
            _targetPosition.ForceUpdate();
        }
        if (_iconSpr != null)
        {
            _iconSpr.SpriteName = data.ElementAtOrDefault(3) as string ?? "";
            _iconSpr.Object.SetActive(_iconSpr.SpriteName != "");
        }
        _labTimer?.Object.SetActive(_showTimer);
        Draw();
    }

    /// <summary>The thing may disappear before this panel does, so the panel lets go of it.</summary>
    public override void OnClose(PanelMessage msg) => _targetPosition?.target = null;

    public override void FrameStep()
    {
        if (_processTime <= 0) return;
        _processTime += Clock.Delta;
        Draw();
    }

    void Draw()
    {
        if (_showTimer && _labTimer != null) _labTimer.Text = LanguageString.GetLang(RestedText, [TimeUtils.GetDDHHMMSS((int)Math.Max(0, _time - _processTime), ':')]);
        if (_progressSpr == null) return;
        var (done, whole) = _showTimer ? (_processTime + totalTimer - _time, totalTimer) : (_processTime, _time);
        _progressSpr.FillAmount = whole > 0 ? Math.Clamp(done / whole, 0, 1) : 1;
    }
}
