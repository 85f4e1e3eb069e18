using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>Reads what the designer has typed. A field that can't be read shakes its head.</summary>
internal static class Fields
{
    public static bool Read(TextInput field, out int value) =>
        int.TryParse(field.Content, NumberStyles.Integer, CultureInfo.InvariantCulture, out value) || Refuse(field);

    /// <summary>A number that is only asked for if its toggle is on.</summary>
    public static bool Read(Toggle toggle, TextInput field, int otherwise, out int value)
    {
        value = otherwise;
        return !toggle.IsOn || Read(field, out value);
    }

    /// <inheritdoc cref="Read(Toggle, TextInput, int, out int)"/>
    public static bool Read(Toggle toggle, TextInput field, float otherwise, out float value)
    {
        value = otherwise;
        return !toggle.IsOn || float.TryParse(field.Content, NumberStyles.Float, CultureInfo.InvariantCulture, out value) || Refuse(field);
    }

    public static bool Read(TextInput field, out List<int> values)
    {
        values = [];
        foreach (var part in field.Content.Split(','))
        {
            if (!int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value))
                return Refuse(field);
            values.Add(value);
        }

        return true;
    }

    public static bool Read(TextInput field, out Vector3 point)
    {
        point = default;
        var parts = field.Content.Split(',');
        if (parts.Length < 3)
            return Refuse(field);

        for (var i = 0; i < 3; i++)
        {
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
                return Refuse(field);
            point[i] = value;
        }

        return true;
    }

    private static bool Refuse(TextInput field)
    {
        Refusal.Show(field.Object);
        return false;
    }
}
