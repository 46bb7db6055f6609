namespace Mox.GUI;

/// <summary>
/// Shows the hero's picture when he uses his greatest skill. The picture is uncovered frame by frame; then the skill's name and a white flash appear.
/// </summary>
public sealed class AwesomeSkillPicEffect : BasePanel
{
    const int FRAME_SPRITE_COUNT = 6;
    const string ClipPath = "Res/Textures/UI/AwesomeSkill/ClipTextures/{0}.png";
    const string ClipPathBundle = "Res/Textures/UI/AwesomeSkill/ClipTextures/{0}.tex";

    /// <summary>Draws a sprite only where the mask _MaskTex is opaque. The mask covers the screen's rectangle _MaskRect.</summary>
    internal const string MaskShader = "Mox/UI/MaskedSprite", MaskFragment = """
        in vec2 vUv;
        in vec4 vColor;
        in vec2 vPixel;
        out vec4 color;

        uniform sampler2D _MainTex;
        uniform sampler2D _MaskTex;
        uniform vec4 _MaskRect = vec4(0, 0, 1, 1);

        void main()
        {
            color = texture(_MainTex, vUv) * vColor;
            color.a *= texture(_MaskTex, (vPixel - _MaskRect.xy) / _MaskRect.zw).a;
        }
        """;

    /// <summary>The panel whose rectangle is covered by the mask _MaskTex.</summary>
    public Panel? headMaskPanel;
    public Sprite? headSprite, frameSprite, skillNameSprite;
    public TweenPlayer? whiteCoverTweenPlayer;
    public Transform? spriteTweenRoot;
    /// <summary>How many seconds each frame is shown, and a factor for each frame that makes it longer.</summary>
    public float frameDelta = 0.075f;
    public int[]? frameFactors;
    /// <summary>The numbers of the frames at which the name and the flash begin.</summary>
    public int TextShowIndex = 4, whiteCoverShowIndex = 5;

    string[] frameSpriteNames = [];
    Texture?[]? clipTexs;
    readonly Material mask = new(MaskShader);

    public override void Awake()
    {
        frameSpriteNames = [.. (frameSprite?.Atlas ?? SpriteSheet.Default).Shapes.Select(s => s.Name).Order(StringComparer.Ordinal)];
        if (headSprite != null) headSprite.Material = mask;
        ShowSkillOfHero();
    }

    void ShowSkillOfHero()
    {
        var hero = (uint)(Data.myProfile?.mainHeroId ?? 0);
        if (JobConfig.GetConfig(hero) is not { } job)
            LogUtils.Error("My JobConfig not found, ID =", hero);
        else if (JobStateConfig.GetConfig(job.JobStateID) is not { } state)
            LogUtils.Error("My jobstate not found, ID =", job.JobStateID);
        else if (SkillConfig.GetConfig(state.AwesSkillId) is not { } skill)
            LogUtils.Error("Awesome skill not found, skill config ID =", state.AwesSkillId);
        else
        {
            SetPicture(headSprite, skill.AwesomeSkillImage, "AwesomeSkillImage");
            SetPicture(skillNameSprite, skill.AwesomeSkillName, "AwesomeSkillName");
        }
    }

    static void SetPicture(Sprite? sprite, uint image, string column)
    {
        if (ImageConfig.GetConfig(image) is not { } row) LogUtils.Error($"{column} not found, image config ID =", image);
        else if (sprite != null) sprite.SpriteName = row.ImgName ?? "";
    }

    public override void OnShow(PanelMessage msg)
    {
        Reset(0);
        StopRoutines();
        StartRoutine(Play());
    }

    public override void OnDisable() => Reset(0);

    void Reset(float alpha)
    {
        spriteTweenRoot?.LocalScale = Vector3.One;
        headSprite?.Alpha = alpha;
        frameSprite?.Alpha = alpha;
        skillNameSprite?.Alpha = 0;
    }

    IEnumerator Play()
    {
        if (clipTexs == null) yield return LoadClips();
        Reset(1);
        for (var i = 0; i < FRAME_SPRITE_COUNT; i++)
        {
            if (i == TextShowIndex) ShowName(true);
            if (i == whiteCoverShowIndex) whiteCoverTweenPlayer?.Play(true);
            if (frameSprite != null) frameSprite.SpriteName = frameSpriteNames.ElementAtOrDefault(i) ?? "";
            Cover(clipTexs![i]);
            yield return new WaitSeconds(frameDelta * GuiUtils.GetValueListAt(frameFactors, i, 1));
        }
        if (spriteTweenRoot != null) GuiUtils.PlayTweensForward(spriteTweenRoot.Object, true);
        ShowName(false);
    }

    IEnumerator LoadClips()
    {
        var clips = new Texture?[FRAME_SPRITE_COUNT];
        for (var i = 0; i < clips.Length; i++)
        {
            var format = ResourceMgr.Instance.UseBundle ? ClipPathBundle : ClipPath;
            var path = string.Format(CultureInfo.InvariantCulture, format, frameSpriteNames.ElementAtOrDefault(i));
            if (!AssetStore.Has(path)) continue;
            var load = ResourceMgr.Instance.Load<Texture>(path);
            yield return load;
            clips[i] = load.Resource as Texture;
        }
        clipTexs = clips;
    }

    void ShowName(bool coming)
    {
        if (skillNameSprite == null) return;
        skillNameSprite.Alpha = 1;
        if (coming && skillNameSprite.GetComponent<TweenPlayer>() is { } player) player.Play(true);
        else if (coming) GuiUtils.PlayTweensForward(skillNameSprite.Object, true);
        else GuiUtils.PlayTweensReverse(skillNameSprite.Object, true);
    }

    /// <summary>Shows only the part of the head that a picture covers, or the whole head if the picture is null.</summary>
    void Cover(Texture? clip)
    {
        mask.Set("_MaskTex", clip);
        if (headMaskPanel == null) return;
        var region = headMaskPanel.ClipRegion;
        Vector2 center = new(region.X, region.Y), half = new Vector2(region.Z, region.W) / 2;
        var corner = PanelSpace.ToScreen(headMaskPanel.Transform, center - half);
        var size = PanelSpace.ToScreen(headMaskPanel.Transform, center + half) - corner;
        mask.Set("_MaskRect", new Vector4(corner.X, corner.Y, size.X, size.Y));
    }
}
