using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>Finds the system's Lua 5.3.</summary>
internal static unsafe partial class LuaLibrary
{
    public const string Name = "lua53";
    private const string Version = "5.3";

    private static readonly string[] files =
        OperatingSystem.IsWindows() ? ["lua53.dll", "lua5.3.dll"]
        : OperatingSystem.IsMacOS() ? ["liblua5.3.dylib", "liblua.5.3.dylib", "/opt/homebrew/opt/lua@5.3/lib/liblua.5.3.dylib", "/usr/local/opt/lua@5.3/lib/liblua.5.3.dylib"]
        : ["liblua5.3.so.0", "liblua5.3.so", "liblua-5.3.so", "liblua.so.5.3"];

    private static nint library;
    private static string file = "";

    private static string Advice =>
        OperatingSystem.IsWindows() ? "put lua53.dll beside the program"
        : OperatingSystem.IsMacOS() ? "install it with \"brew install lua@5.3\""
        : "install the package liblua5.3-0 (\"apt-get install liblua5.3-0\")";

    // The compiler binds native functions ahead of the code that calls them, so this has to stand first.
#pragma warning disable CA2255
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Register() =>
        NativeLibrary.SetDllImportResolver(typeof(LuaLibrary).Assembly, (name, _, _) => name == Name ? Open() : 0);

    /// <summary>What is wrong with the system's library, or null.</summary>
    public static string? FindTrouble()
    {
        try
        {
            Open();
            return null;
        }
        catch (DllNotFoundException error)
        {
            return error.Message;
        }
    }

    /// <summary>Opens the library, or says in one sentence what to install.</summary>
    private static nint Open()
    {
        if (library != 0)
            return library;

        foreach (var name in files)
        {
            if (!NativeLibrary.TryLoad(name, typeof(LuaLibrary).Assembly, null, out var found))
                continue;

            var version = VersionOf(found);
            if (version != Version)
                throw new DllNotFoundException($"{name} is Lua {version}, but the scripts need Lua 5.3: {Advice}.");

            (library, file) = (found, name);
            return library;
        }

        throw new DllNotFoundException($"The scripts need Lua 5.3, which is missing here: {Advice}.");
    }

    /// <summary>Lets modules written in C find Lua's functions, which the runtime had loaded for itself only.</summary>
    public static void ShareWithModules()
    {
        const int now = 2;
        if (!OperatingSystem.IsWindows())
            OpenShared(Marshal.StringToCoTaskMemUTF8(file), now | (OperatingSystem.IsMacOS() ? 8 : 0x100));
    }

    private static string VersionOf(nint candidate)
    {
        if (NativeLibrary.TryGetExport(candidate, "lua_newuserdatauv", out _))
            return "5.4 or newer";
        if (!NativeLibrary.TryGetExport(candidate, "lua_version", out var version))
            return "5.1 or older";

        var number = (int)*((delegate* unmanaged[Cdecl]<nint, double*>)version)(0);
        return $"{number / 100}.{number % 100}";
    }

    [LibraryImport("libc", EntryPoint = "dlopen")]
    private static partial nint OpenShared(nint file, int mode);
}
