namespace Nerrin.Server;

sealed class Fatigue
{
    /// <summary>The energy that the player has used up. Below 0 if he has been given more than rest would bring.</summary>
    public int Spent { get; set; }

    /// <summary>When the last point of energy came back, in seconds since 1970.</summary>
    public int RestedAt { get; set; }
}

/// <summary>Makes running over the map cost energy, which comes back one point at a time.</summary>
sealed class Energy : Feature
{
    public override void FillLogin(Player player, LoginResponse reply) => reply.energyInfo = Of(player.Account);

    public EnergyInfo Of(Account account)
    {
        var fatigue = account.Saved<Fatigue>();
        var now = Seconds;
        var points = Math.Max(0, now - fatigue.RestedAt) / Rules.RestTime;
        if (fatigue.Spent > 0) fatigue.Spent = Math.Max(0, fatigue.Spent - points);
        fatigue.RestedAt = fatigue.Spent <= 0 ? now : fatigue.RestedAt + points * Rules.RestTime;
        return new EnergyInfo
        {
            actionEnergy = Rules.Energy - fatigue.Spent, energyMax = Rules.Energy,
            energySyncTime = fatigue.RestedAt, energyRestorePoint = 1, energyRestore = Rules.RestTime,
        };
    }

    /// <summary>How much energy rest can still restore.</summary>
    public int Lacking(Player player)
    {
        var energy = Of(player.Account);
        return Math.Max(0, energy.energyMax - energy.actionEnergy);
    }

    /// <summary>Gives the player energy at once, but never more than rest would bring.</summary>
    public void Refresh(Player player, long energy) => Spend(player, -(int)Math.Clamp(energy, 0, Lacking(player)));

    /// <summary>Takes energy from the player, or gives it to him if the number is negative.</summary>
    public void Spend(Player player, int energy)
    {
        if (energy == 0) return;
        // This first counts the energy that has already come back.
        Of(player.Account);
        player.Account.Saved<Fatigue>().Spent += energy;
        player.Send(ServerPushId.ENERGY_PUSH, Of(player.Account));
    }
}
