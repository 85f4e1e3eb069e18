using System.Globalization;
using System.Text.RegularExpressions;

namespace Scripting;

/// <summary>Reads message types from the text of a ".proto" file.</summary>
internal sealed partial class ProtoText
{
    private readonly List<Match> tokens;
    private readonly string text;
    private readonly MessageTypes types;
    private string space = "";
    private bool isLoose; // proto3, where plain fields don't know whether they are missing
    private int next;

    private ProtoText(string text, MessageTypes types)
    {
        this.text = text;
        this.types = types;
        tokens = [.. Token().Matches(text).Where(token => !token.Value.StartsWith("//", StringComparison.Ordinal) && !token.Value.StartsWith("/*", StringComparison.Ordinal))];
    }

    private string Current => next < tokens.Count ? tokens[next].Value : "";

    public static void Load(string text, MessageTypes types)
    {
        new ProtoText(text, types).ReadFile();
        types.Connect();
    }

    [GeneratedRegex("""//[^\n]*|/\*.*?\*/|"(?:\\.|[^"\\])*"|'(?:\\.|[^'\\])*'|[\w.+-]+|\S""", RegexOptions.Singleline)]
    private static partial Regex Token();

    private void ReadFile()
    {
        while (Current != "")
        {
            switch (Take())
            {
                case "syntax":
                    Take("=");
                    isLoose = Unquote(Take()) == "proto3";
                    Take(";");
                    break;
                case "package":
                    space = Take();
                    Take(";");
                    break;
                case "message":
                    ReadMessage(space);
                    break;
                case "enum":
                    ReadEnum(space);
                    break;
                case ";":
                    break;
                case "import" or "option" or "service" or "extend" or "edition":
                    SkipStatement();
                    break;
                default:
                    next--;
                    throw Wrong("a message or an enum");
            }
        }
    }

    private void ReadMessage(string owner)
    {
        var type = new MessageType(Join(owner, Take()));
        types.Add(type);
        Take("{");
        ReadFields(type, isChoice: false);
    }

    private void ReadFields(MessageType type, bool isChoice)
    {
        while (!Skip("}"))
        {
            if (Skip(";"))
                continue;
            if (Skip("message"))
                ReadMessage(type.Name);
            else if (Skip("enum"))
                ReadEnum(type.Name);
            else if (Skip("oneof"))
            {
                Take();
                Take("{");
                ReadFields(type, isChoice: true);
            }
            else if (Current is "option" or "reserved" or "extensions" or "extend")
                SkipStatement();
            else
                type.Add(ReadField(type, isChoice));
        }
    }

    private MessageField ReadField(MessageType type, bool isChoice)
    {
        var label = Current is "optional" or "required" or "repeated" ? Take() : "";
        var typeName = Take();
        var isMap = typeName == "map" && Current == "<";
        (string Key, string Value)? pair = isMap ? ReadMapTypes() : null;
        var name = Take();
        Take("=");
        var number = ReadNumber();
        var options = ReadOptions();
        Take(";");
        if (pair != null)
            typeName = AddMapEntry(type, name, pair.Value);

        var isRepeated = isMap || label == "repeated";
        return NewField(name, number, typeName, isRepeated, isChoice || label != "" || !isLoose, options);
    }

    private MessageField NewField(string name, int number, string type, bool isRepeated, bool hasPresence, Dictionary<string, string> options)
    {
        var kind = default(FieldKind);
        var isPlain = !type.Any(char.IsUpper) // a message may be called "Bytes"
            && Enum.TryParse(type, ignoreCase: true, out kind) && kind is not (FieldKind.Message or FieldKind.Enum);
        return new MessageField
        {
            Name = name,
            Number = number,
            Kind = isPlain ? kind : 0,
            TypeName = isPlain ? "" : type,
            IsRepeated = isRepeated,
            IsPacked = options.TryGetValue("packed", out var packed) ? packed == "true" : isLoose,
            HasPresence = hasPresence,
            Default = options.GetValueOrDefault("default"),
        };
    }

    private (string Key, string Value) ReadMapTypes()
    {
        Take("<");
        var key = Take();
        Take(",");
        var value = Take();
        Take(">");
        return (key, value);
    }

    private string AddMapEntry(MessageType owner, string field, (string Key, string Value) pair)
    {
        var entry = new MessageType($"{owner.Name}.{field}Entry") { IsMapEntry = true };
        entry.Add(NewField("key", 1, pair.Key, isRepeated: false, hasPresence: false, []));
        entry.Add(NewField("value", 2, pair.Value, isRepeated: false, hasPresence: false, []));
        types.Add(entry);
        return "." + entry.Name;
    }

    private void ReadEnum(string owner)
    {
        var values = new Dictionary<string, int>();
        types.Add(Join(owner, Take()), values);
        Take("{");
        while (!Skip("}"))
        {
            if (Current is "option" or "reserved")
            {
                SkipStatement();
                continue;
            }

            var name = Take();
            Take("=");
            values[name] = ReadNumber();
            ReadOptions();
            Take(";");
        }
    }

    private int ReadNumber()
    {
        var token = Take();
        var isHex = token.StartsWith("0x", StringComparison.OrdinalIgnoreCase);
        if (int.TryParse(isHex ? token[2..] : token, isHex ? NumberStyles.HexNumber : NumberStyles.AllowLeadingSign, null, out var number))
            return number;

        next--;
        throw Wrong("a number");
    }

    private Dictionary<string, string> ReadOptions()
    {
        var options = new Dictionary<string, string>();
        if (!Skip("["))
            return options;

        while (!Skip("]"))
        {
            var name = Take();
            if (Skip("="))
                options[name] = Unquote(Take());
        }

        return options;
    }

    /// <summary>Goes behind the next ";" or block.</summary>
    private void SkipStatement()
    {
        for (var depth = 0; ;)
        {
            var token = Take();
            depth += token == "{" ? 1 : token == "}" ? -1 : 0;
            if (depth == 0 && token is ";" or "}")
                return;
        }
    }

    private bool Skip(string token)
    {
        if (Current != token)
            return false;
        next++;
        return true;
    }

    private string Take() => Current != "" ? tokens[next++].Value : throw Wrong("more");

    private void Take(string token)
    {
        if (!Skip(token))
            throw Wrong($"\"{token}\"");
    }

    private WrongValueException Wrong(string expected)
    {
        var place = next < tokens.Count ? tokens[next].Index : text.Length;
        return new WrongValueException(0, $"line {text.AsSpan(0, place).Count('\n') + 1}: {expected} expected, got \"{Current}\"");
    }

    private static string Unquote(string token) =>
        token is ['"' or '\'', .. var inner, _] ? Regex.Unescape(inner) : token;

    private static string Join(string owner, string name) => owner == "" ? name : $"{owner}.{name}";
}
