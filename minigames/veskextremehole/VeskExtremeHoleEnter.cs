using Engine;
using HoleGame;

namespace VeskExtremeHole;

/// <summary>The hole robs the armoury of the snow knights, and their dragon gets everything back. Each land has its own haze and light.</summary>
public sealed class VeskExtremeHoleEnter : HoleEnter<VeskExtremeHoleEnter>
{
    private static readonly Color[] fogColorList = [Hex(0x7ecb55), Hex(0xf86c35), Hex(0xf1d28a), Hex(0xd4e2ef)];

    private static readonly Color[] lightColorList =
    [
        new(0.2941177f, 0.4380307f, 0.4627451f),
        new(0.4773051f, 0.5259815f, 0.5849056f),
        new(0.4773051f, 0.5259815f, 0.5849056f),
        new(0.3048238f, 0.3806758f, 0.4716981f),
    ];

    protected override string Folder => "veskextremehole";

    protected override void SetEnvironment(Levels row)
    {
        var land = row.nMapType < fogColorList.Length ? row.nMapType : 0;
        SceneSettings.Current = SceneSettings.Current with
        {
            Fog = true,
            FogMode = FogMode.Linear,
            FogStart = 1.5f,
            FogEnd = 5,
            FogColor = fogColorList[land],
            AmbientMode = AmbientMode.Flat,
            AmbientColor = lightColorList[land],
            ReflectionStrength = 1,
            Shadows = ShadowQuality.Soft,
            ShadowDistance = 4, // the hole is up to two away
        };
    }

    private static Color Hex(int value) => new((value >> 16) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f);
}
