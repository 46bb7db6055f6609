using Mox.GUI.Common;

namespace Mox.GUI;

/// <summary>The answers that the player can choose from in a dialogue. Each answer leads to a row of the table Dialog.</summary>
public sealed class DialogOptionsPanel : BasePanel
{
    /// <summary>Subjects, such as quests, that a speaker offers in addition to the answers in the dialogue's row.</summary>
    static (uint Dialog, List<uint>? Ids, List<string>? Names) offer;

    public CommonSelectBtnsList list = null!;

    internal static void Offer(uint dialog, List<uint>? ids, List<string>? names) => offer = (dialog, ids, names);
    internal static bool HasOffer(uint dialog) => offer.Dialog == dialog && offer is { Ids.Count: > 0, Names: not null };

    internal bool Shows => list.panel is { ActiveSelf: true };

    internal void ShowAnswersTo(DialogConfig row)
    {
        if (row.DialogBranchs.Length > 0) Show([.. row.DialogBranchs], [.. row.DialogBranchsText]);
        else if (HasOffer(row.Id)) Show(offer.Ids!, offer.Names!);
    }

    /// <summary>Opens with a list of three values: the current dialogue, the rows to choose from, and their names.</summary>
    public override void OnShow(PanelMessage msg)
    {
        if (msg.data is object?[] and [uint, List<uint> ids, List<string> names]) Show(ids, names);
    }

    void Show(List<uint> ids, List<string> names)
    {
        string[] texts = [.. ids.Select((_, i) => names.ElementAtOrDefault(i) ?? "…")];
        list.Init(texts, chosen =>
        {
            GuiUtils.ShowDialog(ids[chosen]);
            return true;
        }, new Vector3(0, texts.Length * list.everyBtnHeight, 0));
        foreach (var button in list.Object.GetComponentsInChildren<CommonSelectBtn>()) button.Name = $"Option{button.index + 1}";
        // Gives the new buttons their sizes now, since everything around them is placed by these.
        Layouts.Settle(list.Object);
        foreach (var widget in list.Object.GetComponentsInChildren<Widget>()) widget.ResetAnchors();
        list.btnRoot?.Reposition();
        // The player can't know after which line a question comes, so a press that was meant for the next line must not choose an answer.
        Sight.NoteCome(list.Object);
    }

    public void Hide() => list.Hide();
}
