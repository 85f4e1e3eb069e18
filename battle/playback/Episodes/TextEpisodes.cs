using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>A text that pops up over a fighter.</summary>
public sealed class EpisodeFloatText : Episode
{
    public uint caster;
    public string? style;
    public string? text;
    public string? colors;
    public float delay;
    public Vector2 offset;

    public override void Play(bool main)
    {
        var role = player.GetRole(caster, true);
        if (role?.node != null && player.hub != null && player.hub.textManager != null)
            player.hub.textManager.FloatText(style, text ?? "", role.node.Transform, delay, revert: false, offset, role, colors);
    }
}

/// <summary>One text that changes with each hit of a skill.</summary>
public sealed class EpisodeMultiSegmentFloatText : Episode
{
    private int curSegmentIdx = -1;
    private int floatTextUUID = -1;

    public List<SegmentInfo> mutiSegmentInfo { get; set => field = value ?? []; } = [];

    /// <summary>Tells what a hit shows. They may come in any order.</summary>
    public void AppendSegment(SegmentInfo segmentInfo, int segment)
    {
        while (mutiSegmentInfo.Count <= segment)
            mutiSegmentInfo.Add(new SegmentInfo());
        mutiSegmentInfo[segment] = segmentInfo;
    }

    public override void Play(bool main)
    {
        if (++curSegmentIdx >= mutiSegmentInfo.Count)
        {
            Log.Warning($"多段伤害统计数不一致:{curSegmentIdx},total:{mutiSegmentInfo.Count}");
            return;
        }

        var info = mutiSegmentInfo[curSegmentIdx];
        var role = player.GetRole(info.caster, true);
        if (role?.node == null || player.hub == null || player.hub.textManager == null)
            return;

        var texts = player.hub.textManager;
        var shown = floatTextUUID != -1 ? texts.FindFloatText(floatTextUUID) : null;
        if (floatTextUUID != -1 && shown == null)
            Log.Error($"can not find floattext:{floatTextUUID}");
        floatTextUUID = texts.FloatText(info.style, info.text ?? "", role.node.Transform, revert: false, role, shown, info.multiStyle, info.delay, info.offset, curSegmentIdx, null);
    }

    /// <summary>It may be played again.</summary>
    public override void Stop() => (curSegmentIdx, floatTextUUID) = (-1, -1);

    public override void Clear()
    {
        Stop();
        mutiSegmentInfo.Clear();
        base.Clear();
    }

    public sealed class SegmentInfo
    {
        public uint caster;
        public string? style;
        public string? multiStyle;
        public string? text;
        public float delay;
        public Vector2 offset;
    }
}

/// <summary>A fighter says something.</summary>
public sealed class EpisodeTalkingBubble : Episode
{
    public uint caster;
    public string? text;
    public int soundID;

    public override void Play(bool main)
    {
        var role = player.GetRole(caster, true);
        if (role?.node == null || player.hub == null || player.hub.bubbleManager == null)
            return;

        player.hub.bubbleManager.Show(role.node, text ?? "");
        if (soundID != 0)
            BattleEvent.Raise(BattleEvent.OnBubbleShow, tell => tell(soundID));
    }

    public override void Clear()
    {
        (text, soundID) = (null, 0);
        base.Clear();
    }
}
