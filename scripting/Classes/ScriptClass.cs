namespace Scripting;

/// <summary>A C# type that scripts use.</summary>
internal sealed class ScriptClass(Type type, int number)
{
    private ItemAccess? items;

    public Type Type => type;

    /// <summary>By which scripts' values name it.</summary>
    public int Number => number;

    public ItemAccess Items => items ??= new ItemAccess(type);
}
