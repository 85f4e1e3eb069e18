using System.Text;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

public enum LanguageType
{
    None,
    zh_cn,
    en_us,
    es_es,
    pt_pt,
    ja_jp,
    zh_tw,
    hi_in,
}

/// <summary>Loads assets by names without an ending, and knows the framework's folders and language.</summary>
public static class ResourceLoad
{
    private const int LevelOfAll = 10;
    private const int FirstFullLevel = 2;

    public static LanguageType CurLang
    {
        get => Statics<State>.Now.Language;
        set => Statics<State>.Now.Language = value;
    }

    /// <summary>Finds files among the newer ones first, then among those that came with the game.</summary>
    public static void InitResourceLoad()
    {
        CheckUnusedUpdate();
        FileUtils.Instance.AddSearchPath(GetUpdateResPath(), front: true);
        FileUtils.Instance.AddSearchPath(GetPackageResPath(), front: false);
    }

    /// <summary>What files in several languages have in their names.</summary>
    public static string GetLanguageMark() => CurLang.ToString();

    public static string GetPackageResPath() => Path.Combine(PathUtil.AppContentPath, "casualgame/brainteaser/pkg");

    /// <summary>Newer files than those that came with the game.</summary>
    public static string GetUpdateResPath() => Path.Combine(PathUtil.DataPath, "update");

    public static string GetLocalDataPath() => Path.Combine(PathUtil.DataPath, "local");

    public static AppInfo GetLocalAppInfo() => Statics<State>.Now.Info ??= ReadInfo(GetUpdateResPath()) ?? ReadInfo(GetPackageResPath()) ?? new AppInfo { curLevel = LevelOfAll };

    public static void ClearLocalAppInfo() => Statics<State>.Now.Info = null;

    public static bool SaveLocalAppInfo(AppInfo appInfo)
    {
        try
        {
            SaveJson(appInfo, Path.Combine(GetUpdateResPath(), PathConst.APP_INFO_FILE_NAME));
            Statics<State>.Now.Info = appInfo;
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"save config error {error.Message}");
            ClearLocalAppInfo();
            return false;
        }
    }

    public static int GetResourceLevel() => GetLocalAppInfo().curLevel;

    public static bool CheckIsInBasicLevel() => GetResourceLevel() < FirstFullLevel;

    public static bool UpdateResourceLevel(int newLevel)
    {
        var info = GetLocalAppInfo();
        info.curLevel = newLevel;
        return SaveLocalAppInfo(info);
    }

    public static void SaveJson(object obj, string path) => SaveFile(Encoding.UTF8.GetBytes(Json.Write(obj)), path);

    /// <summary>Writes a file whole or not at all.</summary>
    public static void SaveFile(byte[] bytes, string path) => SafeFile.Write(path, bytes);

    /// <summary>Takes an object out of the pool, or makes one.</summary>
    /// <returns>Null, and an error in the log, if there is no such template.</returns>
    public static SceneObject? LoadTemplate(string name)
    {
        var pooled = TemplatePoolManager.Instance.Get(name);
        if (pooled != null)
            return pooled;

        var template = LoadResource<SceneObject>(name + ".template");
        if (template == null)
        {
            Log.Error($"LoadTemplate error ! name = {name}，资源不存在或者有问题");
            return null;
        }

        var made = Scene.Create(template);
        made.Add<TemplateInfo>().templateName = name;
        return made;
    }

    public static Material? LoadMaterial(string name) => LoadResource<Material>(name + ".material");

    public static SoundClip? LoadAudioClip(string name, string ext) => LoadResource<SoundClip>(name + ext);

    public static Texture? LoadTexture(string name, string ext) => LoadResource<Texture>(name + ext);

    public static Sprite? LoadSprite(string name, string ext) => LoadResource<Sprite>(name + ext);

    public static TextAsset? LoadTextAsset(string name, string ext) => LoadResource<TextAsset>(name + ext);

    /// <summary>Finds an asset in the client's open bundles.</summary>
    /// <param name="name">With its ending.</param>
    public static T? LoadResource<T>(string name) where T : EngineObject => AssetBundleManager.FindFullName(name) is { } path ? Assets.Find<T>(path) : null;

    /// <summary>Opens the bundles of assets beside the frame.</summary>
    /// <param name="taskName">By which <see cref="StopPreloadByName"/> knows it.</param>
    public static void PreloadResource(IEnumerable<string> names, string taskName, Action? doneCall) => AssetBundleManager.Preload(names, taskName, doneCall);

    public static void StopPreloadByName(string taskName) => AssetBundleManager.StopPreloadTaskByName(taskName);

    /// <summary>Closes the bundles that were opened for the framework.</summary>
    public static void UnloadAllResource()
    {
        AssetBundleManager.ResetAll();
        FileUtils.Instance.PurgeCachedEntries();
    }

    /// <summary>Once a newer game is installed, files that were downloaded for the old one are of no use.</summary>
    private static void CheckUnusedUpdate()
    {
        var update = GetUpdateResPath();
        var (packed, downloaded) = (ReadInfo(GetPackageResPath()), ReadInfo(update));
        if (packed == null || (downloaded != null && downloaded.appVersion == packed.appVersion && downloaded.isReleaseOk))
            return;

        Log.Info("删除更新目录");
        if (downloaded != null)
            packed.curLanguage = downloaded.curLanguage;
        FileUtils.Instance.ClearFolder(update);
        SaveLocalAppInfo(packed);
    }

    private static AppInfo? ReadInfo(string folder)
    {
        var path = Path.Combine(folder, PathConst.APP_INFO_FILE_NAME);
        return File.Exists(path) ? Json.Read<AppInfo>(File.ReadAllText(path)) : null;
    }

    private sealed class State
    {
        public LanguageType Language = LanguageType.zh_cn;
        public AppInfo? Info;
    }
}
