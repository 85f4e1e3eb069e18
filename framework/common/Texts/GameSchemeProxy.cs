using Engine;

namespace War.Common;

/// <summary>How C# code asks the scripts for texts in the player's language. The scripts set the hooks.</summary>
public static class GameSchemeProxy
{
    public delegate string? GetLangHandler(int langId, string? lang, string? defaultString);

    public delegate string? SceneObjectHandler(SceneObject sceneObject);

    public static GetLangHandler? OnGetLang { get => Now.OnGetLang; set => Now.OnGetLang = value; }

    /// <summary>Tells the language in use, as "zh".</summary>
    public static Func<string?>? OnGetUseLang { get => Now.OnGetUseLang; set => Now.OnGetUseLang = value; }

    public static SceneObjectHandler? OnTranslateSceneObject { get => Now.OnTranslateSceneObject; set => Now.OnTranslateSceneObject = value; }

    public static SceneObjectHandler? OnSetFontSize { get => Now.OnSetFontSize; set => Now.OnSetFontSize = value; }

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

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public GetLangHandler? OnGetLang;
        public Func<string?>? OnGetUseLang;
        public SceneObjectHandler? OnTranslateSceneObject;
        public SceneObjectHandler? OnSetFontSize;
    }
}
