using System.Globalization;
using Engine;
using War.Base;

namespace War.GameUp;

/// <summary>The texts of the start, which are there before any bundle: built-in files for each language, and one for all others.</summary>
public sealed class I18NManager : Component
{
    private const string DefaultFile = "i18n/default";

    private readonly Dictionary<string, Dictionary<string, object?>> languages = [];
    private Dictionary<string, object?> usual = [];

    public static I18NManager? Instance => Statics<State>.Now.Instance;

    /// <summary>A text in the player's language; the key itself if there is none.</summary>
    public static string GetText(string key)
    {
        if (Instance != null)
            return Instance.Find(key);

        Log.Warning("国际化化异常:" + key);
        return key;
    }

    protected override void OnCreate()
    {
        Statics<State>.Now.Instance = this;
        if (JsonTable.Parse(BuiltIn.FindText(DefaultFile)) is { } table)
            usual = table;
        else
            Log.Error("解析国际化文本文件失败 " + DefaultFile);
    }

    private string Find(string key)
    {
        var table = FindTable(I18NConfig.GetLanguageResPath(Device.Language));
        return table.TryGetValue(key, out var text) || usual.TryGetValue(key, out text)
            ? Convert.ToString(text, CultureInfo.InvariantCulture) ?? ""
            : key;
    }

    private Dictionary<string, object?> FindTable(string? path)
    {
        if (path == null)
            return usual;
        if (!languages.TryGetValue(path, out var table) && JsonTable.Parse(BuiltIn.FindText(path)) is { } read)
            table = languages[path] = read;
        return table ?? usual;
    }

    private sealed class State
    {
        public I18NManager? Instance;
    }
}

public static class I18NConfig
{
    /// <summary>The file with the texts of a language, or null.</summary>
    public static string? GetLanguageResPath(Language language) => language switch
    {
        Language.Chinese or Language.ChineseSimplified => "i18n/zh_CN",
        Language.ChineseTraditional => "i18n/zh_HK",
        Language.English => "i18n/en_US",
        Language.Indonesian => "i18n/id_ID",
        Language.Vietnamese => "i18n/vn_VN",
        Language.Thai => "i18n/th_TH",
        Language.Korean => "i18n/kr_KR",
        Language.German => "i18n/gm_GM",
        Language.French => "i18n/fc_FC",
        Language.Japanese => "i18n/jp_JP",
        Language.Russian => "i18n/ru_RU",
        _ => null,
    };
}

/// <summary>Shows a text of the start.</summary>
public sealed class I18NText : Component
{
    [Stored]
    private string _i18nKey = "";

    public string i18nKey
    {
        get => _i18nKey;
        set
        {
            _i18nKey = value;
            Show();
        }
    }

    protected override void OnStart() => Show();

    private void Show() => Get<Text>().Content = string.IsNullOrEmpty(_i18nKey) ? "" : I18NManager.GetText(_i18nKey);
}
