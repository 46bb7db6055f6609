using Jq.Game;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class Kennel
{
    /// <summary>The pet that goes with the player; null until one has moved in.</summary>
    public UserPet? Pet { get; set; }

    /// <summary>The player's other pets. They are resting in the dog house or on an expedition.</summary>
    public List<UserPet> Others { get; set; } = [];
}

/// <summary>
/// Lets pets go with their masters. The master's client moves his pet, except in shared places: there the server does, so that everyone sees the same.
/// </summary>
sealed class Pets : Feature
{
    public const int Staying = 1, Following = 2, Away = 3;

    /// <summary>The stray dog that joins a hero who has no pet yet. Only his client knows about it.</summary>
    const int Puppy = 10712125;
    const int LongestName = 14;

    /// <summary>A pet stays this many metres behind its master.</summary>
    const float Leash = 2;
    const float BodyRadius = 0.3f;

    /// <summary>How many points the search for the pet's path may check in one step.</summary>
    const int PointsPerStep = 1000;

    /// <summary>Where the player's pet is.</summary>
    sealed class Trail
    {
        public Vector2? At;
        public WayRound? Ways;

        /// <summary>Whether the player's guests have been shown a stray that is with him.</summary>
        public bool HasStray;
    }

    public override void Start()
    {
        On<StringList>(ClientRequestId.CHANGE_PET_NAME, Rename);
        On<ChangePetActReq>(ClientRequestId.CHANGE_PET_ACT, Command);
        Listen<HeroMoved>(moved => Lead(moved.Player));
    }

    public override void Welcome(Account account)
    {
        if (Rules.PetKind == 0) return;
        account.Saved<Kennel>().Pet ??= new UserPet
        {
            uid = account.Uid, petId = Rules.PetKind, name = "Biscuit", hp = Rules.PetHp, hunger = 100, state = Following,
        };
    }

    public override void FillLogin(Player player, LoginResponse reply)
    {
        foreach (var pet in All(player))
        {
            pet.uid = player.Uid;
            reply.userPetList.Add(pet);
        }
        reply.profile!.mainPetId = Of(player)?.petId ?? 0;
    }

    public override void FillParty(Player player, List<ProtoSceneUnit> party)
    {
        if (Of(player) is { state: not Away } pet) party.Add(Unit(player, pet));
    }

    /// <summary>Shows strays to guests only. The master's own client would take his stray for a pet that has moved in, and send the stray away for good.</summary>
    public override void FillScene(Player player, SceneContents contents) =>
        contents.Units.AddRange(player.Place.Present.Where(other => other != player && other.Note<Trail>().HasStray).Select(other => Unit(other, Stray(other))));

    static UserPet Stray(Player master) => new() { uid = master.Uid, petId = Puppy, state = Following, hp = (int)(EnemyConfig.GetConfig(Puppy)?.Hp ?? 0) };

    /// <summary>Call this for each report from a host's client. The report says whether a stray is with him, so that his guests can see it too.</summary>
    public void NoteStray(Player master, bool isThere)
    {
        if (Of(master) != null || master.Note<Trail>().HasStray == isThere) return;
        master.Note<Trail>().HasStray = isThere;
        if (isThere) master.Place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Places.Arrival([Unit(master, Stray(master))]), except: master);
        else master.Place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, new S2C_actorLeaveScene { actorIds = { UnitOf(master) } }, except: master);
    }

    public static Vector2 PlaceOf(Player master) => master.Note<Trail>().At ??= master.Position - new Vector2(Leash, 0);

    /// <summary>At home the master's client moves the pet, and says where it is.</summary>
    public static void Put(Player master, Vector2 at) => master.Note<Trail>().At = at;

    /// <summary>Makes the pet appear beside its master, even if he has been in the place for a while.</summary>
    public void Appear(Player player)
    {
        player.Forget<Trail>();
        player.Place.Tell(ServerPushId.ENTER_SCENE_ACTOR_LIST, Places.Arrival([Unit(player, Of(player)!)]));
    }

    /// <summary>Sends a pet away. If it went with the player and another one is at home, that one goes with him instead.</summary>
    public void SendAway(Player player, UserPet pet)
    {
        if (pet != Of(player))
        {
            pet.state = Away;
            Tell(player, pet);
        }
        else if (AtHome(player).FirstOrDefault(other => other != pet) is { } next) TakeAlong(player, next, Away);
        else PutAside(player, Away);
    }

    /// <summary>Call this when a pet has come back from an expedition. It then goes with the player again.</summary>
    public void CallBack(Player player, int kind)
    {
        if (All(player).FirstOrDefault(pet => pet.petId == kind) is { } pet) TakeAlong(player, pet, Of(player)!.state == Away ? Away : Staying);
    }

    /// <summary>Gives the player a new pet, which goes with him from now on. It has no name yet: he chooses one.</summary>
    public void Adopt(Player player, UserPet pet)
    {
        var kennel = player.Account.Saved<Kennel>();
        if (kennel.Pet == null)
        {
            NoteStray(player, isThere: false);
            kennel.Pet = pet;
            Introduce(player, pet);
            Appear(player);
            return;
        }
        kennel.Others.Add(pet);
        TakeAlong(player, pet, kennel.Pet.state == Away ? Away : Staying);
    }

    /// <summary>Replaces the pet that goes with the player.</summary>
    void TakeAlong(Player player, UserPet pet, int meanwhile)
    {
        var kennel = player.Account.Saved<Kennel>();
        if (pet != kennel.Pet)
        {
            PutAside(player, meanwhile);
            kennel.Others.Remove(pet);
            kennel.Others.Add(kennel.Pet!);
            kennel.Pet = pet;
            Introduce(player, pet);
        }
        pet.state = Following;
        Appear(player);
        Tell(player);
    }

    /// <param name="state">What the previous pet does from now on.</param>
    void PutAside(Player player, int state)
    {
        Of(player)!.state = state;
        Tell(player);
        player.Place.Tell(ServerPushId.LEAVE_SCENE_ACTOR_LIST, new S2C_actorLeaveScene { actorIds = { UnitOf(player) } });
    }

    /// <summary>Tells the client which pet goes with the player. It merges every record that follows into that pet's.</summary>
    static void Introduce(Player player, UserPet pet) =>
        player.Send(ServerPushId.SYNC_MAIN_HERO_PET, new MainHeroAndPet { heroId = player.Hero.heroId, petId = pet.petId });

    /// <summary>Sends the record of the pet that goes with the player to everyone there, and to its master even while he is loading a place.</summary>
    /// <param name="changed">The pet that has changed, if it may be another one. Only its master is told about that.</param>
    public static void Tell(Player player, UserPet? changed = null)
    {
        if (changed != null && changed != Of(player))
        {
            Introduce(player, changed);
            player.Send(ServerPushId.USER_PET_INFO, changed);
            Introduce(player, Of(player)!);
        }
        player.Send(ServerPushId.USER_PET_INFO, Of(player));
        player.Place.Tell(ServerPushId.USER_PET_INFO, Of(player), except: player);
    }

    ProtoSceneUnit Unit(Player player, UserPet pet)
    {
        var at = PlaceOf(player);
        return new() { actorId = UnitOf(player), type = (int)EntityType.Pet, configId = pet.petId, mainPet = pet, hp = pet.hp, x = at.X, z = at.Y };
    }

    public override void Leave(Player player)
    {
        NoteStray(player, isThere: false);
        player.Forget<Trail>();
    }

    /// <summary>The pet that goes with the player.</summary>
    public static UserPet? Of(Player player) => player.Account.Saved<Kennel>().Pet;

    public static IEnumerable<UserPet> All(Player player) =>
        player.Account.Saved<Kennel>() is { Pet: { } main, Others: var others } ? others.Prepend(main) : [];

    /// <summary>The player's pets that aren't on an expedition.</summary>
    public static IEnumerable<UserPet> AtHome(Player player) => All(player).Where(pet => pet.state != Away);

    public long UnitOf(Player player) => player.Uid + Rules.PetIds;

    static void Rename(Player player, StringList request)
    {
        var (kind, name) = request.stringList is [var id, var given] ? (id, Typed.Tidy(given)) : ("", "");
        var pet = All(player).FirstOrDefault(pet => kind == $"{pet.petId}") ?? Of(player) ?? throw new Refusal(INVALID_STATE);
        Require(name != "", INVALID_OPERATION);
        Require(name.Length <= LongestName, USER_NAME_TOO_LONG);
        pet.name = name;
        Tell(player, pet);
    }

    /// <summary>Tells the pet to stay or to follow. At home the player can call another one in its place.</summary>
    void Command(Player player, ChangePetActReq request)
    {
        Require(request.actionType is Staying or Following, INVALID_REQUEST_DATA);
        var pet = All(player).FirstOrDefault(pet => pet.petId == request.petId) ?? Of(player);
        Require(pet is { state: not Away }, INVALID_STATE);
        if (pet != Of(player))
        {
            Require(request.actionType == Following && Get<Places>().IsAtHome(player), INVALID_STATE);
            TakeAlong(player, pet!, Staying);
            return;
        }
        pet!.state = request.actionType;
        Tell(player);
    }

    /// <summary>Makes the pet follow its master in shared places. It obeys the command to stay only at home.</summary>
    void Lead(Player player)
    {
        var trail = player.Note<Trail>();
        if (!player.FightsOnServer || Of(player) is not { state: not Away } || trail.At is not { } from) return;
        var (length, points) = (Vector2.Distance(player.Position, from) - Leash, PointsPerStep);
        if (length <= 0 || (trail.Ways ??= player.Raid.Scenery.WaysFor(BodyRadius)).Next(from, player.Position, ref points) is not { } next) return;
        var way = next - from;
        var to = way.Length() <= length ? next : from + Vector2.Normalize(way) * length;
        trail.At = to;
        player.Place.Tell(ServerPushId.SCENE_MOVE, new S2C_moveAction
        {
            actorId = UnitOf(player), x = to.X, y = to.Y, angle = Fighter.Heading(way), onMove = true,
        });
    }
}
