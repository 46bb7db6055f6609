using common;
using Jq.ConfigGen;
using Jq.Game;
using Mox.Game;
using response;

namespace Nerrin.Client.Tests.Progression;

/// <summary>How the client reads the server's item texts.</summary>
public sealed class ItemListTests : PlayedTests
{
    const int Wood = 1001, Stone = 1002, Berries = 1701, Axe = 2701, Pick = 2702, Hat = 2703, Floor = 40001;

    public ItemListTests()
    {
        game.WalkIn();
        Equipment.HandleEquipmentAdd([new() { equipId = 7, itemId = Axe, durability = 9 }, new() { equipId = 8, itemId = Pick }, new() { equipId = 9, itemId = Hat }]);
    }

    static PlayerItemManager Bag => PlayerItemManager.Instance;
    static EquipmentMgr Equipment => EquipmentMgr.Instance;

    static void Fill(string items) => Bag.ReceiveUpdateBag(new UserItemsResp { items = items }, false);
    static string Shown(List<PackItem> stacks) => string.Join(' ', stacks.Select(stack => $"{stack.m_ItemID}:{stack.m_ItemCount}/{stack.m_ItemTotalCount}"));

    [Fact]
    public void Lines_become_sorted_stacks_and_a_damaged_one_affects_only_itself()
    {
        ItemConfig.GetConfig(Berries)!.StackNum = 0;
        (string Text, string Stacks, int Faults)[] cases =
        [
            (";", "", 0),
            ("1002,200;1001,125;", "1001:100/125 1001:25/125 1002:100/200 1002:100/200", 0),
            ("1001,3;1001,4", "1001:4/4 1001:3/3", 0),
            ("1001,1;7;2000000;555", "2701:1/1 1001:1/1", 0),
            ("1,2,3;x,1;1001,99999999999;77,1;1002,2", "1002:2/2", 4),
            ("1701,50", "1701:50/50", 1),
        ];
        foreach (var (text, stacks, faults) in cases)
        {
            Fill(text);
            Assert.Equal((text, stacks, faults), (text, Shown(Bag.PackItems), game.TakeFaults().Length));
        }
        Fill("7;1001,3");
        Assert.Equal((103, 9f), (Bag.PlayerLoad, Assert.Single(Bag.EquipItems).m_ItemValueMap[(uint)MoxItemValueType.EEndure]));
    }

    [Fact]
    public void Room_is_counted_in_slots_and_in_the_space_left_in_open_stacks()
    {
        // Twenty slots of a hundred each.
        (string Bag, string Drop, bool Fits)[] cases =
        [
            ("1001,1995", "1001,5", true), ("1001,1995", "1001,6", false), ("1001,1995", "1002,1", false),
            ("1001,1900", "1002,95;1002,5", true), ("1001,1900", "1002,95;1002,6", false),
            ("1001,1900", "2701,5", true), ("1001,1900", "2701,1;2702,1", false),
            ("1001,2001", "", true), ("1001,2001", "1001,1", false),
            ("1001,2000", "x,1;77,1;1002,0;1002", true),
        ];
        foreach (var (bag, drop, fits) in cases)
        {
            Fill(bag);
            Assert.Equal((bag, drop, fits), (bag, drop, Bag.CheckWeight(drop)));
        }
        Fill("1001,1900");
        foreach (var (weight, drop, fits) in new[] { (0u, "1002,9999", true), (500u, "1002,1", true), (500u, "1002,2", false) })
        {
            ItemConfig.GetConfig(Stone)!.Weight = weight;
            Assert.Equal(fits, Bag.CheckWeight(drop));
        }
    }

    [Fact]
    public void Build_mode_borrows_from_the_bag_and_gives_back()
    {
        Fill($"{Floor},2;{Wood},1");
        Bag.RemoveItem(Floor);
        Bag.RemoveItem(Wood);
        Assert.Equal((1, true, null), (Bag.GetBuildingItem(Floor)!.m_ItemTotalCount, Bag.CanBuildingItem(), Bag.GetItem(Wood)));
        Bag.AddItem(Floor);
        Bag.AddItem(Wood);
        Assert.Equal((2, true), (Bag.BuildingItems.Single(piece => piece.m_ItemID == Floor).m_ItemCount, Bag.CheckBagHaveItem(Wood, 1)));
        Assert.Null(Bag.RemoveItemByUUID(2, 7));
        Assert.Throws<ArgumentOutOfRangeException>(() => Bag.RemoveItemByUUID(5, 7));

        ItemConfig.GetConfig(Floor)!.BluePrintId = 7002;
        foreach (var (bag, lacking) in new[] { ("", Wood), ("1001,3;1002,1", Stone), ("1001,3;1002,2", 0), ($"{Floor},1", 0) })
        {
            Fill(bag);
            Assert.Equal(lacking, Bag.GetBuildLackItemId(Floor));
        }
    }

    [Fact]
    public void A_position_offers_what_fits_it_and_has_a_dot_until_it_is_looked_at()
    {
        var hero = HeroMgr.Instance.MainHero!;
        (hero.equipSlot6, hero.equipSlot7) = (7, 0);
        Fill("8;9");
        Assert.Equal([8, 7], Bag.GetEquipmentsForRolePanel(6, 0).Select(piece => piece.equipId));
        Assert.Equal([7, 8], Bag.GetEquipmentsForRolePanel(6, 1).Select(piece => piece.equipId));
        Assert.Equal([8], Bag.GetEquipmentsForRolePanel(7, 1).Select(piece => piece.equipId));
        int[] Dotted() => [.. Enumerable.Range(1, 9).Where(position => Equipment.CanShowTip(position) == 1)];
        Assert.Equal([1, 7], Dotted());

        Equipment.OnEquipSlotClick(1);
        Equipment.CheckEquipTip(isLogin: true);
        Fill("8;9;1001,1");
        Assert.Equal([7], Dotted());
        Fill("9");
        Assert.Equal([1], Dotted());
    }

    [Fact]
    public void A_cooldown_ends_once_however_often_the_player_has_logged_in()
    {
        game.LogInAgain();
        var ended = new List<object?>();
        EventConstants.MESSAGE_CD_ITEM_FINISH_AFTER.Listen(message => ended.Add(message.Body));
        Bag.AddNewCD(Berries);
        game.Play(0.7);
        Assert.InRange(Bag.ItemCDMap[Berries], 0.2, 0.4);
        game.Play(3);
        Assert.Equal(["ItemCD_0", "ItemCD_1701"], ended);
        Assert.Equal(0, Bag.ItemCDMap[Berries]);
    }

    [Fact]
    public void A_chest_keeps_its_own_stacks_and_moving_items_does_not_change_the_callers_list()
    {
        var chests = FurnitureItemMgr.Instance;
        chests.ReceiveUpdateFurnitureItemData(new() { furnitureId = 3, items = "1002,1" });
        chests.ReceiveUpdateFurnitureItemData(new() { furnitureId = 3, items = "1001,130;555;7" });
        Assert.Equal("[FurnitureItemMgr] there is no equipment 555", Assert.Single(game.TakeFaults()).Trim());
        Assert.Equal("2701:1/1 1001:100/130 1001:30/130", Shown(chests.GetItemsDataByFurnitureID(3)));
        Assert.Equal((230u, 0u), (chests.GetItemsLoadByFurnitureID(3), chests.GetItemsLoadByFurnitureID(4)));
        Assert.Equal("1001:50/50", Shown(chests.ParseStringToItemList(false, "1001,50")));

        var pick = new ItemSpec { itemId = Wood, itemCount = 3 };
        chests.ItemMoveMessage([pick, null, new ItemSpec { itemId = Wood, itemCount = 4 }], 3, 0, 1);
        Assert.Equal(3, pick.itemCount);
    }

    [Fact]
    public void Bad_IDs_among_new_recipes_affect_only_themselves()
    {
        const int Pack = 7004;
        var heroes = HeroMgr.Instance;
        heroes.UnlockBluePrintHandle([5, Pack, Pack]);
        heroes.OnAutoEquipTips([5]);
        Assert.Equal(2, game.TakeFaults().Length);
        Assert.True(heroes.BPEquipList.Single(entry => entry.m_ItemID == Pack).m_IsUnocaked);
        heroes.ResetBluePrintHandle([]);
        Assert.DoesNotContain(heroes.BluePrintList, entry => entry.m_IsUnocaked);
    }
}
