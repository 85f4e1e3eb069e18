using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RocketAim;

/// <summary>Pull the bazooka's aim, let go, and the tower comes down with everybody on it. There are three shells.</summary>
public sealed class RocketAimEnter : MiniGameEntry<RocketAimEnter>
{
    private const float Gravity = 9.8f;

    protected override IEnumerator<Wait> Build(int level)
    {
        var loading = Load<SceneObject>($"casualgame/rocketaim/template/level/{level}.template");
        yield return loading;

        Physics2D.Gravity = new Vector2(0, -Gravity);
        foreach (var (a, b) in LayerIds.Apart)
            Layers.Collisions2D[a, b] = false;
        CreateRoot(loading.Asset);
    }
}

internal static class LayerIds
{
    private const int Shell = 10;
    private const int Rim = 11; // of the picture: what falls down stays in it
    private const int Shooter = 12;
    private const int Debris = 13; // what was worn or held
    private const int Foe = 14;
    private const int Fallen = 15;

    /// <summary>Nobody stumbles over those who lie there, nor hides behind them, and shells may leave the picture.</summary>
    public static readonly (int, int)[] Apart = [(Shell, Rim), (Shooter, Debris), (Foe, Fallen), (Debris, Fallen), (Shell, Fallen), (Shooter, Fallen)];
}
