using System.Text;
using Engine;
using Vesk.MiniGameBase;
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

    /// <summary>Kept from one start to the next.</summary>
    public static LanguageType CurLang
    {
        get => Statics<State>.Now.Language;
        set
        {
            Statics<State>.Now.Language = value;
            var info = GetLocalAppInfo();
            if (info.curLanguage == value)
                return;

            info.curLanguage = value;
            SaveLocalAppInfo(info);
        }
    }

    /// <summary>Whether assets come from the framework's own bundles; otherwise from the client's content.</summary>
    public static bool EnableAssetBundle
    {
        get => Statics<State>.Now.HasBundles;
        set => Statics<State>.Now.HasBundles = value;
    }

    private static Dictionary<EngineObject, (string Path, int Count)> Loaded => Statics<State>.Now.Loaded;

    /// <summary>Finds files among the newer ones first, then among those that came with the game.</summary>
    public static void InitResourceLoad()
    {
        CheckUnusedUpdate();
        AssetBundleManager.AddFullPath(PathConst.AB_DIR_WITH_ASSETS + "/?", front: true);
        FileUtils.Instance.AddSearchPath(GetUpdateResPath(), front: true);
        FileUtils.Instance.AddSearchPath(GetPackageResPath(), front: false);
        Statics<State>.Now.Language = GetLocalAppInfo().curLanguage;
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

        var made = EnableAssetBundle ? LoadFull(name, AssetBundleManager.LoadSceneObject) : Copy(AssetEditorManager.LoadResource<SceneObject>(name + ".template"));
        if (made == null)
        {
            Log.Error($"LoadTemplate error ! name = {name}，资源不存在或者有问题");
            return null;
        }

        made.GetOrAdd<TemplateInfo>().templateName = name;
        return made;
    }

    public static Material? LoadMaterial(string name) => Load<Material>(name, ".material");

    public static Shader? LoadShader(string name) => Load<Shader>(name, ".shader");

    public static SoundClip? LoadAudioClip(string name, string ext) => Load<SoundClip>(name, ext);

    public static Texture? LoadTexture(string name, string ext) => Load<Texture>(name, ext);

    public static Sprite? LoadSprite(string name, string ext) => Load<Sprite>(name, ext);

    /// <summary>A sprite of the framework's own bundles.</summary>
    public static Sprite? LoadSpriteAtlasForUi(string name) => EnableAssetBundle ? LoadResource<Sprite>(name) : null;

    /// <param name="bAfterRemove">Whether its bundle may be closed afterwards. Otherwise it stays open.</param>
    public static TextAsset? LoadTextAsset(string name, bool bAfterRemove, string ext) => LoadData<TextAsset>(name, bAfterRemove, ext);

    /// <inheritdoc cref="LoadTextAsset"/>
    public static DataAsset? LoadDataAsset(string name, bool bAfterRemove, string ext) => LoadData<DataAsset>(name, bAfterRemove, ext);

    /// <summary>Finds an asset. One of the framework's own bundles stays open until <see cref="UnloadResource"/>.</summary>
    /// <param name="name">With its ending, unless there are such bundles.</param>
    public static T? LoadResource<T>(string name) where T : EngineObject => EnableAssetBundle ? LoadFull(name, LoadKey<T>) : AssetEditorManager.LoadResource<T>(name);

    /// <summary>The same, but the bundle stays open as long as an object lives.</summary>
    public static T? LoadResourceWithBinding<T>(SceneObject owner, string name) where T : EngineObject =>
        EnableAssetBundle ? LoadFull(name, path => AssetBundleManager.LoadAssetWithBinding<T>(owner, path)) : AssetEditorManager.LoadResource<T>(name);

    /// <summary>All assets of a kind in a folder of the framework's own bundles.</summary>
    public static T[] LoadAllAssetInDir<T>(string dir) where T : EngineObject =>
        EnableAssetBundle ? [.. AssetBundleManager.GetAllFileInDir(dir).Select(LoadKey<T>).OfType<T>()] : [];

    /// <summary>Lets go of an asset once, as often as it was loaded.</summary>
    public static void UnloadResource(EngineObject? asset)
    {
        if (asset == null || !Loaded.Remove(asset, out var known))
            return;

        if (known.Count > 1)
            Loaded[asset] = (known.Path, known.Count - 1);
        AssetBundleManager.ReleaseAB(known.Path);
    }

    public static void UnloadAllAsset<T>(IEnumerable<T> assets) where T : EngineObject
    {
        foreach (var asset in assets)
            UnloadResource(asset);
    }

    /// <summary>Loads assets beside the frame.</summary>
    /// <param name="allInBundle">With all others of their bundles.</param>
    /// <param name="taskName">By which <see cref="StopPreloadByName"/> knows it.</param>
    public static void PreloadResource(IEnumerable<string> names, bool allInBundle, string taskName, Action? doneCall)
    {
        if (EnableAssetBundle)
            AssetBundleManager.Preload(names.Select(AssetBundleManager.FindFullName).OfType<string>(), allInBundle, taskName, doneCall);
        else
            AssetEditorManager.Preload(names, taskName, doneCall);
    }

    public static void StopPreloadByName(string taskName)
    {
        if (EnableAssetBundle)
            AssetBundleManager.StopPreloadTaskByName(taskName);
        else
            AssetEditorManager.StopPreloadTaskByName(taskName);
    }

    public static void AddDontUnload(string bundleName)
    {
        if (EnableAssetBundle)
            AssetBundleManager.AddDontUnloadBundleName(bundleName);
    }

    public static void CheckAllAssetBundle() => AssetBundleManager.CheckAllUnused();

    /// <summary>Closes the bundles that were opened for the framework.</summary>
    public static void UnloadAllResource()
    {
        AssetBundleManager.ResetAll();
        AssetEditorManager.ResetAll();
        Loaded.Clear();
        FileUtils.Instance.PurgeCachedEntries();
    }

    private static T? Load<T>(string name, string ext) where T : EngineObject => LoadResource<T>(EnableAssetBundle ? name : name + ext);

    private static T? LoadKey<T>(string key) where T : EngineObject
    {
        var asset = AssetBundleManager.LoadAssetAndRetainAB<T>(key);
        if (asset != null)
            Loaded[asset] = (key, Loaded.GetValueOrDefault(asset).Count + 1);
        return asset;
    }

    private static T? LoadData<T>(string name, bool isReleased, string ext) where T : EngineObject
    {
        if (!EnableAssetBundle)
            return AssetEditorManager.LoadResource<T>(name + ext);

        return LoadFull(name, path =>
        {
            var asset = AssetBundleManager.LoadAssetAndRetainAB<T>(path);
            if (asset != null && isReleased)
                AssetBundleManager.ReleaseAB(path);
            return asset;
        });
    }

    private static T? LoadFull<T>(string name, Func<string, T?> load) where T : EngineObject => AssetBundleManager.FindFullName(name) is { } path ? load(path) : null;

    private static SceneObject? Copy(SceneObject? template) => template != null ? Scene.Create(template) : null;

    /// <summary>Once a newer game is installed, files that were downloaded for the old one are of no use.</summary>
    private static void CheckUnusedUpdate()
    {
        var update = GetUpdateResPath();
        var (packed, downloaded) = (ReadInfo(GetPackageResPath()), ReadInfo(update));
        if (packed == null || (downloaded != null && downloaded.appVersion == packed.appVersion && downloaded.isReleaseOk))
            return;

        Log.Info("删除更新目录");
        if (downloaded != null)
            (packed.curLanguage, packed.assetVersion) = (downloaded.curLanguage, downloaded.assetVersion);
        FileUtils.Instance.ClearFolder(update);
        SaveLocalAppInfo(packed);
    }

    private static AppInfo? ReadInfo(string folder)
    {
        var path = Path.Combine(folder, PathConst.APP_INFO_FILE_NAME);
        try
        {
            return File.Exists(path) ? Json.Read<AppInfo>(File.ReadAllText(path)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"{path} can't be read: {error.Message}");
            return null;
        }
    }

    [OutlivesGame]
    private sealed class State
    {
        public LanguageType Language = LanguageType.zh_cn;
        public AppInfo? Info;
        public bool HasBundles;
        public readonly Dictionary<EngineObject, (string Path, int Count)> Loaded = [];
    }
}
