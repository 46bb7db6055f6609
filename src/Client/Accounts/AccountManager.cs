using Mox.Facebook;
using Mox.GooglePlay;

namespace Mox.Manager;

/// <summary>An account of another service, such as a social network, that is linked to the player's own.</summary>
public sealed class AccountData(string? pf, string? id, string? name)
{
    public string? pf = pf, pfID = id, pfName = name;
}

/// <summary>Links accounts of other services to the player's own, unlinks them, and switches to the player that such an account is linked to.</summary>
public sealed class AccountManager
{
    const string NoticeTitle = "1000266", Switched = "1000672", NotSwitched = "1000706";

    static AccountManager? instance;

    /// <summary>The linked accounts, at most one per platform.</summary>
    public List<AccountData> m_AccountDatas = [];
    /// <summary>The platform whose account is being linked, unlinked or switched to.</summary>
    public string? m_TargetPf;
    /// <summary>
    /// Whether the player is on an outside screen that the game has opened, such as a sign-in, the store or an advert. The game stays connected during that
    /// time.
    /// </summary>
    public bool m_IsBinding;

    AccountManager()
    {
        Singletons.OnReset(() => instance = null);
        PlayerChange.Clears(Forget);
    }

    public static AccountManager Instance => instance ??= new AccountManager();

    public void OnReceiveLogin(List<PlatformBindInfo> bound)
    {
        m_AccountDatas.Clear();
        foreach (var info in bound) SetAccountData(info.pf, info.pfId, info.pfName);
    }

    /// <summary>Links the account that has signed in on that platform.</summary>
    public void SetAccountData(string? pf) => SetAccountData(pf, On(pf)?.UserId, On(pf)?.UserName);

    public void SetAccountData(string? pf, string? id, string? name)
    {
        if (Find(pf) is { } known) (known.pfID, known.pfName) = (id, name);
        else m_AccountDatas.Add(new AccountData(pf, id, name));
    }

    /// <summary>Forgets the platform's account, so that the next request for it has to sign in again.</summary>
    internal void ClearAccountData(string? pf)
    {
        if (Find(pf) is not { } known) return;
        On(pf)?.Forget();
        m_AccountDatas.Remove(known);
    }

    /// <param name="target">The platform's tag, or any object whose text is that tag.</param>
    public void OnRequestBind(object? target)
    {
        if (Aim(target) is not { } outside) return;
        m_IsBinding = true;
        outside.Bind();
    }

    public void OnRequestUnBind(object? target)
    {
        if (Aim(target) is not { } outside) return;
        // If the account was linked in an earlier session, the player isn't signed in to it, so its saved data is used to unlink it.
        if (Find(m_TargetPf) is { pfID: not null } bound) (outside.UserId, outside.UserName) = (bound.pfID, bound.pfName);
        outside.UnBind();
    }

    public void OnRequestSwitch(object? target)
    {
        if (target != null) LogUtils.Debug("[Account] switch target pf : " + target);
        if (Aim(target) is not { } outside) return;
        outside.Switch();
        m_IsBinding = true;
    }

    public void OnReceiveBindSuccess(PlatformBindInfo info)
    {
        m_IsBinding = false;
        SetAccountData(info.pf, info.pfId, info.pfName);
        EndRequest();
    }

    public void OnReceiveUnBindSuccess()
    {
        ClearAccountData(m_TargetPf);
        EndRequest();
    }

    public void OnReceiveUnBindFailed() => EndRequest();

    /// <summary>Called when the server has switched to another player. The game closes, and logs that player in at its next start.</summary>
    public void OnReceiveSwitchSuccess(long uid)
    {
        m_IsBinding = false;
        if (uid <= 0 || (ulong)uid == Data.myId)
        {
            OnReceiveSwitchFailed();
            return;
        }
        LogUtils.Debug("[Account] switch game : " + uid);
        Data.UpdateCacheUid(uid);
        NetworkUtils.ShowLastMessage(NoticeTitle, Switched, "");
    }

    public void OnReceiveSwitchFailed()
    {
        m_IsBinding = false;
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.LuaAddBillBoardMsg(LanguageString.GetLang(NotSwitched));
    }

    AccountData? Find(string? pf) => m_AccountDatas.Find(account => account.pf == pf);

    static IOutsideAccount? On(string? pf) => pf switch
    {
        FacebookMgr.Tag => FacebookMgr.Instance,
        GooglePlayGameMgr.Tag => GooglePlayGameMgr.Instance,
        _ => null,
    };

    IOutsideAccount? Aim(object? target) => target == null ? null : On(m_TargetPf = target.ToString());

    void EndRequest()
    {
        EventConstants.BC_GAMESETTING_ACCOUNT_FACEBOOK_LOADED.Send();
        m_TargetPf = null;
    }

    void Forget()
    {
        m_AccountDatas.Clear();
        m_TargetPf = null;
        On(FacebookMgr.Tag)!.Forget();
        On(GooglePlayGameMgr.Tag)!.Forget();
    }
}
