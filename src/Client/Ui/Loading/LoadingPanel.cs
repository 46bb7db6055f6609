namespace Mox.GUI;

/// <summary>The loading screen whose bar the client fills. It closes when both the player's data and the scene have loaded.</summary>
public class LoadingPanel : Component
{
    const string BG_IMAGE_PATH_FORMATTER = "Res/Textures/UI/Content/Loading/loading_image{0}_720.png";
    const string BG_IMAGE_PATH_FORMATTER_JPG = "Res/Textures/UI/Content/Loading/loading_image{0}_720.jpg";
    const string BG_IMAGE_PATH_FORMATTER_BUNDLE = "Res/Textures/UI/Content/Loading/loading_image{0}_720.tex";
    const string BG_ARENA_PATH_FORMATTER = "Res/Textures/UI/Content/Loading/ArenaLoading.png";
    const string BG_ARENA_PATH_FORMATTER_BUNDLE = "Res/Textures/UI/Content/Loading/ArenaLoading.tex";

    /// <summary>How much the bar grows in a frame, and how full it is when the picture and the tip have loaded. 1 is the whole bar.</summary>
    const float FrameShare = 0.015f, BeginShare = 0.7f;
    /// <summary>If loading ends before the bar is this full, the rest is filled in three frames, so that the bar doesn't jump.</summary>
    const float NearlyFull = 0.955f, Third = 0.334f;

    /// <summary>How many seconds the two fighters are shown before a duel, and how many the player waits for his rival at most.</summary>
    const float LookSeconds = 2, Patience = 3;

    public Picture? bgTexture, campACharacterTexture, campBCharacterTexture;
    public ArenaCharacterInfo? campAInfo, campBInfo;
    public SceneObject? progressBar;
    public Transform? progressBarHead;
    public float startX, endX;
    public Label? loadingTips;

    /// <summary>How much the bar grows in each frame until it has caught up with the real progress.</summary>
    public float stepProgress = 0.05f;
    [NotData] public float stepLength, targetProgress, currentProgress;
    [NotData] public bool isLoadCompleted;
    [NotData] public Vector3 tempPos;

    public override void Awake()
    {
        if (progressBarHead != null) tempPos = progressBarHead.LocalPosition;
        EventConstants.PLAYER_AND_SCENE_LOADED.Listen(LoadComplete);
    }

    public void AddProgress(float newProgress) => targetProgress += newProgress;

    public override void FrameStep()
    {
        if (currentProgress > targetProgress) return;
        currentProgress += stepProgress;
        tempPos.X += stepLength;
        progressBarHead?.LocalPosition = tempPos;
    }

    void SetStep(float share)
    {
        stepProgress = share;
        stepLength = share * (endX - startX);
    }

    Picture?[] CampPictures => [campACharacterTexture, campBCharacterTexture];

    public void Reset()
    {
        SetStep(FrameShare);
        tempPos.X = startX;
        progressBarHead?.LocalPosition = tempPos;
        targetProgress = currentProgress = 0;
        isLoadCompleted = false;
        foreach (var picture in CampPictures)
        {
            if (picture == null) continue;
            picture.Mirrored = picture.UpsideDown = false;
            picture.Texture = null;
        }
        campAInfo?.Object.SetActive(false);
        campBInfo?.Object.SetActive(false);
        loadingTips?.Object.SetActive(false);
    }

    public void Begin() => CoroutineMgr.Instance.StartCoroutine(LoadBegin());

    /// <summary>Loads the picture and the tip, which fills most of the bar.</summary>
    public IEnumerator LoadBegin()
    {
        Reset();
        Transform.LocalScale = Vector3.One;
        var load = ResourceMgr.Instance.Load<Texture>(Background());
        yield return load;
        if (!this.Alive() || isLoadCompleted) yield break;
        bgTexture?.Texture = load.Resource as Texture;
        if (loadingTips != null)
        {
            loadingTips.Text = LuaUtils.CallLuaFunction("GetRandomTips", GuiMgr.Instance.displayMgr) is [string tip, ..] ? tip : "";
            loadingTips.Object.SetActive(true);
        }
        progressBar?.SetActive(true);
        targetProgress += BeginShare;
    }

    /// <summary>Loads every picture that this screen may show, so that it has the right colours from its first frame on.</summary>
    public static void LoadPicturesAhead()
    {
        const int Pictures = 3;
        ResourceMgr.Instance.Load<Texture>(BG_ARENA_PATH_FORMATTER_BUNDLE, needCache: true);
        for (var i = 1; i <= Pictures; i++) ResourceMgr.Instance.Load<Texture>(string.Format(CultureInfo.InvariantCulture, BG_IMAGE_PATH_FORMATTER_BUNDLE, i), needCache: true);
    }

    static string Background()
    {
        var packed = ResourceMgr.Instance.UseBundle;
        if (Data.CurrentRaidId == RaidConfig.Ladder)
            return packed ? BG_ARENA_PATH_FORMATTER_BUNDLE : BG_ARENA_PATH_FORMATTER;
        var isVertical = GuiMgr.Instance.IsScreenVertical;
        var format = packed ? BG_IMAGE_PATH_FORMATTER_BUNDLE : isVertical ? BG_IMAGE_PATH_FORMATTER : BG_IMAGE_PATH_FORMATTER_JPG;
        // Picture 1 is for upright screens; pictures 2 and 3 are for wide ones.
        return string.Format(CultureInfo.InvariantCulture, format, isVertical ? 1 : Dice.Shared.Next(2, 4));
    }

    public void LoadComplete(Message msg)
    {
        targetProgress = 1;
        isLoadCompleted = true;
        if (currentProgress < NearlyFull) SetStep((1 - currentProgress) * Third);
        if (campAInfo is { Object.ActiveSelf: true }) CoroutineMgr.Instance.StartCoroutine(PresentFighters());
        else End();
    }

    /// <summary>Shows both fighters' faces before a duel, as they look in the ring. The rival loads a little later than the player's hero.</summary>
    IEnumerator PresentFighters()
    {
        static PlayerUnit? Rival() => Data.playerUnits.GetUnits().OfType<RobotUnit>().FirstOrDefault(unit => unit.CanUseRes);
        for (var waited = 0f; Rival() == null && waited < Patience; waited += Clock.UnscaledDelta) yield return null;
        foreach (var (picture, hero) in new[] { (campACharacterTexture, Data.myPlayerUnit), (campBCharacterTexture, Rival()) })
        {
            yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.CreateHeadCamera(hero));
            if (!this.Alive()) yield break;
            if (picture == null || hero?.headViewCamera.OrNull() is not { } eye) continue;
            eye.Object.SetActive(true);
            (picture.Texture, picture.IsRound) = (eye.Target, true);
            picture.Object.SetActive(true);
        }
        yield return new IdleForSeconds(LookSeconds);
        Rival()?.headViewCamera.OrNull()?.Object.Destroy();
        if (this.Alive()) End();
    }

    void End()
    {
        progressBar?.SetActive(false);
        bgTexture?.Texture = null;
        foreach (var picture in CampPictures)
        {
            picture?.Texture = null;
            picture?.Object.SetActive(false);
        }
        PanelManager.Close(PanelId.LOADING);
    }
}
