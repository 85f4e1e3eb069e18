using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>A text in the game's four languages.</summary>
public sealed record I18nInfo(string Zh_Cn, string En_Us, string ES_ES, string PT_PT);

/// <summary>Finds the game's texts by their keys.</summary>
public sealed class I18nUtil : BaseManager<I18nUtil>
{
    private static readonly (string Key, I18nInfo Text)[] fixedTexts =
    [
        ("Start", new("开始", "START", "empezar", "início")),
        ("Quiz", new("关卡", "Quiz", "Prue", "Quiz")),
        ("Day", new("天数", "Day", "Día", "Dia")),
        ("Reward", new("奖励", "Reward", "Premio", "prêmio")),
        ("Get Reward", new("获得奖励", "Get Reward", "Obtener recompensa", "Obtenha recompensa")),
        ("NextDay", new("明天再来", "Come back tomorrow\nto get your reward!", "¡Vuelve mañana para recibir\ntu recompensa!", "Volte amanhã para receber\nsua recompensa!")),
        ("Tips", new("敬请期待", "coming soon", "próximamente", "em breve")),
        ("Free", new("免费领取", "Free", "Libre", "Admissão gratuita")),
        ("Next", new("下一关", "Next", "Next", "Next")),
        ("Comp", new("完成", "Complete", "Next", "Next")),
        ("AdOh", new("哎呀 !", "Oh !", "Maldita sea ！", "Droga !")),
        ("AdFail", new("广告加载失败。", "Ad loading failed.", "Error al cargar el anuncio.", "O carregamento do anúncio falhou")),
        ("AdTry", new("请稍后再试", "Please try again later", "Por favor, inténtelo de nuevo más tarde", "Por favor, tente novamente mais tarde")),
        ("AdLoad", new("赞助商广告加载中", "Sponsor ad loading", "Carga de anuncios de patrocinador", "Carregamento de anúncio do patrocinador")),
        ("Lv80_Desire1", new("环游世界", "Travel", "Viajar", "Viagens")),
        ("Lv80_Desire2", new("暴瘦暴富", "Richer", "Más rico", "Richer.")),
        ("Lv80_Desire3", new("变美美美", "Beautiful", "Más hermoso", "Mais Bonita")),
        ("level$tips_i18n$1", new("阴天配雨伞-太阳配彩虹-雪人配雪花", "Cloudy day with umbrella - sun with rainbow - snowman with snowflake", "Día nublado con paraguas - sol con arco iris - Muñeco de nieve con nieve", "Dia nublado com guarda-chuva sol com arco-íris boneco de neve com flocos de neve")),
        ("level$title_i18n$50", new("找出有几处不同", "Find out how many differences are there in the image", "Descubre cuántas diferencias hay en la imagen.", "Descubra quantas diferenças existem na imagem.")),
    ];

    private readonly Dictionary<string, I18nInfo> texts = [];

    /// <summary>The text in the game's language, or in English where that has none; "" if nobody knows the key.</summary>
    public static string Get(string key)
    {
        if (!Instance.texts.TryGetValue(key, out var text))
        {
            Log.Info("dadadas" + key);
            return "";
        }

        var words = ResourceLoad.CurLang switch
        {
            LanguageType.zh_cn => text.Zh_Cn,
            LanguageType.en_us => text.En_Us,
            LanguageType.es_es => text.ES_ES,
            LanguageType.pt_pt => text.PT_PT,
            _ => "",
        };
        return words != "" ? words : text.En_Us;
    }

    public void init()
    {
        texts.Clear();
        foreach (var (key, text) in fixedTexts)
            texts.Add(key, text);

        var table = StaticPool.Get<I18nStatic>();
        for (var row = 1; row <= table.Count; row++)
            if (table.Get(row) is var item)
                texts.TryAdd(item.Key, new I18nInfo(item.ZhCn, item.EnUs, item.EsEs, item.PtPt));
    }
}
