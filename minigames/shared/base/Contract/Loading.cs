using Engine;

namespace Vesk.MiniGameBase;

/// <summary>An asset on its way from the host. Wait for it by <c>yield return loading;</c></summary>
public sealed class Loading<T> where T : EngineObject
{
    private readonly string path;
    private T? asset;

    internal Loading(string path)
    {
        this.path = path;
        LoadMgr.Instance.LoadAsset(path, Arrive);
    }

    /// <summary>Whether the host has answered.</summary>
    public bool IsDone { get; private set; }

    /// <summary>An error if the host doesn't have it.</summary>
    public T Asset => asset != null
        ? asset
        : throw new FileNotFoundException(IsDone ? $"The loader has no {typeof(T).Name} \"{path}\"." : $"\"{path}\" hasn't arrived yet. Wait for it: yield return loading;");

    /// <summary>Null, which is reported, if the host doesn't have it.</summary>
    public T? Find() => LoadMgr.Check<T>(asset, path);

    public static implicit operator Wait(Loading<T> loading) => Wait.Until(() => loading.IsDone);

    private void Arrive(EngineObject? answer)
    {
        asset = answer as T;
        IsDone = true;
    }
}
