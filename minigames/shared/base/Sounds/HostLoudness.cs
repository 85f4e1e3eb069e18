using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Keeps what can be heard of an object as loud as the host wants it.</summary>
internal sealed class HostLoudness : Component
{
    private readonly List<(SoundSource Source, float Usual)> sources = [];
    private Func<float> wanted = null!;
    private float now = 1;

    internal void Follow(Func<float> wanted)
    {
        this.wanted = wanted;
        sources.AddRange(FindAll<SoundSource>(In.AllChildren).ConvertAll(static source => (source, source.Volume)));
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (wanted() == now)
            return;

        now = wanted();
        foreach (var (source, usual) in sources)
            if (source != null)
                source.Volume = usual * now;
    }
}
