using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Loudspeakers, or headphones. Where there are none, games go on in silence.</summary>
internal sealed class SoundDevice : IDisposable
{
    private const int LongestLookMs = 5000;

    private static Task<PulseAudio?>? look;

    private readonly GCHandle mixer;
    private readonly unsafe SDL_AudioStream* stream;
    private readonly PeriodicTimer untilCheck = new(TimeSpan.FromSeconds(1));
    private readonly Task checks = Task.CompletedTask;
    private PulseAudio? server;

    public unsafe SoundDevice(Mixer mixer)
    {
        this.mixer = GCHandle.Alloc(mixer);

        // Where nobody sees anything, nobody listens, unless the environment says so.
        if (SDL_GetCurrentVideoDriver() == "offscreen")
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_DEFAULT);
        if (SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is null or "" or "pulseaudio")
        {
            Look();
            if (Task.WaitAny([look!], LongestLookMs) < 0)
                return; // a sound server that doesn't even answer

            server = look!.GetAwaiter().GetResult();
            look = null;
        }

        if (server != null)
        {
            server.Play(mixer);
            checks = CheckServer();
            return;
        }

        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return;

        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = SoundClip.UsualRate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, GCHandle.ToIntPtr(this.mixer));
        if (stream != null)
            SDL_ResumeAudioStreamDevice(stream);
        else
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    public unsafe void Dispose()
    {
        untilCheck.Dispose();
        checks.Wait(LongestLookMs);
        server?.Dispose();
        if (stream != null)
        {
            SDL_DestroyAudioStream(stream);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }

        mixer.Free();
    }

    /// <summary>Begins to look for a sound server. It takes a moment, in which other things can be made ready.</summary>
    public static void Look() => look ??= Task.Run(PulseAudio.Connect);

    /// <summary>Goes over to a new server where the old one has ended, as when the desktop renews its own.</summary>
    private async Task CheckServer()
    {
        while (await untilCheck.WaitForNextTickAsync().ConfigureAwait(false))
        {
            if (!server!.IsGone || PulseAudio.Connect() is not { } next)
                continue;

            server.Dispose();
            server = next;
            server.Play((Mixer)mixer.Target!);
        }
    }

    /// <summary>Called on the device's thread when it needs so many bytes more.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Feed(IntPtr mixer, SDL_AudioStream* stream, int needed, int total)
    {
        var block = stackalloc float[Mixer.BlockFrames * 2];
        const int size = Mixer.BlockFrames * 2 * sizeof(float);
        for (; needed > 0; needed -= size)
        {
            Mix((Mixer)GCHandle.FromIntPtr(mixer).Target!, new Span<float>(block, Mixer.BlockFrames * 2));
            SDL_PutAudioStreamData(stream, (IntPtr)block, size);
        }
    }

    /// <summary>An error would leave managed code here, and end the client.</summary>
    public static void Mix(Mixer mixer, Span<float> block)
    {
        try
        {
            mixer.Mix(block);
        }
        catch (Exception error)
        {
            block.Clear();
            Log.Error(error, "the sound device");
        }
    }
}
