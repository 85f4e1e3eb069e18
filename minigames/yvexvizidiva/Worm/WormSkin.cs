using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>What a segment is.</summary>
public enum EWormPart
{
    Head,
    Tail,
    Body,
}

/// <summary>On which side a neighbour is.</summary>
public enum ENear
{
    Error = -1,
    None,

    // In the order of quarter turns to the left.
    Left,
    Down,
    Right,
    Up,
}

/// <summary>A picture of a segment, and the neighbours between which it fits.</summary>
public sealed class WormPartSkin
{
    public EWormPart eType;
    public ENear eNear1;
    public ENear eNear2;
    public Sprite? sprite;
    public Vector2 offset;

    /// <summary>Whether the neighbours can't change places.</summary>
    public bool notMirror;

    public bool flip;
    public float angle;

    internal WormPartSkin Turned(int quarters, bool swapped)
    {
        var copy = (WormPartSkin)MemberwiseClone();
        var (near1, near2) = (Turn(eNear1, quarters), Turn(eNear2, quarters));
        (copy.eNear1, copy.eNear2) = swapped ? (near2, near1) : (near1, near2);
        copy.angle += 90 * quarters;
        return copy;
    }

    private static ENear Turn(ENear side, int quarters) => side < ENear.Left ? side : ENear.Left + ((side - ENear.Left + quarters) % 4);
}

/// <summary>What the worm looks like.</summary>
public sealed class WormSkinSo : DataAsset
{
    public bool isDog;

    /// <summary>Moves the face.</summary>
    public AnimatorController? animController;

    public AnimatorController? mouthController;

    // The heads: as usual, after winning, after losing and while eating.
    public Sprite? face;
    public Sprite? win;
    public Sprite? lose;
    public Sprite? eat;

    /// <summary>Of the trunk: its outline, its shade, itself, and its stripes.</summary>
    public List<Color> Trunk = [];

    /// <summary>The pieces, each in one direction.</summary>
    public List<WormPartSkin> partPresetList = [];

    /// <summary>The pieces in all directions.</summary>
    [NotStored]
    public List<WormPartSkin> partPresetList2 = [];

    public void GenerateAllDirection()
    {
        foreach (var piece in partPresetList)
            for (var quarters = 0; quarters < 4; quarters++)
            {
                partPresetList2.Add(piece.Turned(quarters, swapped: false));
                if (!piece.notMirror)
                    partPresetList2.Add(piece.Turned(quarters, swapped: true));
            }
    }

    /// <summary>A piece that fits; null if there is none.</summary>
    public WormPartSkin? GetRandomByType(EWormPart type, ENear near1, ENear near2)
    {
        var fitting = partPresetList2.FindAll(piece => piece.eType == type && piece.eNear1 == near1 && piece.eNear2 == near2);
        if (fitting.Count > 0)
            return fitting[Chance.Range(0, fitting.Count)];

        Log.Error($"{type} : {near1} : {near2}");
        return null;
    }
}

/// <summary>Prepares the skins for the worm.</summary>
public sealed class WormSkinMgr : BraskSceneSingleton<BraskGame, WormSkinMgr>
{
    public List<WormSkinSo> soList = [];

    [NotStored]
    public List<WormSkinSo> soList2 = [];

    protected override void OnStart()
    {
        foreach (var skin in soList)
        {
            var copy = Assets.Copy(skin);
            copy.GenerateAllDirection();
            soList2.Add(copy);
        }
    }
}
