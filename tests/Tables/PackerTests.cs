/*
 * Tests the steps that pack the world's tables, panels, scripts, sounds and scenes, and above all
 * how they report mistakes in them. A typical test calls Copy to put the repository's world into a
 * temporary folder, Add to write a file into it, and Run to let one or more steps work on a new
 * Job, whose Faults and Warnings it then reads; Pack does these three in one call. Copy has to
 * come first, since Add doesn't create folders. Tests of good data load the packed tables into the
 * static config classes, which LoaderTests fills too, and both classes therefore belong to the
 * same collection.
 */
using System;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Jq.ConfigGen;
using Nerrin.Schema;
using Nerrin.World;
using Xunit;

namespace Nerrin.Tables.Tests;

/// <summary>Packs a copy of the game's own world with one extra file.</summary>
[Collection(Repo.LoadedTables)]
public sealed class PackerTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("nerrin-pack-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Each case puts one mistake into a world that otherwise packs without faults, so its result
    /// depends on the game's own rows: 5 and 7 have to stay free where a case uses them as new or
    /// missing IDs, and 1001 has to be an item. Some mistakes need two values to show. RelatedId 5,
    /// for example, is looked up in Equip if Categry is 2 and in Consumable if it is 1, and HpMax
    /// with 2 values is wrong only because LvMax asks for 3 levels.
    /// </summary>
    [Theory]
    [InlineData("Itme.json", "[]", "there is no table 'Itme'")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Colour": 1 }]""", "Item 7, Colour: there is no such column")]
    [InlineData("Item.x.json", """[{ "Name": "x" }]""", "needs an Id")]
    [InlineData("Item.x.json", """[{ "Id": 1001 }]""", "Item 1001 is also in")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Weight": -1 }]""", "needs a whole number from 0, not -1")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Weight": "heavy" }]""", "needs a whole number from 0, not \"heavy\"")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Name": 1999999 }]""", "there is no English text 1999999")]
    [InlineData("Item.x.json", """[{ "Id": 7, "ItemType": "Sword" }]""", "'Sword' isn't one of Ling, Item")]
    [InlineData("Item.x.json", """[{ "Id": 7, "$alias": "Axe" }]""", "no code asks for Item.Axe")]
    [InlineData("Item.x.json", """[{ "Id": 7, "$name": "wood" }]""", "the name 'wood' is taken")]
    [InlineData("Enemy.x.json", """[{ "Id": 7, "GeneralModelId": 99 }]""", "there is no GeneralModel 99")]
    [InlineData("Enemy.x.json", """[{ "Id": 7, "GeneralModelId": "dragon" }]""", "no row of GeneralModel is called 'dragon'")]
    [InlineData("JobState.x.json", """[{ "Id": 7, "NormalSkill": [51940001, 5] }]""", "there is no Skill 5")]
    [InlineData("Skill.x.json", """[{ "Id": 7, "FlyEffect": 5 }]""", "there is no Effect 5")]
    [InlineData("Skill.x.json", """[{ "Id": 7, "HurtTemplate": "cut" }]""", "Skill 7, HurtTemplate: it wouldn't hurt anybody; give it a row in the table Blow")]
    [InlineData("Enemy.x.json", """[{ "Id": 7, "GeneralModelId": "wolf", "CommonAttack": "grave grasp" }]""", "Enemy 7, CommonAttack: 'wolf' has no action of type 5310")]
    [InlineData("Blueprint.x.json", """[{ "Id": 7, "Raw": [5] }]""", "there is no Item 5")]
    [InlineData("Raid.x.json", """[{ "Id": 7, "SceneId": 5 }]""", "there is no Scene 5")]
    [InlineData("Game.x.json", """{ "GridLenght": 2 }""", "Game has no constant 'GridLenght'")]
    [InlineData("Game.x.json", """{ "GridLength": 2 }""", "Game.GridLength is set twice")]
    [InlineData("Game.x.json", """{ "MaxGold": "much" }""", "Game.MaxGold: needs a whole number")]
    [InlineData("Item.x.json", """[{ "Id": 7, }""", "Expected depth")]
    [InlineData("Furniture.x.json", """[{ "Id": 40001 }]""", "Building has a row with the same ID")]
    [InlineData("Item.x.json", """[{ "Id": 7, "$nmae": "rope" }]""", "Item 7, $nmae: there is no such column")]
    [InlineData("Item.x.json", """[{ "Id": 7, "$enemies": [] }]""", "Item 7, $enemies: there is no such column")]
    [InlineData("Item.x.json", """[{ "$defaults": 5 }]""", "\"$defaults\" must be alone in its row, and hold an object")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Categry": 2, "RelatedId": 5 }]""", "Item 7, RelatedId: there is no Equip 5")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Categry": 4, "RelatedId": 40013 }]""", "Item 7: this piece of the house must be in the BuildingList")]
    [InlineData("Building.x.json", """[{ "Id": 7, "FixMaterial": "wood,3;9,1" }]""", "there is no Item 9")]
    [InlineData("Building.x.json", """[{ "Id": 7, "ObjMod": "wall_wod" }]""", "no file world/assets/Res/Prefab/Building/wall_wod")]
    [InlineData("Action.x.json", """[{ "$defaults": { "ModelId": ["x"], "Speed": 1 } }, { "Id": 97 }, { "Id": 98 }]""", "Action 98: the model 'x' has")]
    [InlineData("Action.x.json", """[{ "Id": 97, "ModelId": ["x"], "Speed": 1, "WrapMode": 1, "Enable": true }]""", "Action 97, Enable: only a clip that loops")]
    [InlineData("Action.x.json", """[{ "Id": 97, "ModelId": ["x"] }]""", "Action 97: it needs a ModelId and a Speed")]
    [InlineData("Action.x.json", """[{ "Id": 97, "Speed": 1 }]""", "Action 97: it needs a ModelId and a Speed")]
    [InlineData("GeneralModel.x.json", """[{ "Id": 7, "$like": "dragon" }]""", "GeneralModel 7, $like: there is no GeneralModel 'dragon'")]
    [InlineData("JobState.x.json", """[{ "Id": 7, "LvMax": 3, "HpMax": [5, 6] }]""", "JobState 7, HpMax: it has 2 values for 3 levels")]
    [InlineData("GeneralModel.x.json", """[{ "Id": 7, "Model": "UiHeadCamera" }]""", "GeneralModel 7: no row of Action moves 'UiHeadCamera'")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "MinReceiveLevel": 2, "GiftReward": "fur boots" }]""", "Quest 7, GiftReward: players can craft that themselves from level 3")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "ReceiveString": "wolf offer", "MaxReceiveLevel": 99 }]""", "Quest 7: nobody offers it")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "ReceiveString": "wolf offer", "ReceiveNPC": 101 }]""", "Quest 7: no hero has the right level for it")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "SubmitString": "wolf thanks" }]""", "Quest 7: nobody gives the reward")]
    [InlineData("Enemy.x.json", """[{ "Id": 7, "$like": "lone wolf", "Name": "Fox" }]""", "Enemy 7, Name: its elite 10705614 must have the same name")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "ReceiveNPC": 5 }]""", "Quest 7, ReceiveNPC: there is no NormalNpc 5")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "CounterTarget": [1951] }]""", "Quest 7, CounterTarget: nobody can gather the item 1951")]
    [InlineData("zoo.json", """{ "Enemy": [{ "Id": 7, "$like": "hare" }], "Quest": [{ "Id": 7, "KillTarget": [7] }] }""", "Quest 7, KillTarget: the enemy 7 never appears")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "NextId": 12799999, "Type": 12, "CompCond": "5,1" }]""", "Guide 12799999, CompCond: there is no Gather or GatherNpc 5")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "NextId": 12799999, "Type": 5, "CompCond": "hare,1" }]""", "Guide 12799999, CompCond: it needs an ID and a count, not 'hare,1'")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "NextId": 12799999, "Type": 1, "CompCond": "2701" }]""", "Guide 12799999, CompCond: it needs an ID and a count, not '2701'")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "NextId": 12799999, "Type": 14 }]""", "Guide 12799999, CompCond: it needs an ID and a count, not ''")]
    [InlineData("Quest.x.json", """[{ "Id": 7, "CounterTarget": [5] }]""", "Quest 7, CounterTarget: nothing counts 5")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "NextId": 12799999, "CompCond": "0,1", "Rewards": "berries,2;iron-bound chest,1" }]""", "Guide 12799999, Rewards: players can craft")]
    [InlineData("Guide.x.json", """[{ "Id": 12799999, "CompCond": "0,1" }]""", "Guide 12799999: no step leads to it")]
    [InlineData("Item.x.json", """[{ "Id": 7, "Categry": 1, "RelatedId": 5 }]""", "Item 7, RelatedId: there is no Consumable 5")]
    [InlineData("Rune.x.json", """[{ "Id": 7, "LootModel": "meet" }]""", "Rune 7, LootModel: there is no file world/assets/Res/Prefab/Loot/meet.prefab")]
    [InlineData("stool.json", """{ "Item": [{ "Id": 7, "$like": "table", "RelatedId": 7 }], "Furniture": [{ "Id": 7, "$like": 4107, "FixMaterial": "wood,2" }], "Blueprint": [{ "Id": 7, "ProductId": 7, "Raw": ["plank"], "Num": [2] }] }""",
        "Furniture 7, FixMaterial: a ruin would take 8 of item 1001, and a new one 4")]
    [InlineData("fox.json", """{ "Enmy": [{ "Id": 7 }] }""", "there is no table 'Enmy'")]
    public void A_mistake_is_reported_with_its_file_and_line(string file, string text, string expected)
    {
        var job = Pack(file, "// the fault stands in line 2\n" + text);
        var fault = Assert.Single(job.Faults);
        Assert.Contains(expected, fault);
        Assert.Contains($"{file}({(file == "Itme.json" ? 1 : 2)}): error : ", fault);
        // A pack with such a fault must not leave a data file behind.
        Assert.False(File.Exists(Path.Combine(job.Output, TableFiles.DataName)));
    }

    /// <summary>
    /// Counterparts of two faults above. Item 1951 can be gathered here, because Loot 7 yields it
    /// and GatherNpc 7 has that loot in its second slot, though with a probability of only 0.1. The
    /// prowler counts as an enemy that appears, although the case adds no event with it.
    /// </summary>
    [Theory]
    [InlineData("""{ "Loot": [{ "Id": 7, "LootGround": "1951,1" }], "GatherNpc": [{ "Id": 7, "$like": 801, "LootSlotId2": 7, "Probability2": 0.1 }], "Quest": [{ "Id": 7, "CounterTarget": [1951] }] }""")]
    [InlineData("""{ "Quest": [{ "Id": 7, "KillTarget": ["prowler"] }] }""")]
    public void A_quest_may_ask_for_rare_finds_from_herbs_and_for_enemies_that_raid_the_home(string text) => Assert.Empty(Pack("zoo.json", text).Faults);

    /// <summary>
    /// Several cases lean on the game's own panels: HUD is an ID in use, Hud/Menu is a place that
    /// exists, and Map.json holds the key M. Changing those panels can therefore break a case here.
    /// </summary>
    [Theory]
    [InlineData("""{ "kit": "Text", "color": "pink" }""", "the theme has no colour 'pink'")]
    [InlineData("""{ "kit": "Button", "ink": "ffb254" }""", "the theme has no colour 'ffb254'")]
    [InlineData("""{ "kit": "Button", "style": "loud" }""", "the theme has no style 'loud'")]
    [InlineData("""{ "components": [ { "type": "Label", "fontSize": 9 } ] }""", "type comes from the theme")]
    [InlineData("""{ "kit": "Buton" }""", "the kit has no 'Buton'")]
    [InlineData("""{ "kit": "QuietButton", "txet": "Buy" }""", "takes no 'txet'")]
    [InlineData("""{ "kit": "RoundButton", "icon": "Dragon" }""", "there is no sprite 'Dragon'")]
    [InlineData("""{ "kit": "Row", "width": "wide" }""", "a width must be a number")]
    [InlineData("""{ "kit": "Row", "into": "Hud/Attic" }""", "there is no 'Attic' in a panel 'Hud'")]
    [InlineData("""{ "kit": "Window", "id": "HUD" }""", "already has the id HUD")]
    [InlineData("""{ "kit": "Row", "script": "Mox/GUI/Hud/Zoo" }""", "there is no script 'Mox/GUI/Hud/Zoo'")]
    [InlineData("""{ "kit": "RoundButton", "into": "Hud/Menu", "opens": "BGA" }""", "no panel has the id BGA")]
    [InlineData("""{ "kit": "RoundButton", "into": "Hud/Menu", "key": "M" }""", "the key M is taken by Map.json")]
    public void A_mistake_in_a_panel_is_reported_where_it_was_written(string text, string expected)
    {
        Copy();
        Add("../panels/Zoo.json", "// the fault stands in line 2\n" + text);
        // Runs the step for panels alone, so a fault in a table can't add to the single one
        // expected.
        var fault = Assert.Single(Run(World.Panels.PanelStep.Run).Faults);
        Assert.Contains("Zoo.json(2): error : ", fault);
        Assert.Contains(expected, fault);
    }

    [Theory]
    [InlineData("sounds/zoo.json", """{ "volume": 0.01, "voices": [ {} ] }""", "nobody would hear it", 1)]
    [InlineData("sounds/zoo.json", """{ "volume": 0.95, "voices": [ { "notes": "900", "decay": 3 } ] }""", "it hurts", 1)]
    [InlineData("tables/Item.x.json", """[{ "Id": 7, "UseAudios": "eat;roar" }]""", "there is no sound 'roar'", 2)]
    [InlineData("scripts/Zoo.lua", "Audio:PlayUIAudio('roar')", "there is no sound 'roar'", 2)]
    public void A_sound_that_is_missing_too_quiet_or_too_loud_is_reported(string file, string text, string expected, int line)
    {
        Copy();
        File.WriteAllText(Path.Combine(folder, "world", file), (file.EndsWith("lua", StringComparison.Ordinal) ? "--\n" : "//\n") + text);
        var fault = Assert.Single(Run(World.Sounds.SoundStep.Run).Faults);
        Assert.Contains($"{Path.GetFileName(file)}({line}): error : {expected}", fault);
    }

    [Fact]
    public void A_missing_model_is_reported_where_a_scene_or_template_uses_it()
    {
        Copy();
        Add("../scenes/zoo.json", "{ \"scatter\": [\n{ \"of\": [\"lantren\"], \"at\": [[1, 2]] } ] }");
        Add("../assets/Res/Prefab/Zoo.prefab", "{\n\"template\": \"Res/Models/lantren.glb\" }");
        // The plus sign serves to run two steps in one expression. C# evaluates its operands from
        // left to right, so AssetStep goes first, and Run drops the joined text.
        var job = Run(job => AssetStep.Run(job) + ReferenceStep.Run(job));
        Assert.Equal(["Zoo.prefab(2)", "zoo.json(2)"], job.Faults.Where(fault => fault.EndsWith("there is no Res/Models/lantren.glb"))
            .Select(fault => Path.GetFileName(fault.Split(": error")[0])));
        Assert.DoesNotContain(job.Faults, fault => fault.Contains("Res/Material/"));
    }

    [Fact]
    public void A_syntax_error_is_not_buried_under_others_that_follow_from_it()
    {
        Copy();
        var path = Path.Combine(folder, "world/tables/Item.json");
        // Drops the comma after the first closing brace that has one; the 1 limits the replacement
        // to that place. Other tables refer to items, so without the rows of this file there could
        // be many faults about missing IDs, and the test demands that the syntax error stands
        // alone.
        File.WriteAllText(path, new Regex("},").Replace(File.ReadAllText(path), "}", 1));
        Assert.Contains("Item.json(", Assert.Single(Run().Faults));
    }

    [Fact]
    public void A_new_creature_takes_only_a_model_a_file_of_rows_and_a_place()
    {
        Copy();
        // The models form a chain, vixen from fox and fox from dog, so a base may itself be a new
        // model. In the rows below, 6 copies the row called "fox" that stands after it, which
        // means that names work regardless of order.
        Add("../models/fox.json", """{ "based": "dog" }""");
        Add("../models/vixen.json", """{ "based": "fox" }""");
        Add("fox.json", """
            { "GeneralModel": [ { "Id": 6, "$like": "fox", "Model": "vixen" }, { "Id": 7, "$name": "fox", "$like": "wolf", "Model": "fox" } ],
              "Enemy": [ { "Id": 8, "$name": "fox", "$like": "lone wolf", "GeneralModelId": "fox", "EliteEnemyId": 0, "Hp": 12 } ],
              "Event": [ { "Id": 9, "ZombieValue": ["fox"] } ],
              "Scene": [ { "Id": 10, "EventId": [9] } ], "Raid": [ { "Id": 11, "SceneId": 10 } ] }
            """);
        var job = Run();
        Assert.Empty(job.Faults);
        TableFiles.Load(job.Output);
        // Hp 12 comes from the new row itself. RunSpeed isn't set there, so it comes from the
        // copied row and must equal that of enemy 10702003.
        Assert.Equal((12, EnemyConfig.GetConfig(10702003)!.RunSpeed), (EnemyConfig.GetConfig(8)!.Hp, EnemyConfig.GetConfig(8)!.RunSpeed));
        foreach (var model in (string[])["fox", "vixen"])
        {
            // The test adds no row to Action and no prefab for either model. Both names must still
            // turn up among the models of action 1131, and a packed prefab must point to each
            // model's own file.
            Assert.Contains(model, ActionConfig.GetConfig(1131)!.ModelId);
            Assert.Contains($"Res/Models/{model}.glb", File.ReadAllText(Path.Combine(job.Output, AssetStep.Packed($"Res/Prefab/Character/{model}.prefab"))));
        }
        // Follows the new rows from the raid to the model: Raid 11 has Scene 10, which has Event
        // 9, which has Enemy 8, which has GeneralModel 7. The result is the raid's ID on one line
        // and "8|7," on the next.
        Assert.StartsWith("11\n8|7,\n", File.ReadAllText(Path.Combine(job.Output, "preload_info.txt")));
    }

    [Fact]
    public void A_skill_does_the_same_damage_as_the_one_it_copies_unless_it_has_its_own_blow()
    {
        // Skill 6 copies 7, which copies "nip", so both end with the share of 0.2 from that skill.
        // Skill 8 copies "nip" as well, but its own row in Blow replaces the blow as a whole: the
        // row gives only a Radius, so Share is 0.
        var job = Pack("claws.json", """
            { "Skill": [ { "Id": 6, "$like": 7 }, { "Id": 7, "$like": "nip" }, { "Id": 8, "$like": "nip" } ],
              "Blow": [ { "Id": 8, "Radius": 2 } ] }
            """);
        Assert.Empty(job.Faults);
        TableFiles.Load(job.Output);
        Assert.Equal([0.2f, 0.2f, 0], new uint[] { 6, 7, 8 }.Select(id => BlowConfig.GetConfig(id)!.Share));
    }

    [Fact]
    public void The_examples_in_the_READMEs_can_be_packed()
    {
        Copy();
        var readmes = Directory.GetFiles(Path.Combine(Repo.Root, "world"), "README.md", SearchOption.AllDirectories);
        // Finds a line that names a file in backticks and ends with a colon, with a code block
        // right below it. Group 1 is the path and group 2 the text of the block. Singleline lets
        // the lazy group 2 run over several lines up to the first closing fence, while [^\n]*
        // keeps the introduction on one line.
        var shown = Regex.Matches(string.Concat(readmes.Select(File.ReadAllText)), "`((?:panels|scripts|models|tables)/[\\w/]+\\.\\w+)`[^\n]*:\n```\\w+\n(.*?)```", RegexOptions.Singleline);
        foreach (var file in shown.Cast<Match>()) Add("../" + file.Groups[1].Value, file.Groups[2].Value);
        // Guards against examples that no longer fit the pattern and would be skipped without a
        // word. The number has to change when an example is added or removed.
        Assert.Equal(8, shown.Count);
        var job = Run(job => ScriptStep.Run(job) + World.Panels.PanelStep.Run(job) + TableStep.Run(job));
        Assert.Empty(job.Faults);
        // An event that no scene uses is reported as a warning, not as a fault, so an example may
        // show one on its own.
        Assert.Contains(job.Warnings, warning => warning.Contains("Event 2901: it never happens", StringComparison.Ordinal));
    }

    [Fact]
    public void A_text_without_a_Spanish_translation_is_reported_where_it_is_written()
    {
        Copy();
        Add("Item.x.json", "[\n{ \"Id\": 7, \"Name\": \"Garden gnome\" }]");
        Add("PetTask.x.json", """[{ "Id": 7, "Name": "To the moon" }]""");
        Add("../scripts/Zoo.lua", "--\nprint(T'Feed the bears')");
        Add("../panels/Zoo.json", "{ \"kit\": \"Text\",\n\"text\": \"Closed on Mondays\" }");
        Add("../scenes/zoo.json", """{ "components": [ { "type": "Action_ShowText", "escText": "The bears are out." } ] }""");
        var job = Run(job => ScriptStep.Run(job) + World.Panels.PanelStep.Run(job) + World.Scenes.SceneWords.Run(job) + TableStep.Run(job));
        // A missing translation is only a warning, so the pack itself must succeed.
        Assert.Empty(job.Faults);
        foreach (var (place, text) in ((string, string)[])[("Item.x.json(2)", "Garden gnome"), ("PetTask.x.json(1)", "To the moon"),
            ("Zoo.lua(2)", "Feed the bears"), ("Zoo.json(2)", "Closed on Mondays"), ("zoo.json(1)", "The bears are out.")])
            Assert.Contains(job.Warnings, warning => warning.Contains($"{place}: warning : '{text}' has no translation", StringComparison.Ordinal));
    }

    [Fact]
    public void An_enemy_inside_something_solid_is_reported_with_its_row()
    {
        Copy();
        // The obstacle below has its centre at x 3, z -4.5 and a radius of 1. Event 7 puts a hare
        // at z -4, which is 0.5 from that centre and so inside. The centre of event 8 is clear at
        // z 2, but its hares stand 6 away from it, and one of them comes to 2 - 6 = -4, the same
        // spot.
        Add("zoo.json", """
            { "Scene": [{ "Id": 7, "SceneFileClient": "zoo", "EventId": [7, 8] }],
              "Event": [{ "Id": 7, "XPos": "3", "ZPos": "-4", "ZombieValue": ["hare"] },
                { "Id": 8, "XPos": "3", "ZPos": "2", "RandomStart": "0", "Radius": 6, "ZombieValue": ["hare", "hare"] }] }
            """);
        Add("../scenes/zoo.json", """{ "children": [{ "position": [3, 0, -4.5], "components": [{ "type": "Obstacle", "radius": 1 }] }] }""");
        var job = Run(job =>
        {
            TableStep.Run(job);
            // Leaves zoo.json as the only scene for SceneStep to check. The others may go only
            // after TableStep has run with the full set of scenes.
            foreach (var scene in job.Files("scenes", "*.json").Where(file => Path.GetFileName(file) != "zoo.json")) File.Delete(scene);
            return World.Scenes.SceneStep.Run(job);
        });
        Assert.Equal(["zoo.json(2)", "zoo.json(3)"], job.Faults.Select(fault => Path.GetFileName(fault.Split(": error : Event")[0])));
    }

    [Fact]
    public void All_mistakes_are_reported_at_once()
    {
        var job = Pack("Item.x.json", """
            [ { "Id": 7, "Weight": true, "Order": 1.5 },
              { "Id": 8, "RelatedId": null } ]
            """);
        // Weight, Order and RelatedId each hold a wrong value. Packing therefore goes on after a
        // fault, within a row as well as from one row to the next.
        Assert.Equal(3, job.Faults.Count);
    }

    [Fact]
    public void Constants_that_the_game_divides_by_must_not_be_0()
    {
        Copy();
        var path = Path.Combine(folder, "world/tables/Game.json");
        // The lookbehind leaves the name in place and replaces only its digits. The second pattern
        // takes out CoinFlySpeed along with its comma, so the file stays valid JSON and a missing
        // constant is told apart from one that is 0.
        var text = Regex.Replace(File.ReadAllText(path), """(?<="GridLength": )\d+""", "0");
        File.WriteAllText(path, Regex.Replace(text, """ "CoinFlySpeed": [\d.]+,""", ""));
        var faults = Run().Faults.Select(fault => fault.Split(": error : ")[1]);
        // Sorted, so that the test doesn't depend on the order in which the faults are found.
        Assert.Equal(["Game.CoinFlySpeed is missing", "Game.GridLength: must not be 0"], faults.Order());
    }

    [Fact]
    public void The_same_sources_give_the_same_bytes()
    {
        // Directory.GetFiles promises no order, so the paths are sorted by ordinal value before
        // the contents are compared in pairs.
        byte[][] Files(Job job) =>
            [.. Directory.GetFiles(job.Output, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal).Select(File.ReadAllBytes)];
        var first = Files(Pack("Item.x.json", """[{ "Id": 7, "Name": "Rope" }]"""));
        // Removes the first result, so that the second run has to write everything anew. The
        // sources stay, which is why the next line calls Run and not Pack: Copy would stop at the
        // first file that already exists.
        Directory.Delete(Path.Combine(folder, "packed"), recursive: true);
        Assert.Equal(first, Files(Run()));
        // Without this, two packs that wrote no files at all would count as equal.
        Assert.NotEmpty(first);
    }

    [Fact]
    public void Lists_in_texts_may_use_names_and_are_packed_with_ids()
    {
        var job = Pack("Building.x.json", """[{ "Id": 7, "FixMaterial": "wood,3; 1002,1;" }]""");
        TableFiles.Load(job.Output);
        // The name "wood" becomes 1001, an ID stays as it is, and the space and the last semicolon
        // are gone.
        Assert.Equal("1001,3;1002,1", BuildingConfig.GetConfig(7)!.FixMaterial);
    }

    [Fact]
    public void A_raid_preloads_the_models_and_effects_of_its_enemies()
    {
        Copy();
        // The two effects name each other as the next one, so whatever collects them must notice
        // that it has been there before. Each appears once in the expected line "77,78,".
        Add("Effect.x.json", """[{ "Id": 77, "EffectCompleteId": 78 }, { "Id": 78, "EffectCompleteId": 77 }]""");
        Add("GeneralModel.x.json", """[{ "Id": 76, "DeathEffect": [77] }]""");
        Add("Enemy.x.json", """[{ "Id": 75, "GeneralModelId": 76 }]""");
        Add("Raid.x.json", """[{ "Id": 74, "$enemies": [75] }]""");
        // The line break put in front lets the expected block match at the very start of the file,
        // too, and still makes sure that 74 is a whole line and not the end of a longer ID.
        Assert.Contains("\n74\n75|76,\n77,78,\n", "\n" + File.ReadAllText(Path.Combine(Run().Output, "preload_info.txt")));
    }

    [Theory]
    [InlineData("table A\n  Id:u Size:x", "'Size:x' must look like Name:type")]
    [InlineData("table A\n  Id:u Other:u>Itme", "there is no table Itme")]
    [InlineData("table A\n  Id:u Size:f Size:u", "A has two columns called Size")]
    [InlineData("table A\n  Size:f", "the first column of A must be Id:u")]
    [InlineData("table A\ntable B gte", "'table B gte' doesn't begin a table, an enum or a base")]
    public void A_mistake_in_the_schema_is_reported_with_its_line(string text, string expected)
    {
        var path = Path.Combine(folder, "a.schema");
        File.WriteAllText(path, text);
        // A mistake in the schema is thrown at once as a FormatException instead of being
        // collected in a Job, so this test needs no copy of the world.
        Assert.Equal($"{path}(2): error : {expected}", Assert.Throws<FormatException>(() => SchemaFile.Read(path)).Message);
    }

    [Fact]
    public void A_column_that_the_game_needs_and_the_files_lack_is_reported()
    {
        Copy();
        var schema = Path.Combine(folder, "old.schema");
        // Replace changes nothing if the schema no longer holds these two columns side by side in
        // this form. There would then be no fault, and Assert.Single would fail.
        File.WriteAllText(schema, File.ReadAllText(Repo.Schema).Replace(" WinMoney:u WinCredit:u", ""));
        // Builds its own Job, because Run takes the repository's schema.
        var job = new Job(Path.Combine(folder, "world"), schema, Path.Combine(folder, "packed"));
        TableStep.Run(job);
        Assert.Contains("ArenaConfig.WinMoney, ArenaConfig.WinCredit", Assert.Single(job.Faults));
    }

    [Fact]
    public void Parts_of_the_schema_marked_as_our_own_are_left_out_of_other_peoples_tables()
    {
        Copy();
        var schema = Path.Combine(folder, "marked.schema");
        // A plus sign marks a part to leave out: here a column, a constant and a named row. Lacks
        // in the Job below does the same for single rows, in this case Item 1001.
        File.WriteAllText(schema, File.ReadAllText(Repo.Schema).Replace(" WinMoney:u ", " +WinMoney:u ").Replace(" GridLength:u!", " +GridLength:u!").Replace("@ Me ", "@ +Me "));
        var job = new Job(Path.Combine(folder, "world"), schema, Path.Combine(folder, "packed")) { Lacks = (table, id) => table == "Item" && id == 1001 };
        TableStep.Run(job);
        // The game that reads them back was built with a schema that marks only a table.
        Assert.Contains("needs: ArenaConfig.WinMoney (", Assert.Single(job.Faults));
        // Unlike the mistakes in rows above, this fault doesn't keep the data file from being
        // written. The test reads its tables directly, without the check for needed columns that
        // produced the fault.
        var tables = JqConfig.Db.Table.LoadTables(new JqConfig.DataReader(new MemoryStream(File.ReadAllBytes(Path.Combine(job.Output, TableFiles.DataName)))));
        // An index of -1 means that the table has no row with that ID. Blow is absent as well,
        // though none of the replacements above touches it.
        Assert.Equal((-1, false), (tables["ItemConfig"].GetIndex(1001), tables.ContainsKey("BlowConfig")));
        var sidecar = File.ReadAllLines(Path.Combine(job.Output, TableFiles.InfoName));
        Assert.DoesNotContain(sidecar, line => line.StartsWith("Game.GridLength:") || line.StartsWith("GeneralModel.Me:"));
        // Shows that names of GeneralModel are still written, so the absence of Me comes from its
        // mark and not from an empty section.
        Assert.Contains(sidecar, line => line.StartsWith("GeneralModel.EmptyModel:"));
    }

    /// <summary>
    /// Call it once per test, since a second Copy would meet files that exist and throw. To pack
    /// the same world again, use Run.
    /// </summary>
    private Job Pack(string file, string text)
    {
        Copy();
        Add(file, text);
        return Run();
    }

    /// <summary>
    /// Names start from the folder of tables, so "../panels/Zoo.json" leads to a folder beside it.
    /// A file of that name is overwritten.
    /// </summary>
    private void Add(string file, string text) => File.WriteAllText(Path.Combine(folder, "world/tables", file), text);

    /// <summary>
    /// Runs the step for tables if none is given. The text that a step returns is dropped, as the
    /// tests read the Job instead. Each call starts a new Job with no faults, but the output folder
    /// is the same, so files from an earlier run stay there unless the test deletes them.
    /// </summary>
    private Job Run(Func<Job, string>? step = null)
    {
        var job = new Job(Path.Combine(folder, "world"), Repo.Schema, Path.Combine(folder, "packed"));
        (step ?? TableStep.Run)(job);
        return job;
    }

    /// <summary>
    /// Gives the test a world of its own to change, so the repository's files stay as they are.
    /// Paths are taken relative to the root and not to the world, which puts the copy into a folder
    /// called world, where Add and Run expect it.
    /// </summary>
    private void Copy()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Repo.Root, "world"), "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(folder, Path.GetRelativePath(Repo.Root, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }
}
