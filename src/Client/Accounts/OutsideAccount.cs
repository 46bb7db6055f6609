namespace Mox.Manager;

interface IOutsideAccount
{
    string? UserId { get; set; }
    string? UserName { get; set; }

    void Bind();
    void UnBind();
    void Switch();
    void Forget() => UserId = UserName = null;
}

/// <summary>
/// An account of another service. The player can link it, unlink it, or switch to the player that it is linked to. To link or switch, he has to sign in first.
/// </summary>
public abstract class OutsideAccount<T>(string tag, int firstAction) : Singleton<T>, IOutsideAccount where T : OutsideAccount<T>, new()
{
    protected const int Binding = 1, Switching = 2;

    public string? UserId { get; set; }
    public string? UserName { get; set; }
    /// <summary>What to do after the sign-in: 2 switches to the account's player, any other number links the account.</summary>
    public int FbAction = firstAction;

    /// <summary>Signs in, and then continues with the waiting request.</summary>
    public abstract void Login();

    protected abstract void Bind();
    protected abstract void UnBind();
    protected abstract void Switch();

    void IOutsideAccount.Bind() => Bind();
    void IOutsideAccount.UnBind() => UnBind();
    void IOutsideAccount.Switch() => Switch();

    protected void SignedIn(string id, string? name)
    {
        (UserId, UserName) = (id, name);
        EventConstants.BC_GAMESETTING_ACCOUNT_FACEBOOK_LOADED.Send(id);
        if (FbAction == Switching) Switch();
        else Bind();
    }

    protected void Request(int action)
    {
        FbAction = action;
        if (UserId is not { } id)
        {
            Login();
            return;
        }
        if (action == Switching) Send(ClientRequestId.SWITCH_ACCOUNT);
        else Send(ClientRequestId.BIND_PLATFORMM, UserName);
        LogUtils.Debug($"[account] Send {(action == Switching ? "Switch" : "Bind")} Message : {tag} with id : {id}");
    }

    protected void Send(ClientRequestId command, string? name = null) =>
        Data.SendData(new BindAccountReq { pf = tag, pfId = UserId!, pfName = name ?? "" }, command);
}
