/*
 * Plays the client with a dog or a stray beside the hero and checks where the animal stands, walks
 * and shows its name. A test sets up the save before the hero walks in, moves him by setting his
 * position or holding a key, and lets frames run until the dog has answered. Dog and Gap read the
 * live game at every use, so a condition given to Until sees the unit as soon as it appears.
 */
using Jq.ConfigGen;
using Mox.AI;
using Mox.Manager.Collision;
using Mox.Network;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Ai;

public sealed class PetTests : PlayedTests
{
    const uint DryCreek = 23000104;

    static BaseUnit? Dog => Data.GetPlayerPet(Data.myId);
    /// <summary>
    /// Both units must exist, so wait for the dog before reading this.
    /// </summary>
    static float Gap => Vector3.Distance(Dog!.LocalPosition, Data.myPlayerUnit!.LocalPosition);

    void WalkInWithDog()
    {
        // A dog saved with state 2 follows its master; the test of a dog told to stay saves state
        // 1 instead.
        game.Prepare("""{"Saved":{"Kennel":{"Pet":{"petId":10700009,"name":"Biscuit","hp":80,"hunger":100,"state":2}}}}""");
        game.WalkIn();
    }

    [Fact]
    public void The_dogs_name_gives_way_to_its_masters()
    {
        WalkInWithDog();
        game.Until("a dog with a plate", () => Dog is { CanUseRes: true, hudController: not null });
        var hero = Data.myPlayerUnit!;

        // When the dog stands a step behind the hero, its name lies where his does.
        var behind = Vector3.Normalize(Data.MainCamera!.Transform.Forward with { Y = 0 });
        // Both positions are set together, so that the synced one doesn't still name the old
        // place. The hero now stands between the camera and the dog.
        hero.LocalPosition = hero.ServerSyncPosition = Dog!.LocalPosition - behind * 1.4f;
        game.Until("only the hero's name", () => Shows(hero.ClientData.Name) && !Shows("Biscuit"));
        // Side by side as the camera sees them, the two names have room.
        hero.LocalPosition = hero.ServerSyncPosition = Dog.LocalPosition + Data.MainCamera.Transform.Right * 2.5f;
        game.Until("both names", () => Shows(hero.ClientData.Name) && Shows("Biscuit"));
        // When the dog stands a step in front of the hero, its name would lie on his back.
        hero.LocalPosition = hero.ServerSyncPosition = Dog.LocalPosition + behind * 1.4f;
        game.Until("the dog's name to go", () => Shows(hero.ClientData.Name) && !Shows("Biscuit"));

        // Before there is a plate the chain yields null, and the comparison with true turns that
        // into false.
        static bool Shows(string? name) =>
            Scenes.Find("UnitPlate")?.Transform.Parent!.Object.GetComponentsInChildren<Label>().Any(label => label.Text == name) == true;
    }

    [Fact]
    public void A_dog_follows_its_master()
    {
        WalkInWithDog();
        game.Until("a dog with a plate", () => Dog is { CanUseRes: true, hudController: not null });
        Assert.Equal("Biscuit", Dog!.ClientData.Name);
        game.Until("the dog near its master", () => Gap <= 3.05f);

        Keys.Feed(Key.S, true);
        game.Play(2.5);
        // The key must still be down here, or the dog could already have slowed to a stop.
        Assert.True(Dog.ModelBox!.GetComponentInChildren<AnimationPlayer>()!["run"]!.Weight > 0.5f);
        Keys.Feed(Key.S, false);
        Assert.InRange(Gap, 1, 4.5f);
        game.Until("the dog near its master again", () => Gap <= 3.05f);

        Data.PauseGame(true);
        // The jump gives the dog a reason to run. Without it, a dog at rest would prove nothing
        // about the pause.
        Data.myPlayerUnit!.LocalPosition += new Vector3(0, 0, 5);
        var resting = Dog.LocalPosition;
        game.Play(0.3);
        Assert.Equal(resting, Dog.LocalPosition);
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(8.2f, 1.2f)]
    [InlineData(-3.8f, -1.5f)]
    public void A_dog_does_not_rest_in_the_campfire_or_in_the_motorbike(float x, float z)
    {
        WalkInWithDog();
        game.Until("a dog", () => Dog is { CanUseRes: true });
        game.Play(1);
        var thing = new Vector3(x, 0, z);
        Dog!.LocalPosition = Dog.ServerSyncPosition = thing - Vector3.UnitZ * 1.05f;
        // This puts the hero 1 to the side of the dog and 2.35 behind it, a gap of about 2.55.
        // That is already nearer than the 3.05 which counts as arrived in the test of following,
        // so the dog has to move for the sake of room and not of distance.
        Data.myPlayerUnit!.LocalPosition = Data.myPlayerUnit.ServerSyncPosition = thing - new Vector3(1, 0, 3.4f);
        game.Play(2);
        Assert.True(CollisionManager.Instance.HasRoom(Dog, 0.65f));
        Assert.True(Gap > 1.3f);
        var rests = Dog.LocalPosition;
        // Another second shows that the dog has settled, and was not just passing through a free
        // spot.
        game.Play(1);
        Assert.Equal(rests, Dog.LocalPosition);
    }

    [Fact]
    public void A_dog_finds_its_way_round_the_house_and_back_to_a_master_it_has_lost()
    {
        WalkInWithDog();
        game.Until("a dog", () => Dog is { CanUseRes: true });
        foreach (var corner in (Vector3[])[new(6, 0, -3), new(6, 0, 8), new(-4, 0, 8)])
            while (Data.myPlayerUnit!.LocalPosition != corner)
            {
                // A step of 0.09 in a frame of 0.02 makes a walking speed of 4.5. The gap is
                // checked after every step, so the dog may not fall behind even for a moment at a
                // corner.
                Put(Towards(Data.myPlayerUnit.LocalPosition, corner, 0.09f));
                GameLoop.RunFrame(0.02f);
                Assert.True(Gap < 6);
            }

        // The dog can't open the door, and its master leaves by a window.
        Put(new Vector3(1, 0, 3));
        Play(6);
        Assert.Equal(0, Dog!.CurrentSpeed); // it waits where it is nearest to him, and doesn't run against the wall
        Put(new Vector3(-10, 0, 12));
        Play(4);
        Assert.True(Gap < 3.1f);

        // The hero is far away, with the house between them.
        Put(new Vector3(1, 0, 3));
        // This gives the dog time to return to the house, so that the next jump starts with the
        // walls in its way.
        Play(4);
        Put(new Vector3(1, 0, -20));
        Play(5);
        Assert.True(Gap < 3.1f);

        static void Put(Vector3 place) => Data.myPlayerUnit!.LocalPosition = Data.myPlayerUnit.ServerSyncPosition = place;
        // The last step returns the corner itself, not a sum near it. The loop above compares
        // positions exactly and might never end if rounding left a small rest.
        static Vector3 Towards(Vector3 from, Vector3 to, float step) => Vector3.Distance(from, to) <= step ? to : from + Vector3.Normalize(to - from) * step;
        // Short frames of a fixed length keep the dog's steps small; 6 seconds make about 300
        // frames.
        static void Play(float seconds) { for (var left = seconds; left > 0; left -= 0.02f) GameLoop.RunFrame(0.02f); }
    }

    /// <summary>There the server controls the dog.</summary>
    [Fact]
    public void A_dog_told_to_stay_at_home_still_follows_elsewhere()
    {
        game.Prepare("""{"Saved":{"Kennel":{"Pet":{"petId":10700009,"name":"Biscuit","hp":80,"hunger":100,"state":1}}}}""");
        game.WalkIn();
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Until("a dog", () => Dog is { CanUseRes: true });
        var from = Data.myPlayerUnit!.LocalPosition;
        // The hero goes more than 8 away from his starting point, so a dog that stayed there could
        // not be within 3.1 of him afterwards.
        game.HoldUntil(Key.D, "the hero to walk", () => Vector3.Distance(from, Data.myPlayerUnit.LocalPosition) > 8);
        game.Until("the dog at his heel", () => Gap < 3.1f, 2);
    }

    [Fact]
    public void A_dog_stays_when_told_and_can_be_renamed()
    {
        WalkInWithDog();
        game.Until("a dog with a plate", () => Dog is { CanUseRes: true, hudController: not null });
        var pets = PetMgr.Instance;
        pets.SendChangeStateMessage(0, (int)PET_STATE.Idle);
        // The order is a message and takes effect later. The resting place may be read only after
        // the state has changed, since the dog may walk until then.
        game.Until("a resting dog", () => pets.GetMyPet(Data.myProfile!.mainPetId)!.state == (int)PET_STATE.Idle);
        var place = Dog!.LocalPosition;
        Data.myPlayerUnit!.LocalPosition = Data.myPlayerUnit.ServerSyncPosition = new Vector3(8, 0, -8);
        game.Play(0.5);
        Assert.Equal(place, Dog.LocalPosition);
        pets.SendChangeStateMessage(0, (int)PET_STATE.Follow);
        game.Until("a following dog", () => Gap < 3.1f);

        // U+3164 is drawn as nothing, yet Unicode counts it as a letter, so trimming white space
        // doesn't remove it. A name made of it alone must be refused.
        pets.SendChangeNameMessage(0, "\u3164");
        game.UntilFault("Error Code: 4");
        // Here the blank characters surround a real name, which is accepted without them.
        pets.SendChangeNameMessage(0, " Rex\n\u3164");
        game.Until("the new name", () => Dog.ClientData.Name == "Rex");
        var plates = Scenes.Find("UnitPlate")!.Transform.Parent!.Object;
        game.Until("the name on its plate", () => plates.GetComponentsInChildren<Label>(true).Any(label => label.Text == "Rex"));
        Assert.Empty(game.TakeFaults());
    }

    /// <summary>On a slow machine the server's units are there before the hero's model.</summary>
    [Fact]
    public void The_stray_appears_beside_a_hero_whose_model_is_still_loading()
    {
        game.Prepare("""{"Hero":{"level":3}}""");
        game.LogIn();
        game.Until("a hero without a model", () => Data.myPlayerUnit is { CanUseRes: false });
        // No frame runs between this call and the check, so the stray must be there when the call
        // returns, even though the hero's model is not.
        PetMgr.Instance.AddFirstPet();
        Assert.InRange(Gap, 0.5f, 3);
    }

    [Fact]
    public void A_player_without_a_pet_finds_a_stray_at_the_right_level_until_he_takes_it_in()
    {
        game.WalkIn();
        var (pets, hero) = (PetMgr.Instance, HeroMgr.Instance.GetHero(Data.myProfile!.mainHeroId)!);

        // One level below the threshold there must be no stray; the increment further down reaches
        // the threshold exactly.
        hero.level = (int)GameConfig.PetBtnUnlockLevel - 1;
        pets.AddFirstPet();
        Assert.Null(Dog);
        hero.level++;
        // There is something to the hero's left, where nobody can stand.
        Driving.Driver.Hero.LocalPosition = BesideAnObstacle();
        pets.AddFirstPet();
        // The stray must not only be near the hero: nothing may block the way between the two.
        Assert.True(CollisionManager.Instance.IsFree(Driving.Driver.Hero, Driving.Driver.Hero.LocalPosition, Dog!.LocalPosition));
        Assert.Equal(("Stray puppy", PetMgr.TempPetEnemyCfgId), (Dog!.ClientData.Name, Data.myProfile.mainPetId));
        Assert.InRange(Vector3.Distance(Dog.LocalPosition, Data.myPlayerUnit!.LocalPosition), 0.5f, 3);
        // Other arrivals mustn't call the stray back.
        Dog.LocalPosition = new Vector3(4, 0, 4);
        pets.AddFirstPet();
        Assert.Equal(new Vector3(4, 0, 4), Dog.LocalPosition);

        var place = Data.myPlayerUnit.LocalPosition;
        Dog.LocalPosition = place + Vector3.UnitX * 0.1f;
        // The collision manager has to take in the dog's new place before it is asked about it.
        CollisionManager.Instance.OnUpdate();
        // The stray has a body, so a hero standing 0.1 away from it is pushed aside.
        Assert.NotEqual(place, Corrected(place));
        Assert.True(pets.PickupFirstPet(false));
        // The stray can be taken in only once, and the check below shows that its body went with
        // it.
        Assert.False(pets.PickupFirstPet(false));
        Assert.Equal(place, Corrected(place));
        // The hero still has the right level, but once the stray has been taken in no second one
        // may come.
        pets.AddFirstPet();
        Assert.Equal((null, 0, 0), (Dog, Data.myProfile.mainPetId, pets.GetAllMyPetId().Count));

        static Vector3 BesideAnObstacle()
        {
            var places = from x in Enumerable.Range(-20, 40) from z in Enumerable.Range(-20, 40) select new Vector3(x, 0, z);
            // The point itself and the one 1.5 to its right must be free, and the one 1.5 to its
            // left blocked. First throws if the place has no such point, so the test can't pass
            // without an obstacle.
            return places.First(at => Free(at, at) && !Free(at, at - Vector3.UnitX * 1.5f) && Free(at, at + Vector3.UnitX * 1.5f));
        }

        static bool Free(Vector3 from, Vector3 to) => CollisionManager.Instance.IsFree(Driving.Driver.Hero, from, to);

        // Where the hero would end up if he stood there.
        static Vector3 Corrected(Vector3 at) => CollisionManager.Instance.CheckPlayerCollision(Data.myPlayerUnit!, at, at);
    }
}
