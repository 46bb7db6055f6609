using System.Collections;
using Mox.Constants;
using Mox.Engine;
using Mox.Manager;

namespace Mox.GUI;

/// <summary>
/// The loading screen whose bar the client drives itself: a picture, a tip, and a head that slides from one end to the other.
/// It closes when the player and the scene are there.
/// </summary>
public class LoadingPanel : Component
{
    const string BG_IMAGE_PATH_FORMATTER = "Res/Textures/UI/Content/Loading/loading_image{0}_720.png";
    const string BG_IMAGE_PATH_FORMATTER_JPG = "Res/Textures/UI/Content/Loading/loading_image{0}_720.jpg";
    const string BG_IMAGE_PATH_FORMATTER_BUNDLE = "Res/Textures/UI/Content/Loading/loading_image{0}_720.tex";
    const string BG_ARENA_PATH_FORMATTER = "Res/Textures/UI/Content/Loading/ArenaLoading.png";
    const string BG_ARENA_PATH_FORMATTER_BUNDLE = "Res/Textures/UI/Content/Loading/ArenaLoading.tex";
    const float FrameShare = 0.015f;

    public Picture? bgTexture, campACharacterTexture, campBCharacterTexture;
    public ArenaCharacterInfo? campAInfo, campBInfo;
    public SceneObject? progressBar;
    public Transform? progressBarHead;
    public float startX, endX;
    public Label? loadingTips;

    /// <summary>What the bar gains with each frame until it has passed the work done.</summary>
    public float stepProgress = 0.05f;
    [NotData] public float stepLength, targetProgress, currentProgress;
    [NotData] public bool isLoadCompleted;
    [NotData] public Vector3 tempPos;

    public override void Awake()
    {
        if (progressBarHead != null) tempPos = progressBarHead.LocalPosition;
        MessageManager.AddMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, LoadComplete);
    }

    public override void OnDestroy() => MessageManager.RemoveMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, LoadComplete);

    public void AddProgress(float newProgress) => targetProgress += newProgress;

    public override void FrameStep()
    {
        if (currentProgress > targetProgress) return;
        currentProgress += stepProgress;
        tempPos.X += stepLength;
        if (progressBarHead != null) progressBarHead.LocalPosition = tempPos;
    }

    public void Reset()
    {
        (stepProgress, stepLength, tempPos.X) = (FrameShare, (endX - startX) * FrameShare, startX);
        if (progressBarHead != null) progressBarHead.LocalPosition = tempPos;
        (targetProgress, currentProgress, isLoadCompleted) = (0, 0, false);
        foreach (var picture in (ReadOnlySpan<Picture?>)[campACharacterTexture, campBCharacterTexture])
            if (picture != null) (picture.Mirrored, picture.UpsideDown, picture.Texture) = (false, false, null);
        loadingTips?.Object.SetActive(false);
    }

    /// <summary>A task that brings picture and tip and counts as most of the way.</summary>
    public IEnumerator LoadBegin()
    {
        Reset();
        Transform.LocalScale = Vector3.One;
        var load = ResourceMgr.Instance.Load<Texture>(Background());
        yield return load;
        if (bgTexture != null) bgTexture.Texture = load.Resource as Texture;
        if (loadingTips != null)
        {
            loadingTips.Text = LuaUtils.CallLuaFunction("GetRandomTips", GuiMgr.Instance.displayMgr) is [string tip, ..] ? tip : "";
            loadingTips.Object.SetActive(true);
        }
        progressBar?.SetActive(true);
        targetProgress += 0.7f;
    }

    static string Background()
    {
        var packed = ResourceMgr.Instance.UseBundle;
        if (GameDataMgr.Instance.CurrentRaidId == RaidConfig.Ladder) return packed ? BG_ARENA_PATH_FORMATTER_BUNDLE : BG_ARENA_PATH_FORMATTER;
        var number = GuiMgr.Instance.IsScreenVertical ? 1 : Random.Shared.Next(2, 4);
        return (packed ? BG_IMAGE_PATH_FORMATTER_BUNDLE : number == 1 ? BG_IMAGE_PATH_FORMATTER : BG_IMAGE_PATH_FORMATTER_JPG).Replace("{0}", $"{number}");
    }

    public void LoadComplete(Message msg)
    {
        (targetProgress, isLoadCompleted) = (1, true);
        // The rest of the way takes three frames.
        if (currentProgress < 0.955f) (stepProgress, stepLength) = ((1 - currentProgress) * 0.334f, (1 - currentProgress) * 0.334f * (endX - startX));
        progressBar?.SetActive(false);
        if (bgTexture != null) bgTexture.Texture = null;
        foreach (var picture in (ReadOnlySpan<Picture?>)[campACharacterTexture, campBCharacterTexture])
            if (picture != null) { picture.Texture = null; picture.Object.SetActive(false); }
        PanelManager.Close(PanelId.LOADING);
    }
}
