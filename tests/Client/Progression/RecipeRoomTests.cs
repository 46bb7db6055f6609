using Mox.GUI;
using Mox.Language;
using Nerrin.Driving;

namespace Nerrin.Client.Tests.Progression;

public sealed class RecipeRoomTests : PlayedTests
{
    /// <summary>Whatever the hero's level shows about a recipe leaves room for its materials.</summary>
    [Theory]
    [InlineData("English", 1)]
    [InlineData("English", 5)]
    [InlineData("English", 10)]
    [InlineData("Español", 1)]
    [InlineData("Español", 5)]
    [InlineData("Español", 10)]
    public void The_materials_of_every_recipe_stay_within_its_row(string language, int level)
    {
        game.Prepare($$"""{ "Hero": { "level": {{level}} } }""");
        game.WalkIn();
        LanguageMgr.Instance.SetLanguage(language);
        PanelManager.CheckShow(PanelId.BLUEPRINT);
        var list = game.Find("Recipes/List");
        game.Scroll("Recipes/List", 100);
        SortedSet<string> seen = [], outside = [];
        for (var before = -1; before < seen.Count; game.Scroll("Recipes/List", -3))
        {
            before = seen.Count;
            game.Play(0.3);
            foreach (var row in list.GetComponentsInChildren<Button>().Where(button => button.Object.Name.StartsWith("Entry")))
            {
                var name = Scenes.Find(row.Object.Path + "/Name")!.GetComponent<Label>()!.Text;
                seen.Add(name);
                if (row.Object.GetComponentsInChildren<Button>().Where(slot => slot != row).Max(Right) > Right(row) - 10) outside.Add(name);
            }
        }
        LanguageMgr.Instance.SetLanguage("English");
        Assert.Equal((true, ""), (seen.Count > 30, string.Join(", ", outside)));

        static float Right(Button button) => PanelSpace.ToScreen(button.Transform, button.GetComponent<Widget>()!.Rectangle.Max).X;
    }
}
