using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>How a text over an actor looks and moves.</summary>
public sealed class BattleFloatTextStyle : DataAsset
{
    public string styleName = "";
    public Font? font;
    public Color color = Color.White;

    /// <summary>For texts that come without, as <see cref="BattleFloatText.SetTextColor"/> takes them.</summary>
    public string colors = "";

    /// <summary>Moves the text from its beginning.</summary>
    public AnimationClip? animation;

    /// <summary>0 keeps that of the template.</summary>
    public int fontSize;
    public FontStyle fontStyle;

    /// <summary>Texts get the scale of the first that fits, or that below.</summary>
    public List<ScaleInfo> scaleInfos = [];
    public Vector3 scale = Vector3.One;

    /// <summary>The same, for scripts that know it by this name.</summary>
    public Vector3 Scale { get => scale; set => scale = value; }

    /// <summary>The name of a picture beside the text.</summary>
    public string identifyingName = "";
    public AnimationInfo animationInfo = new();

    /// <summary>How long the text is seen.</summary>
    public enum AnimationDuration
    {
        Animation = 0,
        FixedTime = 1,
    }

    /// <summary>What decides on a scale: the part of all life that a hit takes, or the number of the hit.</summary>
    public enum PlayerProperty
    {
        Unknown = 0,
        HP = 1,
        Segment = 2,
    }

    public sealed class AnimationInfo
    {
        public AnimationDuration durationType;

        /// <summary>-1 is for ever.</summary>
        public float duration = 1;
    }

    public sealed class ScaleInfo
    {
        public PlayerProperty playerProperty;
        public bool enable;
        public List<ScaleRange> scaleRanges = [];
    }

    /// <summary>The scale up to some value; -1 leaves it to the next <see cref="ScaleInfo"/>.</summary>
    public sealed class ScaleRange
    {
        public float max = 1;
        public float scale = 1;
    }
}

public sealed class BattleFloatTextStyleCollection : DataAsset
{
    public List<BattleFloatTextStyle> styles = [];

    /// <summary>Of two with one name, the later.</summary>
    public BattleFloatTextStyle? GetStyleByName(string name)
    {
        var found = styles.FindLast(style => style != null && style.styleName == name);
        if (found == null)
            Log.Error("Battle Float Text can not find style:" + name);
        return found;
    }
}

/// <summary>Pictures that stand beside texts, by their names.</summary>
public sealed class BattleAssetIdentifyCollection : DataAsset
{
    public List<IdentifyingInfo> identifyingSet = [];

    /// <summary>Of two with one name, the later.</summary>
    public IdentifyingInfo? GetAssetByName(string name) => identifyingSet.FindLast(info => info.name == name);

    public sealed class IdentifyingInfo
    {
        public string name = "";
        public Sprite? sprite;
    }
}
