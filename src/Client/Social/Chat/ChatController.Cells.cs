namespace Mox.Chat;

// Fits the chat panel's bubbles to their texts.
partial class ChatController
{
    public const int CHAT_CELL_WIDTH = 320, CHAT_ROW_HEIGHT = 16, CHAT_BG_EXTRA_X = 48, CHAT_BG_EXTRA_Y = 48;
    const int BaseCellHeight = 100, TimeAboveEdge = 20, ButtonGap = 4;
    const string Bubble = "ChatBG", Table = Bubble + "/GameObject/Table", Translated = Table + "/Translation/ChatLabel";

    /// <summary>Gives a chat bubble the size that its new texts need, and sends MESSAGE_CHAT_REFRESH_CELL_FINISHED when that is done.</summary>
    public void ResetChatCell(SceneObject cell, bool isSelf, int index, bool resetPos, float tempDestroyCellHeight)
    {
        cell.SetActive(true);
        Loosen(TextOf(cell, isSelf));
        if (!isSelf) Loosen(Part<Label>(cell, Translated));
        CoroutineMgr.Instance.StartCoroutine(ResetChatCellCo(cell, isSelf, index, resetPos, tempDestroyCellHeight));
    }

    public IEnumerator ResetChatCellCo(SceneObject cell, bool isSelf, int index, bool resetPos, float tempDestroyCellHeight)
    {
        yield return null;
        yield return null;
        // The chat line may have been removed by now, and its bubble with it.
        if (!cell.Alive()) yield break;
        cell.SetActive(true);
        var (text, bubble) = (Wrap(TextOf(cell, isSelf)), Part<Sprite>(cell, Bubble));
        bubble.Width = text.Width + CHAT_BG_EXTRA_X;
        bubble.Height = text.Height + (isSelf ? 0 : FitTranslation(cell)) + CHAT_BG_EXTRA_Y;
        var time = Part<Widget>(cell, Bubble + "/timeLabel").Transform;
        time.LocalPosition = time.LocalPosition with { Y = TimeAboveEdge - bubble.Height };
        if (isSelf) text.Pivot = Side.Left;
        else PlaceButton(bubble, index);
        // The links in the text have to move with their words.
        text.GetComponent<ChatText>()?.Refresh();
        // Without this, emoticons would appear a few frames after the text.
        text.ProcessEmotions();
        var offset = resetPos ? bubble.Height + BaseCellHeight - tempDestroyCellHeight : 0;
        EventConstants.MESSAGE_CHAT_REFRESH_CELL_FINISHED.Send(new object[] { cell, isSelf, offset });
    }

    /// <summary>Fits the bubble to the translation of its text, and returns the translation's height.</summary>
    static int FitTranslation(SceneObject cell)
    {
        var translation = Wrap(Part<Label>(cell, Translated));
        Part<Sprite>(cell, Table + "/Translation/Line").Width = translation.Width;
        return translation.Height;
    }

    static void PlaceButton(Sprite bubble, int index)
    {
        if (bubble.Transform.FindChild(index.ToString(CultureInfo.InvariantCulture))?.Object.GetComponent<Sprite>() is not { } button) return;
        button.Transform.LocalPosition = button.Transform.LocalPosition with
        {
            X = bubble.Width + button.Width + ButtonGap,
            Y = button.Height - bubble.Height + ButtonGap,
        };
    }

    static void Loosen(Label label)
    {
        // This text comes from another player, so markup in it mustn't have any effect.
        if (label.GetComponent<ChatText>() == null) label.Markup = false;
        label.Overflow = Overflow.Free;
        label.Height = CHAT_ROW_HEIGHT;
    }

    /// <summary>Limits a label's width. A longer text wraps, and determines the label's height.</summary>
    static Label Wrap(Label label)
    {
        label.Overflow = Overflow.Free;
        if (label.Width <= CHAT_CELL_WIDTH) return label;
        label.Overflow = Overflow.Height;
        label.Width = CHAT_CELL_WIDTH;
        return label;
    }

    static Label TextOf(SceneObject cell, bool isSelf) => Part<Label>(cell, (isSelf ? Bubble : Table) + "/ChatLabel");

    static T Part<T>(SceneObject cell, string path) where T : Widget =>
        cell.Transform.FindChild(path)?.Object.GetComponent<T>() ?? throw new ArgumentException($"the chat cell '{cell.Name}' has no {typeof(T).Name} '{path}'");
}
