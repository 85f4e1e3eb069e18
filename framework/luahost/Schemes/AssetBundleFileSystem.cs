using Engine;
using War.Base;
using War.Common;

namespace War.Script;

public sealed partial class GameSchemeMgr
{
    /// <summary>The texts of a bundle, by the names of their files.</summary>
    public sealed class AssetBundleFileSystem : IExternalFileSystem
    {
        private readonly Dictionary<string, byte[]> schemeBytes = [];

        public byte[]? ReadAllBytes(string strFilePath) => schemeBytes.GetValueOrDefault(strFilePath);

        public bool IsFileExist(string strFilePath) => schemeBytes.ContainsKey(strFilePath);

        public string GetLastError() => "";

        /// <summary>They are only read.</summary>
        public bool WriteAllBytes(string strFilePath, byte[] arrMBS) => true;

        /// <summary>Loads them all.</summary>
        /// <param name="callback">Called when they are there, or can't be had.</param>
        public void Init(string bundleName, Action callback) => AssetLoader.LoadAssetBundleLoadAllAssetsAsync(bundleName, assets =>
        {
            foreach (var file in (assets as object[] ?? []).OfType<TextAsset>())
                schemeBytes[Path.GetFileName(Assets.PathOf(file))] = file.Bytes;
            AssetLoader.UnloadAssetBundle(bundleName);
            callback();
        });
    }
}
