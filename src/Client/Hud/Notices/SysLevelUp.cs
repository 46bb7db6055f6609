namespace Mox.GUI;

/// <summary>Shows the level that the player has reached. If he gains several levels together, the number counts up to the last one.</summary>
public sealed class SysLevelUp : BasePanel
{
    public enum LevelUpType { ONCE, CONTINUE }

    public SceneObject? levelUpRoot;
    public Label? preLevelLabel, currentLevelLabel;
    /// <summary>The group number of the tweens that end the display.</summary>
    public int fadeOutGroupId = 10;
    public float stayTime = 0.4f;

    TweenSet fadeIn = null!, fadeOut = null!, levelUp = null!;
    Display display = null!;
    bool isLevelUp;

    public override void Awake()
    {
        var all = levelUpRoot?.GetComponentsInChildren<Tweener>(includeInactive: true) ?? [];
        fadeIn = new TweenSet(all.Where(t => t.Group != fadeOutGroupId));
        fadeOut = new TweenSet(all.Where(t => t.Group == fadeOutGroupId));
        levelUp = new TweenSet(TweensUnder(preLevelLabel).Union(TweensUnder(currentLevelLabel)));
        display = new Display(this, levelUpRoot, NoticeUIMsgQueueType.LEVEL_UP);
    }

    static List<Tweener> TweensUnder(Label? label) => label?.Object.GetComponentsInChildren<Tweener>(includeInactive: true) ?? [];

    public override void OnDisable()
    {
        isLevelUp = false;
        display.End();
    }

    public override void OnShow(PanelMessage msg)
    {
        var type = (LevelUpType)msg.Number(0);
        if (type is not (LevelUpType.ONCE or LevelUpType.CONTINUE)) return;
        var level = (int)msg.Number(1);
        preLevelLabel?.Text = (level - 1).ToString(CultureInfo.InvariantCulture);
        currentLevelLabel?.Text = level.ToString(CultureInfo.InvariantCulture);
        var counts = type == LevelUpType.CONTINUE && isLevelUp;
        isLevelUp = type == LevelUpType.CONTINUE;
        display.Play(Show(counts ? levelUp : fadeIn));
    }

    IEnumerator Show(TweenSet coming)
    {
        fadeOut.Rewind();
        coming.Restart();
        yield return new WaitSeconds(fadeIn.Seconds + stayTime);
        isLevelUp = false;
        fadeOut.Restart();
        yield return new WaitSeconds(fadeOut.Seconds);
    }
}
