namespace Mox.Language;

/// <summary>The languages. In the language table a row's number is that of the language followed by that of the text.</summary>
public enum LANGUAGE_TYPE { CN = 10, EN = 11, ES = 12, TH = 13, TR = 14, KO = 15, TW = 16 }
