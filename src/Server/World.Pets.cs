using System;
using System.Collections.Generic;
using System.Numerics;
using common;
using map;
using Mox.Network;
using request;

namespace Nerrin.Server;

// Pets come along with their masters. The client leads them, except in shared places, where everybody has to see the same.
partial class World
{
    const int AtRest = 1, Following = 2;
    const int LongestPetName = 14;
    const float Leash = 2;

    void AddPetCommands()
    {
        On<StringList>(ClientRequestId.CHANGE_PET_NAME, (player, told) =>
        {
            if (told.stringList is not [_, var name] || (name = name.Trim()).Length is 0 or > LongestPetName) return;
            ChangePet(player, pet => pet.name = name);
        });
        On<ChangePetActReq>(ClientRequestId.CHANGE_PET_ACT, (player, told) =>
        {
            if (told.actionType is AtRest or Following) ChangePet(player, pet => pet.state = told.actionType);
        });
    }

    /// <summary>Everybody who sees it learns of it.</summary>
    void ChangePet(Player player, Action<UserPet> change)
    {
        if (player.Account.Pet is not { } pet) return;
        change(pet);
        foreach (var witness in player.Place?.Players ?? [player]) witness.Session.Send(ServerPushId.USER_PET_INFO, pet);
    }

    UserPet? FirstPet(long uid) => rules.PetKind == 0 ? null : new UserPet
    {
        uid = uid, petId = rules.PetKind, name = "Biscuit", hp = rules.PetHp, hunger = 100, state = Following,
    };

    long PetUnit(Player player) => player.Account.Uid + rules.PetIds;

    /// <summary>The player's hero as others see him, and his pet.</summary>
    IEnumerable<ProtoSceneUnit> Party(Player player)
    {
        yield return Describe(player);
        if (DescribePet(player) is { } pet) yield return pet;
    }

    ProtoSceneUnit? DescribePet(Player player)
    {
        if (player.Account.Pet is not { } pet) return null;
        var at = player.PetPlace ??= new Vector2(player.Account.X - Leash, player.Account.Z);
        return new ProtoSceneUnit { actorId = PetUnit(player), type = 8, configId = pet.petId, mainPet = pet, hp = pet.hp, x = at.X, z = at.Y };
    }

    /// <summary>Draws the pet along behind its master.</summary>
    void PushPet(Player player)
    {
        if (player.PetPlace is not { } pet) return;
        var way = new Vector2(player.Account.X, player.Account.Z) - pet;
        if (way.Length() <= Leash) return;
        var at = pet + Vector2.Normalize(way) * (way.Length() - Leash);
        player.PetPlace = at;
        var step = new S2C_moveAction { actorId = PetUnit(player), x = at.X, y = at.Y, angle = float.RadiansToDegrees(float.Atan2(way.X, way.Y)), onMove = true };
        foreach (var witness in player.Place!.Players) if (witness.IsReady) witness.Session.Send(ServerPushId.SCENE_MOVE, step);
    }
}
