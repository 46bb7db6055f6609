namespace Mox.Language;

/// <summary>The languages. The number of a row in the language table is made of the language's number here and the text's own number.</summary>
public enum LANGUAGE_TYPE { CN = 10, EN = 11, ES = 12, TH = 13, TR = 14, KO = 15, TW = 16 }
