using Engine;

namespace War.Battle;

/// <summary>The sounds of one actor, each clip with the source that it plays on.</summary>
public sealed class CAudioTrack : HitTrack
{
    /// <summary>Makes such a track out of a plain one, in the same timeline or another.</summary>
    public static CAudioTrack CreateTrack(AudioTrack audioTrack, Timeline timelineAsset, BattleActorNode? actorNode, SoundSource? audioSource)
    {
        var track = timelineAsset.AddTrack<CAudioTrack>(nameof(CAudioTrack));
        foreach (var clip in audioTrack.Clips)
        {
            if (clip.Asset is not PlaySound sound)
                continue;

            var copy = track.AddClip<CAudioClip>();
            var asset = (CAudioClip)copy.Asset!;
            (asset.actorNode, asset.audioSource, asset.audioClip) = (actorNode, audioSource, sound.Sound as SoundClip);
            CloneClip(clip, copy);
        }

        return track;
    }

    /// <summary>Copies when and how a clip plays, but not what.</summary>
    public static void CloneClip(TimelineClip audioClip, TimelineClip newClip)
    {
        (newClip.BlendIn, newClip.BlendOut) = (audioClip.BlendIn, audioClip.BlendOut);
        (newClip.MixIn, newClip.MixOut) = (audioClip.MixIn, audioClip.MixOut);
        (newClip.Start, newClip.Duration) = (audioClip.Start, audioClip.Duration);
        (newClip.TimeScale, newClip.ClipIn) = (audioClip.TimeScale, audioClip.ClipIn);
        newClip.Name = audioClip.Name;
    }
}

public sealed class CAudioClip : SkillClip<CAudioBehaviour>
{
    public BattleActorNode? actorNode { get; set; }

    public SoundSource? audioSource { get; set; }

    public SoundClip? audioClip { get; set; }

    private protected override void HandOver(CAudioBehaviour behaviour, Director director) =>
        (behaviour.audioSource, behaviour.audioClip) = (audioSource, audioClip);
}

public sealed class CAudioBehaviour : ClipBehaviour
{
    public SoundSource? audioSource { get; set; }

    public SoundClip? audioClip { get; set; }

    public override void OnGraphStart()
    {
        if (audioSource != null)
            audioSource.Clip = audioClip;
    }

    public override void OnStart(in ClipFrame frame)
    {
        if (audioSource != null)
            audioSource.Play();
    }

    public override void OnGraphStop()
    {
        if (audioSource == null || audioSource.Clip != audioClip)
            return; // it plays something else by now

        audioSource.Stop();
        audioSource.Clip = null;
    }
}
