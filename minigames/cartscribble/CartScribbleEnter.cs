using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>The player draws wheels for a soapbox, and then races on them.</summary>
public sealed class CartScribbleEnter : MiniGameEntry<CartScribbleEnter>
{
    private const string Folder = "casualgame/cartscribble/";
    private const string Table = Folder + "data/cartscribbleleveldatatable.csv";

    private bool HasWon => gameObj != null && GameManager.instance.HasWon;

    /// <summary>Who gives up after he has won has won all the same.</summary>
    public override void Fail()
    {
        if (HasWon)
            Success();
        else
            base.Fail();
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath("cartscribble"));
        var table = Load<TextAsset>(Table);
        var scene = Load<SceneObject>($"{Folder}template/levelcomponents/level_{level - 1}.template");
        yield return texts;
        yield return table;
        yield return scene;
        ReadTexts(texts);

        foreach (var (a, b) in (ReadOnlySpan<(string, string)>)[("L12", "L12"), ("L12", "L14"), ("L12", "L15"), ("L14", "L14"), ("L15", "L16")])
            Layers.Collisions3D[Layers.Find(a), Layers.Find(b)] = false;

        var row = CSVDataLoader.LoadCSVData(table.Asset.Text).OfLevel(level, Table);
        CreateRoot(scene.Asset).Get<GameManager>().InitData(row);
    }

    /// <summary>Who starts over while his win is celebrated gets the win.</summary>
    protected override bool ResetLevel() => State() != GAME_STATE.FINISH && HasWon;

    protected override object[] ResultOf(bool won) => [won, won ? 100 : 50];
}
