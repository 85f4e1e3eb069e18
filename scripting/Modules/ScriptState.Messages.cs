using static Scripting.Lua;

namespace Scripting;

/// <summary>The module "pb", which encodes and decodes protocol-buffer messages.</summary>
public sealed partial class ScriptState
{
    private static readonly (string Name, int Function)[] messageFunctions =
    [
        ("load", Functions.Add("pb.load", 1, LoadDescriptors)),
        ("parse", Functions.Add("pb.parse", 1, ParseMessages)),
        ("encode", Functions.Add("pb.encode", 1, Encode)),
        ("decode", Functions.Add("pb.decode", 1, Decode)),
        ("enum", Functions.Add("pb.enum", 1, GetEnumValue)),
    ];

    private readonly MessageTypes messageTypes = new();
    private WireWriter? idleWriter;

    private static int PushMessageModule(nint L)
    {
        lua_createtable(L, 0, messageFunctions.Length);
        foreach (var (name, function) in messageFunctions)
        {
            ToScript.Text(L, name);
            Functions.Push(L, function);
            lua_rawset(L, -3);
        }

        return 1;
    }

    /// <summary>Takes the bytes of a descriptor file.</summary>
    private static int LoadDescriptors(nint L)
    {
        Descriptors.Load(FromScript.Bytes(L, 1), Of(L).messageTypes);
        return 0;
    }

    /// <summary>Takes the text of a ".proto" file.</summary>
    private static int ParseMessages(nint L)
    {
        ProtoText.Load(FromScript.Text(L, 1) ?? "", Of(L).messageTypes);
        return 0;
    }

    /// <summary>Takes a type's name and a table, and returns bytes.</summary>
    private static int Encode(nint L)
    {
        var state = Of(L);
        var writer = state.idleWriter ?? new WireWriter();
        state.idleWriter = null; // the table's own functions may encode something, too
        writer.Clear();
        MessageCodec.Write(L, 2, state.messageTypes.Get(FromScript.Text(L, 1) ?? ""), writer);
        ToScript.Bytes(L, writer.Written);
        state.idleWriter = writer;
        return 1;
    }

    /// <summary>Takes a type's name and bytes, and returns a table.</summary>
    private static int Decode(nint L)
    {
        MessageCodec.Read(L, Of(L).messageTypes.Get(FromScript.Text(L, 1) ?? ""), FromScript.Bytes(L, 2));
        return 1;
    }

    /// <summary>Takes the names of an enum and of a value, and returns its number, or nil.</summary>
    private static int GetEnumValue(nint L)
    {
        ToScript.Any(L, (long?)Of(L).messageTypes.FindEnumValue(FromScript.Text(L, 1) ?? "", FromScript.Text(L, 2) ?? ""));
        return 1;
    }
}
