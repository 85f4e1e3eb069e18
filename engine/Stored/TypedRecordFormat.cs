/*
 * Reads a record whose class is named by its own "type" entry, then leaves the other entries to a
 * RecordFormat of that class. Writing and copying go by the class that the value has at run time.
 */
using System.Text.Json;

namespace Engine;

/// <summary>A record of a class that the map itself names, as in <c>{ "type": "EventTrack", … }</c>.</summary>
internal sealed class TypedRecordFormat(Type kind) : ValueFormat
{
    public override bool IsPlain => false;

    protected override bool HasNull => true;

    protected override object? ReadValue(StoredNode node, object? old, StoredReader reader)
    {
        var name = node.Find("type");
        if (name == null)
            return reader.Expected($"a map with the \"type\" of {kind.Name}", node, old);

        var type = reader.FindType(name.Text, name, kind);
        if (type == null)
            return old;

        // RecordFormat gets this same node, so the entry that served to choose the class must be
        // gone before it reads the members.
        node.Members.RemoveAll(static member => member.Name == "type");
        return new RecordFormat(type).Read(node, null, reader);
    }

    public override void Write(Utf8JsonWriter writer, object? value)
    {
        if (value == null)
            writer.WriteNullValue();
        else
            new RecordFormat(value.GetType()).Write(writer, value);
    }

    public override object? Copy(object? value, Copier copier) =>
        value == null ? null : copier.CopyRecord(value, StoredType.Of(value.GetType()));
}
