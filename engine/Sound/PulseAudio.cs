using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The sound server of most Linux desktops. If it has no output at all, SDL ends the process, so it is asked first.</summary>
internal static unsafe partial class PulseAudio
{
    private const string Library = "libpulse.so.0";
    private const int Ready = 4; // the states before it are those of connecting

    /// <summary>False only if there is a server without any output.</summary>
    public static bool HasOutput()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
            return true;

        var loop = pa_mainloop_new();
        fixed (byte* name = "game\0"u8)
        {
            var context = pa_context_new(pa_mainloop_get_api(loop), name);
            var output = Output.Unknown;
            if (pa_context_connect(context, null, 0, 0) >= 0)
            {
                while (pa_context_get_state(context) < Ready && pa_mainloop_iterate(loop, 1, null) >= 0)
                    continue;
                if (pa_context_get_state(context) == Ready)
                    pa_operation_unref(pa_context_get_server_info(context, &Take, &output));
                while (output == Output.Unknown && pa_context_get_state(context) == Ready && pa_mainloop_iterate(loop, 1, null) >= 0)
                    continue;
                pa_context_disconnect(context);
            }

            pa_context_unref(context);
            pa_mainloop_free(loop);
            return output != Output.Missing;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Take(nint context, ServerInfo* server, Output* output) =>
        *output = server != null && server->DefaultSink == 0 ? Output.Missing : Output.There;

    [LibraryImport(Library)] private static partial nint pa_mainloop_new();
    [LibraryImport(Library)] private static partial nint pa_mainloop_get_api(nint loop);
    [LibraryImport(Library)] private static partial int pa_mainloop_iterate(nint loop, int waits, int* result);
    [LibraryImport(Library)] private static partial void pa_mainloop_free(nint loop);
    [LibraryImport(Library)] private static partial nint pa_context_new(nint api, byte* name);
    [LibraryImport(Library)] private static partial int pa_context_connect(nint context, byte* server, int flags, nint spawning);
    [LibraryImport(Library)] private static partial int pa_context_get_state(nint context);
    [LibraryImport(Library)] private static partial nint pa_context_get_server_info(nint context, delegate* unmanaged[Cdecl]<nint, ServerInfo*, Output*, void> take, Output* output);
    [LibraryImport(Library)] private static partial void pa_context_disconnect(nint context);
    [LibraryImport(Library)] private static partial void pa_context_unref(nint context);
    [LibraryImport(Library)] private static partial void pa_operation_unref(nint operation);

    private enum Output
    {
        Unknown,
        There,
        Missing,
    }

    /// <summary>The beginning of what the server tells.</summary>
    private struct ServerInfo
    {
        public nint User;
        public nint Host;
        public nint Version;
        public nint Name;
        public int Format;
        public int Rate;
        public byte Channels;
        public nint DefaultSink;
    }
}
