using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;

namespace War.Battle;

/// <summary>Texts that pop up over actors: what hits take, and what heals.</summary>
public sealed partial class BattleFloatTextManager : BattleComponent
{
    public BattleFloatTextStyleCollection? styles;
    public BattleAssetIdentifyCollection? identifySet;

    private const int MostAtOnce = 20;

    private readonly Stack<SceneObject> goPools = [];
    private readonly Stack<BattleFloatText> textPools = [];
    private readonly List<double> numberSet = [];
    private SceneObject? template;
    private int count;

    /// <summary>In the order in which they came.</summary>
    public List<BattleFloatText> textList { get; } = [];

    /// <param name="style">Names of styles, parted by tabs, as the texts are.</param>
    /// <param name="revert">For older callers.</param>
    /// <returns>The text's number.</returns>
    public int FloatText(string? style, string text, Transform space, float delay, bool revert, Vector2 offset, Role caster, string? colors) =>
        FloatText(style, text, space, revert, caster, null, null, delay, offset, -1, colors);

    /// <param name="floatText">One that is there already, and says something else from now on.</param>
    /// <param name="segment">The number of the hit.</param>
    /// <returns>The text's number.</returns>
    public int FloatText(string? style, string text, Transform space, bool revert, Role caster, BattleFloatText? floatText, string? multiSegmentStyle, float delay, Vector2 offset, int segment, string? colors)
    {
        var parts = text.Split('\t');
        Sprite? icon = null;
        if (style != null && style.Contains("buff") && parts[0].Split('#') is [var word, var name, ..])
        {
            parts[0] = word;
            icon = identifySet != null ? identifySet.GetAssetByName(name)?.sprite : null;
        }

        var names = (style ?? "").Split('\t');
        var first = Find(names[0]);
        var growing = string.IsNullOrEmpty(multiSegmentStyle) ? null : Find(multiSegmentStyle);
        var shown = floatText ?? CreateFloatText();
        if (first == null || template == null)
        {
            if (floatText == null)
                textPools.Push(shown);
            return shown.uuid;
        }

        var looks = names.Skip(1).Select(Find).OfType<BattleFloatTextStyle>().Prepend(first).ToList();
        numberSet.Clear();
        parts[0] = FormatByUnits(parts[0], numberSet);
        var scale = CalculateTextScale(first, numberSet, caster, segment);
        if (growing != null)
            scale = CalculateTextScale(growing, numberSet, caster, segment);
        if (first.identifyingName.Length > 0)
        {
            icon = identifySet != null ? identifySet.GetAssetByName(first.identifyingName)?.sprite : null;
            if (icon == null)
                Log.Error("标识图片资源中未配置:" + first.identifyingName);
        }

        shown.Bind(shown.root != null ? shown.root : CreateTextGO(), space, parts, looks, growing, scale, icon, delay, offset, colors?.Split('\t'));
        if (floatText == null)
            textList.Add(shown);
        MakeRoom(space);
        return shown.uuid;
    }

    public BattleFloatText? FindFloatText(int uuid) => textList.Find(text => text.uuid == uuid);

    /// <summary>Large numbers are short: 100000 is "100k", two millions are "2m".</summary>
    public static string Number2UnitsFormat(long number) => number switch
    {
        <= 99999 => number.ToString(CultureInfo.InvariantCulture),
        <= 1000000 => $"{number / 1000}k",
        _ => $"{number / 1000000}m",
    };

    /// <summary>Shortens all numbers with a sign.</summary>
    /// <param name="numbers">Gets them in full.</param>
    public static string FormatByUnits(string text, List<double> numbers) => NumberRegex().Replace(text, found =>
    {
        if (!double.TryParse(found.Groups[3].ValueSpan, CultureInfo.InvariantCulture, out var value))
            return found.Value;

        numbers.Add(found.Groups[1].ValueSpan is "-" ? -value : value);
        return found.Groups[1].Value + found.Groups[2].Value + Number2UnitsFormat((long)value);
    });

    /// <summary>How large a text is, by what it tells.</summary>
    public static Vector3 CalculateTextScale(BattleFloatTextStyle style, List<double> numbers, Role caster, int segment)
    {
        if (numbers.Count == 0)
            return style.scale;

        foreach (var info in style.scaleInfos)
        {
            if (!info.enable || info.scaleRanges.Count == 0)
                continue;

            var isHit = info.playerProperty == BattleFloatTextStyle.PlayerProperty.HP;
            if ((!isHit && info.playerProperty != BattleFloatTextStyle.PlayerProperty.Segment) || (isHit && numbers[0] > 0))
                continue;

            var most = caster.hudData.hp_max;
            var value = !isHit ? segment : most == 0 ? 1 : -numbers[0] / most;
            var range = info.scaleRanges.Find(range => value <= range.max) ?? info.scaleRanges[^1];
            if (range.scale != -1)
                return new Vector3(range.scale);
        }

        return style.scale;
    }

    public override void InitializeAfterLoad()
    {
        while (template != null && goPools.Count < MostAtOnce)
            goPools.Push(Scene.Create(template, Object));
    }

    public override void Reset() => Clear();

    public override void Clear()
    {
        foreach (var text in textList)
            DestryFloatText(text);
        textList.Clear();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (hub != null)
            hub.textManager = this;
        var scaler = Find<CanvasScaler>();
        if (hub != null && scaler != null)
            hub.scalers.Add(scaler);
        template = Object.FindChild("FloatText");
        if (template != null)
            template.Active = false;
    }

    protected override void OnUpdate()
    {
        var kept = 0;
        for (var i = 0; i < textList.Count; i++)
        {
            var text = textList[i];
            if (text.Update(Time.Step, hub != null ? hub.battleCamera : null))
                DestryFloatText(text);
            else
                textList[kept++] = text;
        }

        textList.RemoveRange(kept, textList.Count - kept);
    }

    [GeneratedRegex(@"([\+-])( *)(\d+\.?\d*)")]
    private static partial Regex NumberRegex();

    private BattleFloatTextStyle? Find(string name) => styles != null ? styles.GetStyleByName(name) : null;

    /// <summary>Older texts over somebody stand above the newer ones.</summary>
    private void MakeRoom(Transform space)
    {
        var room = 0f;
        for (var i = textList.Count - 1; i >= 0; i--)
            if (textList[i].binded == space)
                room = textList[i].MakeRoom(room);
    }

    public BattleFloatText CreateFloatText()
    {
        var text = textPools.TryPop(out var used) ? used : new BattleFloatText();
        text.uuid = count++;
        return text;
    }

    public SceneObject CreateTextGO() => goPools.TryPop(out var used) ? used : Scene.Create(template!, Object);

    /// <summary>Keeps a text for others.</summary>
    public void DestryFloatText(BattleFloatText text)
    {
        DestryTextGO(text.Unbind());
        textPools.Push(text);
    }

    public void DestryTextGO(SceneObject? go)
    {
        if (go == null)
            return;

        go.Active = false;
        goPools.Push(go);
    }
}
