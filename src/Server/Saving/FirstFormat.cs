using System.Text.Json.Nodes;

namespace Nerrin.Server;

/// <summary>The first saves were a list of accounts that held everything themselves.</summary>
static class FirstFormat
{
    static readonly (string Key, string State, string Member)[] Moved =
    [
        ("Bag", nameof(Bag), nameof(Bag.Items)),
        ("Pet", nameof(Kennel), nameof(Kennel.Pet)),
        ("Buildings", nameof(House), nameof(House.Pieces)),
        ("MapPlace", nameof(Journey), nameof(Journey.MapPlace)),
        ("March", nameof(Journey), nameof(Journey.March)),
        ("SpentEnergy", nameof(Fatigue), nameof(Fatigue.Spent)),
        ("RestedAt", nameof(Fatigue), nameof(Fatigue.RestedAt)),
    ];

    public static JsonObject Upgrade(JsonArray accounts)
    {
        foreach (var entry in accounts)
        {
            if (entry is not JsonObject account) continue;
            var saved = new JsonObject();
            foreach (var (key, state, member) in Moved)
                if (account[key] is { } value && account.Remove(key)) (saved[state] ??= new JsonObject())[member] = value;
            account[Store.SavedKey] = saved;
            account[nameof(Account.WelcomedBy)] = new JsonArray(nameof(Buildings));
        }
        return new JsonObject { [Store.AccountsKey] = accounts };
    }
}
