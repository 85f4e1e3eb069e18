using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>The player wipes a way through the grass; soldiers stream up it, through gates that multiply them, and storm the castle.</summary>
public sealed class CastleRaidEnter : MiniGameEntry<CastleRaidEnter>
{
    private const string Folder = "casualgame/castleraid/template/";

    /// <summary>The panel that helps whoever is stuck.</summary>
    public SceneObject? tipsobj { get; private set; }

    protected override IEnumerator<Wait> Build(int level)
    {
        Physics2D.Gravity = new Vector2(0, 8); // soldiers fall up
        Physics2D.BounceThreshold = 0.001f;
        Physics2D.LargestMove = 10;

        var field = Load<SceneObject>($"{Folder}drawthenarmy/pass/hcjt_{level}.template");
        var tips = Load<SceneObject>(Folder + "minigameuisystem.template");
        yield return field;
        yield return tips;

        var root = CreateRoot(field.Asset);
        var main = DrawThenArmyMain.instance!;
        main.SetResultCallback(OnFinish);
        tipsobj = Scene.Create(tips.Asset, root);
        tipsobj.Active = false;
        main.RegisterCallBack(EventName.tipsclose, () => tipsobj.Active = false);
        main.RegisterCallBack(EventName.tipsopen, () => tipsobj.Active = true);
    }

    protected override object[] ResultOf(bool won) => [won, won, 0];

    protected override void OnClear()
    {
        GrassObjectPool.Me.Clear();
        tipsobj = null;
    }

    private void OnFinish(bool won)
    {
        if (won)
            Success();
        else
            Fail();
    }
}
