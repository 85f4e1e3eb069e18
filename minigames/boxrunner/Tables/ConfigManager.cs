using Engine;

namespace BoxRunner;

/// <summary>Holds the tables of the screens.</summary>
public sealed class ConfigManager : Component
{
    public SignInConfig SignInConfig = null!;

    /// <summary>Figures for the runner.</summary>
    public SkinConfig SkinConfig = null!;

    /// <summary>Colours for the bricks.</summary>
    public SkinConfig FloorConfig = null!;

    public static ConfigManager Instance => Scene.Get<ConfigManager>();
}

/// <param name="type">2 for what is sold for coins.</param>
/// <param name="price">In coins.</param>
public sealed record SkinInInfo(int id, string nameEnglish, string nameChinese, int type, int price)
{
    public const int ForCoins = 2;

    public string Name => AppData.Instance.languageType == LanguageType.English ? nameEnglish : nameChinese;
}

public sealed class SkinConfig : BaseConfig<SkinInInfo>
{
    protected override SkinInInfo MakeInfo(List<string> cells) => new(NumberOf(cells[0]), cells[1], cells[2], NumberOf(cells[3]), NumberOf(cells[4]));

    protected override int IdOf(SkinInInfo info) => info.id;
}

/// <summary>What a day of the sign-in brings.</summary>
/// <param name="type">0 for coins, 1 for a figure.</param>
/// <param name="num">How many coins, or which figure.</param>
public sealed record SignInInfo(int id, int type, string dayChinese, string dayEnglish, string nameEnglish, string nameChinese, int num)
{
    public const int Figure = 1;

    public string Day => AppData.Instance.languageType == LanguageType.English ? dayEnglish : dayChinese;

    public string Name => AppData.Instance.languageType == LanguageType.English ? nameEnglish : nameChinese;
}

public sealed class SignInConfig : BaseConfig<SignInInfo>
{
    protected override SignInInfo MakeInfo(List<string> cells) =>
        new(NumberOf(cells[0]), NumberOf(cells[1]), cells[2], cells[3], cells[4], cells[5], NumberOf(cells[6]));

    protected override int IdOf(SignInInfo info) => info.id;
}
