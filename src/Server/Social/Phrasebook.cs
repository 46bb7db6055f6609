namespace Nerrin.Server;

/// <summary>The only phrases that this server can translate: a few things that strangers say to each other.</summary>
static class Phrasebook
{
    static readonly string[] Languages = ["en", "es", "tr", "zh-Hans", "zh-Hant"];

    static readonly string[][] Phrases =
    [
        ["Hello", "Hola", "Merhaba", "你好", "你好"],
        ["Goodbye", "Adiós", "Hoşça kal", "再见", "再見"],
        ["Thank you", "Gracias", "Teşekkürler", "谢谢", "謝謝"],
        ["Good luck", "Buena suerte", "İyi şanslar", "祝你好运", "祝你好運"],
        ["Help me", "Ayúdame", "Yardım et", "帮帮我", "幫幫我"],
        ["Follow me", "Sígueme", "Beni takip et", "跟我来", "跟我來"],
    ];

    /// <summary>The phrase in every language in which it reads differently. Empty for a line that isn't in the book.</summary>
    public static IEnumerable<TranslationContent> Translate(string line)
    {
        var said = line.Trim(' ', '.', '!', '¡', '。', '！');
        return
            from phrase in Phrases
            where phrase.Any(IsSaid)
            from version in Languages.Zip(phrase)
            where !IsSaid(version.Second)
            select new TranslationContent { type = version.First, content = version.Second };

        bool IsSaid(string words) => words.Equals(said, StringComparison.OrdinalIgnoreCase);
    }
}
