using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>Little men stand in a cupboard. The player ties balloons and rockets to them until all have fallen into the tube.</summary>
public sealed class BalloonRocketEnter : MiniGameEntry<BalloonRocketEnter>
{
    private const string Folder = "casualgame/balloonrocket/";
    private const string Root = Folder + "template/levelcomponents/root.template";
    private const float Height = 1.43f; // of a level in the cupboard

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath("balloonrocket"));
        var root = Load<SceneObject>(Root);
        yield return texts;
        yield return root;
        ReadTexts(texts);
        GameLayer.SetUp();

        var cupboard = CreateRoot(root.Asset);
        var row = StaticPool.Get<LevelStatic>().GetByKey(level) ?? throw new InvalidDataException($"The table has no level {level}.");
        var template = Load<SceneObject>($"{Folder}template/levelcomponents/lv/newlevel/{row.TemplateName}.template");
        yield return template;
        var place = Scene.Create(template.Asset, cupboard);
        place.Transform.LocalPosition = new(0, Height, 0);
        cupboard.FindChild("Cupboard")!.Get<Dyed>().Set("paper", place.Get<LevelScript>().Paper);
    }

    protected override object[] ResultOf(bool won) => [won, 0];
}
