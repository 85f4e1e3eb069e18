using System.Reflection;
using Engine;

/// <summary>
/// Marks a field that is filled from the UI: with what is at the path or, without one, at the path that the field's name
/// gives, as in "root_title_lbl" for "root/title".
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EmbbedUI(string? key) : Attribute
{
    private const BindingFlags AllFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public EmbbedUI()
        : this(null)
    {
    }

    public string? key = key;

    /// <summary>Fills the marked fields of an object from what is below a parent.</summary>
    public static void MakeEmbbedUI(object c, SceneObject? parent)
    {
        if (parent == null)
            return;

        var places = parent.FindAll<Transform>(In.AllChildren);
        foreach (var field in c.GetType().GetFields(AllFields))
            if (field.GetCustomAttribute<EmbbedUI>() is { } mark)
                Fill(c, field, string.IsNullOrEmpty(mark.key) ? EscapePath(field.Name) : mark.key, places);
    }

    public static string EscapePath(string name) => name.Contains('_') ? name[..name.LastIndexOf('_')].Replace('_', '/') : name;

    private static void Fill(object owner, FieldInfo field, string path, List<Transform> places)
    {
        var found = places.Select(place => place.Object.FindChild(path)).FirstOrDefault(static child => child != null);
        if (found == null)
            Log.Warning($"object not found,from:{places[0].Object.Name} typeName:{field.FieldType.Name}, goName:{path},fielinfo:{field.Name}");
        else
            field.SetValue(owner, field.FieldType == typeof(SceneObject) ? found : found.Find(field.FieldType));
    }
}
