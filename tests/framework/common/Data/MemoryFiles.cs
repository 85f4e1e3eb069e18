using System.Text;
using War.Common;

namespace Framework.Tests;

internal sealed class MemoryFiles : Dictionary<string, byte[]>, IExternalFileSystem
{
    /// <summary>Adds a plain text.</summary>
    public void Add(string name, string text) => this[name] = Encoding.UTF8.GetBytes(text);

    public byte[]? ReadAllBytes(string strFilePath) => this.GetValueOrDefault(strFilePath);

    public bool IsFileExist(string strFilePath) => ContainsKey(strFilePath);

    public string GetLastError() => "";
}
