using System.Numerics;
using Engine;
using War.Base;

namespace War.UI;

/// <summary>Brings heavy decorations below its object while a screen is shown: one template out of each of some bundles.</summary>
public class DynamicSceneObjectLoader : Component
{
    private int round; // answers to an earlier one come too late

    public List<string> abnames = [];

    /// <summary>What was made, by the names of the bundles.</summary>
    [NotStored]
    public Dictionary<string, SceneObject> gos = [];

    /// <summary>Told once, of the first one that is there.</summary>
    [NotStored]
    public Action<SceneObject>? loadComplete;

    /// <summary>Both are for scripts.</summary>
    public int versionCode = 1;
    public float delayTickerId = -1;

    /// <summary>The seconds that <see cref="DelayLoad"/> waits.</summary>
    public float delayLoadTime;

    /// <summary>Whether it has been told to load.</summary>
    [NotStored]
    public bool isInit;

    /// <summary>Whether all takes the layer of its object.</summary>
    public bool flowParentLayer;

    public void Load()
    {
        if (isInit)
            return;

        isInit = true;
        LoadAssets();
    }

    public void LoadAssets()
    {
        foreach (var name in abnames)
            LoadAbAsset(name, OnAbGoLoaded);
    }

    public void LoadAbAsset(string res, Action<string, SceneObject>? loadedCallback)
    {
        var asked = round;
        AssetLoader.LoadAssetAsync(res, null, asset =>
        {
            if (asset is SceneObject template && isInit && asked == round && !IsDestroyed && loadedCallback != null && !gos.ContainsKey(res))
            {
                loadedCallback(res, template);
                return;
            }

            AssetLoader.UnloadAssetBundle(res);
            Log.Error("异步ab资源卸载！res=" + res);
        });
    }

    public void OnAbGoLoaded(string abName, SceneObject targetObject)
    {
        if (IsDestroyed)
            return;

        var made = Scene.Create(targetObject, Object);
        (made.Transform.LocalPosition, made.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        gos[abName] = made;
        if (flowParentLayer)
            foreach (var part in made.FindAll<Transform>(In.AllChildren))
                part.Object.Layer = Object.Layer;

        var told = loadComplete;
        loadComplete = null;
        try
        {
            told?.Invoke(made);
        }
        catch (Exception error)
        {
            Log.Error("DynamicSceneObjectLoader:" + error);
        }
    }

    public void Unload()
    {
        isInit = false;
        round++;
        UnloadAbAndClearGos();
    }

    public void UnloadAbAndClearGos()
    {
        foreach (var (name, made) in gos)
        {
            if (made != null)
                made.DestroyNow();
            AssetLoader.UnloadAssetBundle(name);
        }

        gos.Clear();
    }

    /// <summary>For scripts to start.</summary>
    public IEnumerator<Wait> DelayLoad()
    {
        yield return Wait.Seconds(delayLoadTime);
        LoadAssets();
    }

    protected override void OnDestroy()
    {
        Unload();
        loadComplete = null;
    }
}
