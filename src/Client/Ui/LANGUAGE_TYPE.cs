namespace Mox.Language;

/// <summary>The number stands before a text's own in the language table.</summary>
public enum LANGUAGE_TYPE { CN = 10, EN = 11, ES = 12, TH = 13, TR = 14, KO = 15, TW = 16 }
