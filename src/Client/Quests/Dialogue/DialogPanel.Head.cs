namespace Mox.GUI;

// Shows the picture of the speaker.
partial class DialogPanel
{
    public Picture? headTexture, rightPlayerTexture;
    public TweenAlpha? rightTweenAlpha;

    string lastTextureName = "";
    Coroutine? headLoad;

    internal static JobConfig? OwnJob => JobConfig.GetConfig((uint)(Data.myProfile?.mainHeroId ?? 0));

    internal static WaitForResourceLoad LoadHeadTexture(string name) =>
        ResourceMgr.Instance.Load<Texture>($"Res/Textures/UI/HeadImage/{name}.{(ResourceMgr.Instance.UseBundle ? "tex" : "png")}");

    internal static string? ImageName(string? imageId) => uint.TryParse(imageId, CultureInfo.InvariantCulture, out var id) ? ImageConfig.GetConfig(id)?.ImgName : null;

    public void SetHeadContent(string? leftHeadImageID)
    {
        if (headTexture == null) return;
        var name = (isPlayer ? ImageConfig.GetConfig(OwnJob?.DialogImage ?? 0)?.ImgName : ImageName(leftHeadImageID)) ?? "";
        headTexture.Color = Color.White;
        // A picture that is still loading belongs to the previous row of the dialogue, so it has to be replaced.
        var wasChanging = headLoad is { isDone: false };
        if (name != lastTextureName || wasChanging) ChageHead(name);
        else if (name != "" && curDialogCfg is { IsEmergencyDialog: true }) Shake(headTexture.Object);
    }

    public void ChageHead(string textureName)
    {
        CoroutineMgr.Instance.CancelCoroutine(headLoad);
        headLoad = CoroutineMgr.Instance.StartCoroutine(LoadHead(textureName));
    }

    public IEnumerator LoadHead(string headName)
    {
        if (lastTextureName != "" && rightTweenAlpha != null)
        {
            rightTweenAlpha.PlayReverse();
            yield return new IdleForSeconds(rightTweenAlpha.Duration);
        }
        lastTextureName = "";
        if (headName == "") yield break;
        // The player's hero is shown as he looks now, with the same picture as on the HUD.
        Texture? face = isPlayer ? Data.myPlayerUnit?.headViewCamera.OrNull()?.Target : null;
        var isFilmed = face != null;
        if (!isFilmed)
        {
            var load = LoadHeadTexture(headName);
            yield return load;
            face = load.Resource as Texture;
        }
        if (!headTexture.Alive()) yield break;
        (headTexture.Texture, headTexture.IsRound) = (face, isFilmed);
        headTexture.Object.SetActive(true);
        rightTweenAlpha?.PlayForward();
        rightTweenAlpha?.ResetToBeginning();
        lastTextureName = headName;
    }

    static void Shake(SceneObject head)
    {
        // A shake ends where it began, so it must not begin in the middle of another shake.
        Tweens.Stop(head);
        (head.Transform.LocalPosition, head.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        Tweens.ShakePosition(head, new(GameConfig.DialogHorizontalDis, GameConfig.DialogVerticalDis, 0), GameConfig.DialogVibrateTime, unscaled: true);
        Tweens.ShakeScale(head, new(GameConfig.DialogHorizontalZoom, GameConfig.DialogVerticalZoom, 0), GameConfig.DialogVibrateTime, unscaled: true);
    }

    void ClearHead()
    {
        CoroutineMgr.Instance.CancelCoroutine(headLoad);
        lastTextureName = "";
        headTexture?.Texture = null;
        rightTweenAlpha?.Enabled = false;
        rightTweenAlpha?.Value = 0;
        rightPlayerTexture?.Object.SetActive(false);
    }
}
