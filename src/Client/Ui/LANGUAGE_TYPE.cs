namespace Mox.Language;

/// <summary>The number stands before a text's own in the language table.</summary>
public enum LANGUAGE_TYPE { CN = 10, EN, ES, TH, TR, KO, TW }
