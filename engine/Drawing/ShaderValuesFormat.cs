using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>
/// A map of names and values, whose kinds show in how they are written: 0.5, "#ff8000", [1, 2], [[1, 2, 0, 0], …],
/// "wood.png", { "Texture": "wood.png", "Tiling": [2, 2], "Offset": [0, 0.5] }.
/// </summary>
internal sealed class ShaderValuesFormat : ValueFormat
{
    private static readonly ValueFormat vector = Of(typeof(Vector4))!;
    private static readonly ValueFormat vectors = Of(typeof(Vector4[]))!;
    private static readonly ValueFormat texture = Of(typeof(Texture))!;
    private static readonly ValueFormat placedTexture = new RecordFormat(typeof(ShaderTexture));

    public override bool IsPlain => false;

    protected override object? ReadValue(StoredNode node, object? old, StoredReader reader)
    {
        if (node.Kind != NodeKind.Map)
            return reader.Expected("a map of names and values", node, old);

        var values = (ShaderValues?)old ?? new ShaderValues();
        foreach (var (name, value) in node.Members)
            Read(values, name, value, reader);
        return values;
    }

    public override void Write(Utf8JsonWriter writer, object? value)
    {
        writer.WriteStartObject();
        foreach (var name in ((ShaderValues?)value)?.Names ?? [])
        {
            if (!((ShaderValues)value!).TryGet(name, out Vector4 numbers))
                continue;

            writer.WritePropertyName(name);
            vector.Write(writer, numbers);
        }

        writer.WriteEndObject();
    }

    public override object? Copy(object? value, Copier copier)
    {
        var copy = new ShaderValues();
        if (value != null)
            copy.CopyFrom((ShaderValues)value);
        return copy;
    }

    private static void Read(ShaderValues values, string name, StoredNode node, StoredReader reader)
    {
        if (node.Kind == NodeKind.Map)
            values.Set(name, (ShaderTexture)placedTexture.Read(node, new ShaderTexture(null), reader)!);
        else if (node.Kind == NodeKind.List && node.Members.Exists(static part => part.Value.Kind == NodeKind.List))
            values.Set(name, (Vector4[])vectors.Read(node, Array.Empty<Vector4>(), reader)!);
        else if (node.Kind == NodeKind.List)
            values.Set(name, ReadVector(node, reader));
        else if (float.TryParse(node.Text, CultureInfo.InvariantCulture, out var number))
            values.Set(name, number);
        else if (Color.TryParse(node.Text, out var color))
            values.Set(name, color);
        else
            values.Set(name, (Texture?)texture.Read(node, null, reader));
    }

    /// <summary>Up to four numbers; the rest is 0.</summary>
    private static Vector4 ReadVector(StoredNode node, StoredReader reader)
    {
        var read = default(Vector4);
        for (var i = 0; i < Math.Min(node.Members.Count, 4); i++)
            read[i] = reader.Read(node.Members[i].Value, 0f);
        return read;
    }
}
