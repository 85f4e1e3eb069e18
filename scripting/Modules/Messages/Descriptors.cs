using System.Text;

namespace Scripting;

/// <summary>Reads the descriptor files that the protocol compiler writes.</summary>
internal static class Descriptors
{
    private const int Group = 10; // a kind of field that nobody writes any more

    public static void Load(ReadOnlySpan<byte> set, MessageTypes types)
    {
        foreach (var file in Parts(set, 1))
        {
            var space = Text(file, 2);
            var isLoose = Text(file, 12) == "proto3"; // there, plain fields don't know whether they are missing
            foreach (var message in Parts(file, 4))
                AddMessage(message, space, isLoose, types);
            foreach (var values in Parts(file, 5))
                AddEnum(values, space, types);
        }

        types.Connect();
    }

    private static void AddMessage(byte[] message, string space, bool isLoose, MessageTypes types)
    {
        var type = new MessageType(Join(space, Text(message, 1))) { IsMapEntry = Parts(message, 7).Exists(options => Number(options, 7) != 0) };
        types.Add(type);
        foreach (var field in Parts(message, 2).Where(field => Number(field, 5) != Group))
            type.Add(ReadField(field, isLoose));
        foreach (var nested in Parts(message, 3))
            AddMessage(nested, type.Name, isLoose, types);
        foreach (var values in Parts(message, 4))
            AddEnum(values, type.Name, types);
    }

    private static MessageField ReadField(byte[] field, bool isLoose)
    {
        const long repeated = 3;
        var isRepeated = Number(field, 4) == repeated;
        var options = Parts(field, 8);
        var isPacked = options.Select(part => Number(part, 2, missing: -1)).FirstOrDefault(-1);
        return new MessageField
        {
            Name = Text(field, 1),
            Number = (int)Number(field, 3),
            Kind = (FieldKind)Number(field, 5),
            TypeName = Text(field, 6),
            IsRepeated = isRepeated,
            IsPacked = isPacked < 0 ? isLoose : isPacked != 0,
            HasPresence = !isLoose || Number(field, 9, missing: -1) >= 0,
            Default = Parts(field, 7).Select(Encoding.UTF8.GetString).FirstOrDefault(),
        };
    }

    private static void AddEnum(byte[] values, string space, MessageTypes types) =>
        types.Add(Join(space, Text(values, 1)), Parts(values, 2).ToDictionary(value => Text(value, 1), value => (int)Number(value, 2)));

    private static string Join(string space, string name) => space == "" ? name : $"{space}.{name}";

    private static string Text(byte[] message, int number) =>
        Parts(message, number) is [.., var last] ? Encoding.UTF8.GetString(last) : "";

    private static List<byte[]> Parts(ReadOnlySpan<byte> message, int number)
    {
        var parts = new List<byte[]>();
        var reader = new WireReader(message);
        while (!reader.IsAtEnd)
        {
            var (found, type) = reader.ReadTag();
            if (found == number && type == WireType.Bytes)
                parts.Add(reader.ReadBytes().ToArray());
            else
                reader.Skip(found, type);
        }

        return parts;
    }

    private static long Number(ReadOnlySpan<byte> message, int number, long missing = 0)
    {
        var value = missing;
        var reader = new WireReader(message);
        while (!reader.IsAtEnd)
        {
            var (found, type) = reader.ReadTag();
            if (found == number && type == WireType.Varint)
                value = (long)reader.ReadVarint();
            else
                reader.Skip(found, type);
        }

        return value;
    }
}
