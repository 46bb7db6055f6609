using System.Collections.Generic;
using System.Numerics;
using common;
using Jq.Game;
using map;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

sealed class Kennel
{
    /// <summary>The one that comes along; none in a world without pets.</summary>
    public UserPet? Pet { get; set; }
}

/// <summary>Pets come along with their masters. The client leads them, except in shared places, where everybody has to see the same.</summary>
sealed class Pets : Feature
{
    const int Staying = 1, Following = 2;
    const int LongestName = 14;

    /// <summary>How far a pet keeps behind its master.</summary>
    const float Leash = 2;

    /// <summary>Where his pet is, as far as the server leads it.</summary>
    sealed class Trail
    {
        public Vector2? At;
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
        if (Of(player) is not { } pet) return;
        reply.userPetList.Add(pet);
        reply.profile!.mainPetId = pet.petId;
    }

    public override void FillParty(Player player, List<ProtoSceneUnit> party)
    {
        if (Of(player) is not { } pet) return;
        var at = player.Note<Trail>().At ??= player.Position - new Vector2(Leash, 0);
        party.Add(new ProtoSceneUnit
        {
            actorId = UnitOf(player), type = (int)EntityType.Pet, configId = pet.petId, mainPet = pet, hp = pet.hp, x = at.X, z = at.Y,
        });
    }

    public override void Leave(Player player) => player.Forget<Trail>();

    public static UserPet? Of(Player player) => player.Account.Saved<Kennel>().Pet;

    public long UnitOf(Player player) => player.Uid + Rules.PetIds;

    static void Rename(Player player, StringList request)
    {
        if (Of(player) is not { } pet || request.stringList is not [_, var name]) return;
        name = name.Trim();
        if (name.Length is 0 or > LongestName) return;
        pet.name = name;
        player.Place.Tell(ServerPushId.USER_PET_INFO, pet);
    }

    static void Command(Player player, ChangePetActReq request)
    {
        if (Of(player) is not { } pet || request.actionType is not (Staying or Following)) return;
        pet.state = request.actionType;
        player.Place.Tell(ServerPushId.USER_PET_INFO, pet);
    }

    /// <summary>Draws the pet along behind its master.</summary>
    void Lead(Player player)
    {
        var trail = player.Note<Trail>();
        if (!player.Place.Raid.Shared || Of(player) is not { state: Following } || trail.At is not { } from) return;
        var way = player.Position - from;
        if (way.Length() <= Leash) return;
        var to = player.Position - Vector2.Normalize(way) * Leash;
        trail.At = to;
        player.Place.Tell(ServerPushId.SCENE_MOVE, new S2C_moveAction
        {
            actorId = UnitOf(player), x = to.X, y = to.Y, angle = Fighter.Heading(way), onMove = true,
        });
    }
}
