using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// Takes care of pets. A dog moves in with a player who sets up a dog house, and a fox joins a player who has helped it. The pet that is with the
/// player gets hungry while he plays, eats from its bowl, and carries a pack.
/// </summary>
sealed class PetCare : Feature
{
    /// <summary>
    /// The number that stands for the pet in requests that name a store. It means the pet's pack, or its bowl if the request's operation is the second number.
    /// </summary>
    public const int Store = -2, Bowl = 7;

    const int Dog = 10700009, Fox = 10700010, DogHouse = 10030061;

    /// <summary>The quest after which the fox joins the player.</summary>
    const uint FoxQuest = 60005571;

    /// <summary>How well fed a new dog is, and how many seconds it takes to get hungrier by one.</summary>
    const int FirstHunger = 50, HungerTime = 60;

    sealed class Appetite
    {
        public DateTimeOffset? Next;
    }

    public override void Start()
    {
        Listen<HomeChanged>(change => MoveIn(change.Player));
        Listen<QuestHandedIn>(done => { if (done.Quest == FoxQuest && !Owns(done.Player, Fox)) Take(done.Player, Fox); });
    }

    public override void AfterReady(Player player) => MoveIn(player);

    public override void Tick()
    {
        foreach (var player in World.Players)
        {
            if (Pets.Of(player) is not { hunger: > 0 } pet) continue;
            var appetite = player.Account.Note<Appetite>();
            if (Now < (appetite.Next ??= Now.AddSeconds(HungerTime))) continue;
            appetite.Next = null;
            pet.hunger--;
            Pets.Tell(player);
        }
    }

    /// <summary>Brings the dog if the player has a house for it.</summary>
    void MoveIn(Player player)
    {
        if (Owns(player, Dog) || !Get<Places>().IsAtHome(player) || Furnishings.Of(player.Account).All(thing => thing.itemId != DogHouse)) return;
        Take(player, Dog);
    }

    static bool Owns(Player player, int kind) => Pets.All(player).Any(pet => pet.petId == kind);

    void Take(Player player, int kind) => Get<Pets>().Adopt(player, new UserPet
    {
        uid = player.Uid, petId = kind, hp = (int)EnemyConfig.GetConfig((uint)kind)!.Hp, hunger = FirstHunger, state = Pets.Following,
    });

    public static Hold HoldOf(Player player, int operation)
    {
        var pet = AtHand(player);
        return operation == Bowl
            ? new Hold(pet.bowl, 1, items => Change(() => pet.bowl = items)) { Takes = item => Nourishment(item) > 0 }
            : new Hold(pet.pack, Hold.SlotsOf(Build(pet)?.Weight?.FirstOrDefault() ?? 0), items => Change(() => pet.pack = items));

        void Change(Action change)
        {
            change();
            Pets.Tell(player);
        }
    }

    /// <summary>Lets the pet eat from its bowl until it is full, or until the next bite would be more than it needs.</summary>
    public static void Feed(Player player)
    {
        var pet = AtHand(player);
        var food = Hold.First(pet.bowl) ?? throw new Refusal(FOOD_NOT_ENOUGH);
        var full = (int)(Build(pet)?.Hunger?.FirstOrDefault() ?? 0);
        Require(pet.hunger < full, INVALID_STATE);
        var each = Nourishment(food.Item);
        var eaten = Math.Clamp((full - pet.hunger) / each, 1, food.Count);
        pet.bowl = ItemText.Change(pet.bowl, food.Item, -eaten);
        pet.hunger = Math.Min(full, pet.hunger + eaten * each);
        Pets.Tell(player);
    }

    static UserPet AtHand(Player player) => Pets.Of(player) is { state: not Pets.Away } pet ? pet : throw new Refusal(INVALID_STATE);

    static int Nourishment(int item) => Supplies.Row(item)?.PetHunger ?? 0;

    static JobStateConfig? Build(UserPet pet) => JobStateConfig.GetConfig(EnemyConfig.GetConfig((uint)pet.petId)?.JobStateId ?? 0);
}
