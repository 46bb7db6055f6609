namespace Mox.GooglePlay;

/// <summary>The player's account with the games service.</summary>
public sealed class GooglePlayGameMgr() : OutsideAccount<GooglePlayGameMgr>(Tag, -1)
{
    internal const string Tag = Pay.PlatformDef.PLATFROM_GOOGLE;

    static Platform.IGamesService Service => Platform.GamesService;

    public void Init() => Service.Activate(debugLog: false);

    public override void Login()
    {
        if (Service.IsSignedIn) OnSignIn(true);
        else Service.SignIn(OnSignIn);
    }

    void OnSignIn(bool succeeded)
    {
        // A sign-in without an id counts as failed. Otherwise, the waiting request would ask for another sign-in, again and again.
        if (!succeeded || Service.UserId is not { } id)
        {
            LogUtils.Debug("google play Authentication failed.");
            return;
        }
        LogUtils.Debug("google play id:" + id);
        LogUtils.Debug("google play userName:" + Service.UserName);
        SignedIn(id, Service.UserName);
    }

    public void BindGooglePlay() => Bind();
    public void SwitchGooglePlay() => Switch();
    public void UnBindGooglePlay() => UnBind();

    protected override void Bind() => Request(Binding);

    protected override void Switch()
    {
        LogUtils.Debug("[account] SwitchGooglePlay");
        Request(Switching);
    }

    protected override void UnBind()
    {
        if (UserId == null) LogUtils.Error("no Google account is signed in, so it can't be unlinked");
        else Send(ClientRequestId.UNBIND_PLATFORMM);
    }
}
