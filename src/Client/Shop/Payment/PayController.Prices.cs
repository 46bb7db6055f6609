using System.Text.RegularExpressions;

namespace Mox.Pay;

// Stores prices the way the player's store writes them. They are saved for the next start, and in case the store doesn't answer.
partial class PayController
{
    const string RateKey = "price_exchange_rate", SymbolKey = "price_symbole", SymbolBehindKey = "price_symbole_back", ProductsKey = "price_products";

    /// <summary>The product that is used to calculate the exchange rate: its price in dollars is known, and the store sends its local price.</summary>
    const string Yardstick = "gold_1";
    const float YardstickDollars = 4.99f;

    static readonly HashSet<string?> OwnKeys =
    [
        CacheKey, SentKey, PublicKeySetting, RecordAddressSetting, RecordSecretSetting, RateKey, SymbolKey, SymbolBehindKey, ProductsKey,
        .. typeof(PlayerPrefsKeyConstants).GetFields().Select(key => key.GetValue(null) as string),
    ];

    readonly Dictionary<string, float> _allPriceDict = [];
    string _skuDetails = "";
    Dictionary<string, string>? _SkuPriceDict;

    /// <summary>The price of each product. Recalculated when the store or the shop has sent more.</summary>
    Dictionary<string, string> SkuPriceDict
    {
        get
        {
            if (_SkuPriceDict == null) AnalysisSku(_SkuPriceDict = []);
            return _SkuPriceDict;
        }
    }

    static string[] StoredProducts => Prefs.GetString(ProductsKey).Split(';', StringSplitOptions.RemoveEmptyEntries);

    public void NativeCallPayInfo(string skuDetails) => (_skuDetails, _SkuPriceDict) = (skuDetails, null);

    public void AddPayPrice(string productId, float dollar)
    {
        if (productId != "" && _allPriceDict.TryAdd(productId, dollar)) _SkuPriceDict = null;
    }

    /// <summary>Whether a price may be saved under the product's id. The id comes from the store, and mustn't overwrite another setting.</summary>
    static bool IsFreeKey(string id) => !OwnKeys.Contains(id) && (!Prefs.HasKey(id) || StoredProducts.Contains(id));

    void AnalysisSku(Dictionary<string, string> prices)
    {
        foreach (var piece in _skuDetails.Split(';'))
        {
            if (piece.Split(':') is not [var id, var price, ..] || !_allPriceDict.ContainsKey(id)) continue;
            if (!IsFreeKey(id))
            {
                LogUtils.Warn($"the product '{id}' has the same name as a setting");
                continue;
            }
            Prefs.SetString(ProductsKey, string.Join(';', StoredProducts.Union([id])));
            Prefs.SetString(id, prices[id] = price);
        }
        if (prices.TryGetValue(Yardstick, out var yardstick)) ParseRateSymbole(yardstick);
    }

    /// <summary>Matches a decimal comma: the last comma, if one or two digits follow it.</summary>
    [GeneratedRegex(@",(?=[0-9]{1,2}[^0-9,]*$)(?![0-9]*\.[0-9])")]
    private static partial Regex DecimalComma();

    static void ParseRateSymbole(string price)
    {
        var text = string.Concat(price.Where(letter => !char.IsWhiteSpace(letter)));
        if (DecimalComma().IsMatch(text)) text = DecimalComma().Replace(text.Replace(".", ""), ".");
        text = text.Replace(",", "");
        var first = text.AsSpan().IndexOfAny("0123456789.");
        if (first < 0) return;
        var isBehind = first == 0;
        var cut = isBehind ? text.AsSpan().LastIndexOfAny("0123456789.") + 1 : first;
        var (number, symbol) = isBehind ? (text[..cut], text[cut..]) : (text[cut..], text[..cut]);
        if (!StringUtil.IsNumber(number) && !StringUtil.IsDouble(number)) return;
        var rate = (float)(double.Parse(number, CultureInfo.InvariantCulture) / YardstickDollars);
        Prefs.SetFloat(RateKey, rate);
        Prefs.SetString(SymbolKey, symbol);
        Prefs.SetInt(SymbolBehindKey, isBehind ? 1 : 0);
        Log.Debug(FormattableString.Invariant($"ParseRateSymbole sesult _symbole:{symbol},_exRate:{rate},_symBack:{isBehind}"));
    }

    /// <summary>The store's price of the product. Without a product, converts an amount of dollars into the store's currency.</summary>
    public string GetPriceByProductId(string? dollarStr, string? productId)
    {
        var prices = SkuPriceDict;
        if (string.IsNullOrEmpty(productId)) return string.IsNullOrEmpty(dollarStr) ? "" : Converted(dollarStr);
        if (prices.TryGetValue(productId, out var price)) return price;
        LogUtils.Warn($"without key : {productId} in SkuPriceDict, get from cache");
        return IsFreeKey(productId) ? Prefs.GetString(productId) : "";
    }

    static string Converted(string dollarStr)
    {
        var (symbol, rate, behind) = (Prefs.GetString(SymbolKey), Prefs.GetFloat(RateKey), Prefs.GetInt(SymbolBehindKey));
        Log.Debug(FormattableString.Invariant($"pay _symbole:{symbol},_exRate:{rate},_symBack:{behind}"));
        if (rate > 0 && symbol != "" && float.TryParse(dollarStr, NumberStyles.Float, CultureInfo.InvariantCulture, out var dollars))
            return string.Format(CultureInfo.InvariantCulture, behind == 1 ? "{1:N2}{0}" : "{0}{1:N2}", symbol, rate * dollars);
        LogUtils.Warn($"the price ${dollarStr} can't be shown in the player's currency");
        return $"${dollarStr}";
    }
}
