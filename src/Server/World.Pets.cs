using System.Numerics;
using common;
using Jq.Game;
using map;
using Mox.Network;
using request;

namespace Nerrin.Server;

// Pets come along with their masters. The client leads them, except in shared places, where everybody has to see the same.
partial class World
{
    const int Staying = 1, Following = 2;
    const int LongestPetName = 14;

    /// <summary>How far a pet keeps behind its master.</summary>
    const float Leash = 2;

    void AddPetCommands()
    {
        On<StringList>(ClientRequestId.CHANGE_PET_NAME, RenamePet);
        On<ChangePetActReq>(ClientRequestId.CHANGE_PET_ACT, CommandPet);
    }

    static void RenamePet(Player player, StringList request)
    {
        if (player.Account.Pet is not { } pet || request.stringList is not [_, var name]) return;
        name = name.Trim();
        if (name.Length is 0 or > LongestPetName) return;
        pet.name = name;
        player.Place!.Tell(ServerPushId.USER_PET_INFO, pet);
    }

    static void CommandPet(Player player, ChangePetActReq request)
    {
        if (player.Account.Pet is not { } pet || request.actionType is not (Staying or Following)) return;
        pet.state = request.actionType;
        player.Place!.Tell(ServerPushId.USER_PET_INFO, pet);
    }

    UserPet? FirstPet(long uid) => rules.PetKind == 0 ? null : new UserPet
    {
        uid = uid, petId = rules.PetKind, name = "Biscuit", hp = rules.PetHp, hunger = 100, state = Following,
    };

    long PetUnit(Player player) => player.Account.Uid + rules.PetIds;

    ProtoSceneUnit? DescribePet(Player player)
    {
        if (player.Account.Pet is not { } pet) return null;
        var at = player.PetPlace ??= new Vector2(player.Account.X - Leash, player.Account.Z);
        return new ProtoSceneUnit
        {
            actorId = PetUnit(player), type = (int)EntityType.Pet, configId = pet.petId, mainPet = pet, hp = pet.hp, x = at.X, z = at.Y,
        };
    }

    /// <summary>Draws the pet along behind its master.</summary>
    void LeadPet(Player player)
    {
        if (player.Account.Pet is not { state: Following } || player.PetPlace is not { } from) return;
        var master = new Vector2(player.Account.X, player.Account.Z);
        var way = master - from;
        if (way.Length() <= Leash) return;
        var to = master - Vector2.Normalize(way) * Leash;
        player.PetPlace = to;
        player.Place!.Tell(ServerPushId.SCENE_MOVE, new S2C_moveAction
        {
            actorId = PetUnit(player), x = to.X, y = to.Y, angle = Creature.Heading(way), onMove = true,
        });
    }
}
