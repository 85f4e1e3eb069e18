namespace Scripting;

/// <summary>The message types that the scripts of a state have loaded, by their full names.</summary>
internal sealed class MessageTypes
{
    private readonly Dictionary<string, MessageType> messages = [];
    private readonly Dictionary<string, Dictionary<string, int>> enums = [];

    public MessageType Get(string name) =>
        messages.GetValueOrDefault(name.TrimStart('.')) ?? throw new WrongValueException(0, $"there is no message type \"{name}\"");

    public int? FindEnumValue(string type, string name) =>
        enums.TryGetValue(type.TrimStart('.'), out var values) && values.TryGetValue(name, out var value) ? value : null;

    public void Add(MessageType type) => messages[type.Name] = type;

    public void Add(string name, Dictionary<string, int> values) => enums[name] = values;

    /// <summary>
    /// Connects fields with the types that they name. A name may leave out what its message's own name begins with. If a type
    /// isn't there, that is an error once; it may still come.
    /// </summary>
    public void Connect()
    {
        string? missing = null;
        foreach (var type in messages.Values)
        {
            foreach (var field in type.Fields)
            {
                if (field.TypeName == "" || TryConnect(type, field) || field.IsMissed)
                    continue;

                field.IsMissed = true;
                missing ??= $"{type.Name}.{field.Name} needs the type \"{field.TypeName}\", which isn't loaded";
            }
        }

        if (missing != null)
            throw new WrongValueException(0, missing);
    }

    private bool TryConnect(MessageType type, MessageField field)
    {
        for (var space = field.TypeName[0] == '.' ? "" : type.Name; ; space = space[..Math.Max(0, space.LastIndexOf('.'))])
        {
            var name = (space == "" ? "" : space + ".") + field.TypeName.TrimStart('.');
            if (messages.TryGetValue(name, out var message))
            {
                field.Message = message;
                field.Kind = FieldKind.Message;
                return true;
            }

            if (enums.TryGetValue(name, out var values))
            {
                field.Enum = values;
                field.Kind = FieldKind.Enum;
                return true;
            }

            if (space == "")
                return false;
        }
    }
}
