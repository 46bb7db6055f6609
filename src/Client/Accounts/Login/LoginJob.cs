namespace Mox.GUI;

/// <summary>A job that a new hero can start with, in the login screen's list. The selected one stands out from the row.</summary>
public sealed class LoginJob : Component
{
    const float SELECTED_SCALE_FACTOR = 1.3f, SELECTED_X_DELTA = 94;
    static readonly Color HEAD_SELECTED_COLOR = Color.White, HEAD_UNSELECTED_COLOR = new(169 / 255f, 169 / 255f, 169 / 255f);

    public Label? label;
    public Sprite? bg, headSprite, selectedBgSprite;
    [NotData] public uint jobId;
    [NotData] public float initX;

    /// <summary>Shows a job, and stores the entry's position, so that it can return there when the player selects another job.</summary>
    public void Init(JobConfig cfg)
    {
        if (ImageConfig.GetConfig(cfg.HeadImage) is { } image) headSprite?.SpriteName = image.ImgName ?? "";
        else LogUtils.Error("Image config not found, ID = " + cfg.HeadImage);
        initX = Transform.LocalPosition.X;
        Show(cfg.Id, cfg.Name);
    }

    /// <summary>Shows another job's name, with the same portrait and position.</summary>
    public void Init(uint id) => Show(id, JobConfig.GetConfig(id)?.Name);

    void Show(uint id, string? name)
    {
        jobId = id;
        label?.Text = name ?? "";
        Select(false);
    }

    public void Select(bool isSelect)
    {
        headSprite?.Color = isSelect ? HEAD_SELECTED_COLOR : HEAD_UNSELECTED_COLOR;
        bg?.Enabled = !isSelect;
        selectedBgSprite?.Object.SetActive(isSelect);
        Transform.LocalScale = isSelect ? new Vector3(SELECTED_SCALE_FACTOR, SELECTED_SCALE_FACTOR, 1) : Vector3.One;
        Transform.LocalPosition = Transform.LocalPosition with { X = isSelect ? initX + SELECTED_X_DELTA : initX };
    }
}
