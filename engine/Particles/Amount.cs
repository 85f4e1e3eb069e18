using System.Text.Json;

namespace Engine;

/// <summary>
/// A number, or a range from which chance takes one; with a curve, it changes with time. In files: 3, [2, 4],
/// [[0, 1], [1, 0]] for the keys of a curve, or a map of all three.
/// </summary>
public record struct Amount(float From, float To, Curve? Curve = null)
{
    public float From = From;
    public float To = To;
    public Curve? Curve = Curve;

    public static implicit operator Amount(float value) => new(value, value);

    /// <param name="time">From 0 to 1.</param>
    /// <param name="luck">What chance says, from 0 to 1.</param>
    public readonly float At(float time, float luck) =>
        (From + ((To - From) * luck)) * (Curve?.At(time) ?? 1);
}

internal sealed class AmountFormat : ValueFormat
{
    private static readonly RecordFormat map = new(typeof(Amount));

    public override bool IsPlain => false;

    protected override object? ReadValue(StoredNode node, object? old, StoredReader reader)
    {
        if (node.Kind == NodeKind.Map)
            return map.Read(node, new Amount(1, 1), reader);
        if (node.Kind == NodeKind.Scalar)
            return Of(typeof(float))!.Read(node, null, reader) is float number ? (Amount)number : old;
        if (node.Members.Exists(static member => member.Value.Kind == NodeKind.List))
            return new Amount(1, 1, new Curve { Keys = (List<CurveKey>)Of(typeof(List<CurveKey>))!.Read(node, null, reader)! });

        var range = (float[])Of(typeof(float[]))!.Read(node, null, reader)!;
        return range is [var from, var to] ? new Amount(from, to) : reader.Expected("a number, a range or the keys of a curve", node, old);
    }

    public override void Write(Utf8JsonWriter writer, object? value) => map.Write(writer, value);

    public override object? Copy(object? value, Copier copier) => map.Copy(value, copier);
}
