namespace Mox.Language;

/// <summary>The languages. A row number in the language table combines the language's number here with the text's own number.</summary>
public enum LANGUAGE_TYPE { CN = 10, EN = 11, ES = 12, TH = 13, TR = 14, KO = 15, TW = 16 }
