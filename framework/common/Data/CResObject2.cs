using System.Globalization;

namespace War.Common;

/// <summary>An object of a resource script.</summary>
public interface IResObject2
{
    string GetObjectName();

    uint GetID();

    int GetSubObjectCount();

    IResObject2? GetSubObjectByName(string strObjectName);

    IResObject2? GetSubObjectByIndex(int dwIndex);

    string GetPropertyString(string strPropertyName, string strDefaultVal);

    int GetPropertyInt(string strPropertyName, int iDefaultValue);
}

internal sealed class CResObject2(string name, uint id) : IResObject2
{
    public Dictionary<string, string> Properties { get; private set; } = [];

    public List<CResObject2> Children { get; private set; } = [];

    public string GetObjectName() => name;

    public uint GetID() => id;

    public int GetSubObjectCount() => Children.Count;

    public IResObject2? GetSubObjectByName(string strObjectName) => Children.Find(child => child.GetObjectName() == strObjectName);

    public IResObject2? GetSubObjectByIndex(int dwIndex) => dwIndex >= 0 && dwIndex < Children.Count ? Children[dwIndex] : null;

    public string GetPropertyString(string strPropertyName, string strDefaultVal) => Properties.GetValueOrDefault(strPropertyName, strDefaultVal);

    public int GetPropertyInt(string strPropertyName, int iDefaultValue) =>
        Properties.TryGetValue(strPropertyName, out var value) ? int.Parse(value, CultureInfo.InvariantCulture) : iDefaultValue;

    /// <summary>Takes all that another has.</summary>
    public void Become(CResObject2 other) =>
        (name, id, Properties, Children) = (other.GetObjectName(), other.GetID(), other.Properties, other.Children);
}
