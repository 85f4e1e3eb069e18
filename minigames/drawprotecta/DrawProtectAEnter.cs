using DrawProtect;
using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace DrawProtectA;

/// <summary>A couple dozes on the beach; a wall of sand keeps coconuts, crabs and waves away.</summary>
public sealed class DrawProtectAEnter : ProtectEnter<DrawProtectAEnter>
{
    private const int FirstText = 29900001;

    /// <summary>The time from one gush of water to the next, in fiftieths of a second.</summary>
    public static float Ftimes { get => Statics<Water>.Now.Pause; set => Statics<Water>.Now.Pause = value; }

    protected override string Folder => "drawprotecta";

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath(Folder));
        yield return texts;

        ReadTexts(texts);
        Log.Warning(TinyLang.Get(FirstText));
        for (var rest = base.Build(level); rest.MoveNext();)
            yield return rest.Current;
    }

    [OutlivesGame]
    private sealed class Water
    {
        public float Pause = 60;
    }
}
