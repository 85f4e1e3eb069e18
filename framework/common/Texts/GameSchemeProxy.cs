using Engine;

namespace War.Common;

/// <summary>How C# code asks the scripts for texts in the player's language. The scripts set the hooks.</summary>
public static class GameSchemeProxy
{
    static GameSchemeProxy() => Game.Ended += static () => (OnGetLang, OnGetUseLang, OnTranslateSceneObject, OnSetFontSize) = (null, null, null, null);

    public delegate string? GetLangHandler(int langId, string? lang, string? defaultString);

    public delegate string? SceneObjectHandler(SceneObject sceneObject);

    public static GetLangHandler? OnGetLang { get; set; }

    /// <summary>Tells the language in use, as "zh".</summary>
    public static Func<string?>? OnGetUseLang { get; set; }

    public static SceneObjectHandler? OnTranslateSceneObject { get; set; }

    public static SceneObjectHandler? OnSetFontSize { get; set; }

    public static class Lang
    {
        public static string? Get(int key, string? lang = null, string? defaultString = null) => OnGetLang?.Invoke(key, lang, defaultString);

        public static string? GetUseLang() => OnGetUseLang?.Invoke();
    }

    public static class LangUtil
    {
        public static void TranslateSceneObject(SceneObject sceneObject) => OnTranslateSceneObject?.Invoke(sceneObject);

        public static void SetFontSize(SceneObject sceneObject) => OnSetFontSize?.Invoke(sceneObject);
    }
}
