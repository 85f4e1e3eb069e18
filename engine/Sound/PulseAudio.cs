using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The sound server of most Linux desktops, which brings the sound to whatever output the player chooses. SDL would speak to
/// it too, but ends the process when the last output goes.
/// </summary>
internal sealed unsafe partial class PulseAudio : IDisposable
{
    private const string Library = "libpulse.so.0";
    private const int ContextReady = 4; // the states before it are those of connecting
    private const int StreamReady = 2; // those behind it are its ends
    private const int Floats = 5;
    private const int AdjustLatency = 0x2000;
    private const int NewsOfOutputs = 1;
    private const int NewOutput = 0;
    private const int BlockSize = Mixer.BlockFrames * 2 * sizeof(float);
    private const uint Usual = uint.MaxValue;

    private readonly nint loop = pa_threaded_mainloop_new();
    private readonly nint context;
    private readonly GCHandle self;
    private nint stream; // 0 while there is no output
    private Mixer? mixer;

    private PulseAudio()
    {
        self = GCHandle.Alloc(this);
        fixed (byte* name = "game\0"u8)
            context = pa_context_new(pa_threaded_mainloop_get_api(loop), name);
        pa_context_set_state_callback(context, &TakeState, loop);
        pa_context_set_subscribe_callback(context, &TakeNews, GCHandle.ToIntPtr(self));
    }

    /// <summary>Whether the server has ended.</summary>
    public bool IsGone
    {
        get
        {
            pa_threaded_mainloop_lock(loop);
            var isGone = pa_context_get_state(context) != ContextReady;
            pa_threaded_mainloop_unlock(loop);
            return isGone;
        }
    }

    /// <returns>Null if there is no such server.</returns>
    public static PulseAudio? Connect()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
            return null;

        var server = new PulseAudio();
        if (server.IsThere())
            return server;

        server.Dispose();
        return null;
    }

    /// <summary>Plays what the mixer has, now and whenever there is an output again.</summary>
    public void Play(Mixer mixer)
    {
        pa_threaded_mainloop_lock(loop);
        this.mixer = mixer;
        if (pa_context_get_state(context) == ContextReady)
        {
            pa_operation_unref(pa_context_subscribe(context, NewsOfOutputs, null, 0));
            Open();
        }

        pa_threaded_mainloop_unlock(loop);
    }

    public void Dispose()
    {
        pa_threaded_mainloop_stop(loop);
        pa_context_disconnect(context); // the stream ends with it
        pa_context_unref(context);
        pa_threaded_mainloop_free(loop);
        self.Free();
    }

    private bool IsThere()
    {
        if (pa_context_connect(context, null, 0, 0) < 0 || pa_threaded_mainloop_start(loop) < 0)
            return false;

        pa_threaded_mainloop_lock(loop);
        while (pa_context_get_state(context) < ContextReady)
            pa_threaded_mainloop_wait(loop);
        var isThere = pa_context_get_state(context) == ContextReady;
        pa_threaded_mainloop_unlock(loop);
        return isThere;
    }

    private void Open()
    {
        var format = new Format { Kind = Floats, Rate = SoundClip.UsualRate, Channels = 2 };
        var buffer = new BufferSizes { Longest = Usual, Wanted = 4 * BlockSize, First = Usual, Least = Usual, Recorded = Usual };
        fixed (byte* name = "game\0"u8)
            stream = pa_stream_new(context, name, &format, 0);
        pa_stream_set_state_callback(stream, &TakeStreamState, GCHandle.ToIntPtr(self));
        pa_stream_set_write_callback(stream, &Feed, GCHandle.ToIntPtr(self));
        pa_stream_connect_playback(stream, 0, &buffer, AdjustLatency, 0, 0);
    }

    // The loop has a thread of its own, on which the server is heard.
    private static PulseAudio At(nint self) => (PulseAudio)GCHandle.FromIntPtr(self).Target!;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void TakeState(nint context, nint loop) => pa_threaded_mainloop_signal(loop, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void TakeNews(nint context, int what, uint number, nint self)
    {
        if (what == NewOutput && At(self).stream == 0)
            At(self).Open();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void TakeStreamState(nint stream, nint self)
    {
        var state = pa_stream_get_state(stream);
        if (state == StreamReady)
            SDL_SetCurrentThreadPriority(SDL.SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
        if (state <= StreamReady)
            return;

        At(self).stream = 0;
        pa_stream_unref(stream);
    }

    /// <summary>Called when the server needs so many bytes more.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint stream, nint needed, nint self)
    {
        var block = stackalloc float[Mixer.BlockFrames * 2];
        for (; needed > 0; needed -= BlockSize)
        {
            SoundDevice.Mix(At(self).mixer!, new Span<float>(block, Mixer.BlockFrames * 2));
            pa_stream_write(stream, block, BlockSize, 0, 0, 0);
        }
    }

    [LibraryImport(Library)] private static partial nint pa_threaded_mainloop_new();
    [LibraryImport(Library)] private static partial nint pa_threaded_mainloop_get_api(nint loop);
    [LibraryImport(Library)] private static partial int pa_threaded_mainloop_start(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_stop(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_free(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_lock(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_unlock(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_wait(nint loop);
    [LibraryImport(Library)] private static partial void pa_threaded_mainloop_signal(nint loop, int waits);
    [LibraryImport(Library)] private static partial nint pa_context_new(nint api, byte* name);
    [LibraryImport(Library)] private static partial void pa_context_set_state_callback(nint context, delegate* unmanaged[Cdecl]<nint, nint, void> take, nint data);
    [LibraryImport(Library)] private static partial void pa_context_set_subscribe_callback(nint context, delegate* unmanaged[Cdecl]<nint, int, uint, nint, void> take, nint data);
    [LibraryImport(Library)] private static partial int pa_context_connect(nint context, byte* server, int flags, nint spawning);
    [LibraryImport(Library)] private static partial int pa_context_get_state(nint context);
    [LibraryImport(Library)] private static partial nint pa_context_subscribe(nint context, int what, delegate* unmanaged[Cdecl]<nint, int, nint, void> done, nint data);
    [LibraryImport(Library)] private static partial void pa_context_disconnect(nint context);
    [LibraryImport(Library)] private static partial void pa_context_unref(nint context);
    [LibraryImport(Library)] private static partial void pa_operation_unref(nint operation);
    [LibraryImport(Library)] private static partial nint pa_stream_new(nint context, byte* name, Format* format, nint channels);
    [LibraryImport(Library)] private static partial void pa_stream_set_state_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, void> take, nint data);
    [LibraryImport(Library)] private static partial void pa_stream_set_write_callback(nint stream, delegate* unmanaged[Cdecl]<nint, nint, nint, void> feed, nint data);
    [LibraryImport(Library)] private static partial int pa_stream_connect_playback(nint stream, nint output, BufferSizes* buffer, int flags, nint volume, nint other);
    [LibraryImport(Library)] private static partial int pa_stream_get_state(nint stream);
    [LibraryImport(Library)] private static partial int pa_stream_write(nint stream, float* data, nint size, nint free, long offset, int from);
    [LibraryImport(Library)] private static partial void pa_stream_unref(nint stream);

    private struct Format
    {
        public int Kind;
        public int Rate;
        public byte Channels;
    }

    /// <summary>In bytes.</summary>
    private struct BufferSizes
    {
        public uint Longest;
        public uint Wanted;
        public uint First;
        public uint Least;
        public uint Recorded;
    }
}
