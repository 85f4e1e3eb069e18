using System.Text.RegularExpressions;
using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace WexoShadowTrick;

/// <summary>A heap of balls and pegs on a small stage: the player turns it until its shadow is an animal.</summary>
public sealed class WexoShadowTrickEnter : MiniGameEntry<WexoShadowTrickEnter>
{
    private const int Packages = 7;
    private const int Samples = 8; // the edge of a shadow is all there is to look at

    public override string gameType => "303";

    /// <summary>What the packages of the game have brought, by name.</summary>
    public TemplatesTool allTemplates { get; private set; } = new();

    public LevelEnter levelEnter { get; private set; } = null!;

    public override void Success() => End(won: true);

    public override void Fail() => End(won: false);

    /// <summary>Reads the game's texts.</summary>
    public void InitLevel(string langText)
    {
        TinyLang.Init();
        TinyLang.ParserLangText(langText);
    }

    /// <summary>The text of that number, in which "\n" begins a line, "\t" is a tab, and so on.</summary>
    public string GetLang(int id)
    {
        var text = Regex.Unescape(TinyLang.Get(id));
        Log.Info(text);
        return text;
    }

    protected override bool IsWonBySuspending => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        SceneSettings.Current.AntiAliasing = Samples;

        var packages = Enumerable.Range(1, Packages).Select(number => Load<SceneObject>($"casualgame/wexoshadowtrick/template/ab/loaddata{number}.template")).ToList();
        foreach (var package in packages)
        {
            yield return package;
            allTemplates.AddPackage(package.Asset);
        }

        if (level <= allTemplates.Levels.Count)
        {
            var stage = Load<SceneObject>(allTemplates.Levels[level - 1]);
            yield return stage;
            allTemplates.AddTemplate(stage.Asset);
        }

        levelEnter = CreateRoot(Get("WexoShadowTrickRoot")).Get<LevelEnter>();
        levelEnter.Init(level, Get($"Level{level}"));
    }

    protected override void OnClear() => (allTemplates, levelEnter) = (new TemplatesTool(), null!);

    private SceneObject Get(string name)
    {
        var template = allTemplates.GetTemplate(name);
        return template != null ? template : throw new FileNotFoundException($"No package of the game has the template \"{name}\".");
    }

    private void End(bool won)
    {
        if (State() is Vesk.GAME_STATE.NONE or Vesk.GAME_STATE.FINISH)
            return;

        var listener = gameObj == null ? null : GameManager.Instance.OnGameOver;
        if (won)
            base.Success();
        else
            base.Fail();
        listener?.Invoke(won);
    }
}
