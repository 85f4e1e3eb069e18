using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace YvexSaveSheep;

/// <summary>One stroke round the sheep becomes a rope, and the herdsman hauls the flock home. No wolf may be in it.</summary>
public sealed class YvexSaveSheepEnter : MiniGameEntry<YvexSaveSheepEnter>
{
    /// <summary>For hosts that translate some games themselves: this one has nothing for that, since its words are in the host's table.</summary>
    public SceneObject? GetLocalize() => null;

    protected override IEnumerator<Wait> Build(int level)
    {
        var template = Load<SceneObject>($"casualgame/yvexsavesheep/template/level/{level}.template");
        var texts = Load<TextAsset>(TinyLang.GetAbPath("yvexsavesheep"));
        yield return template;
        yield return texts;

        ReadTexts(texts);
        CreateRoot(template.Asset);
    }

    protected override void OnDecided(bool won)
    {
        var level = gameObj!.Get<SaveSheepLevel>();
        MiniVibration.PlayPreset(won ? MiniVibration.PresetType.Success : MiniVibration.PresetType.Failure);
        if (won)
            level.Succeed();
        else
            level.Fail();
    }
}
