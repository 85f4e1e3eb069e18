using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace DogAndDog;

/// <summary>Pets sit in the ice, each far from a friend. The player digs ways along which they roll to each other.</summary>
public sealed class UxelDogAndDogEnter : MiniGameEntry<UxelDogAndDogEnter>
{
    private const string Folder = "casualgame/doganddog/template/";
    private const float Scale = 0.7741935f;
    private const int LastWithoutBarrier = 9;

    public LevelEnter? LevelEnter { get; private set; }

    /// <summary>The level is won.</summary>
    public void Findish() => Success();

    protected override IEnumerator<Wait> Build(int level)
    {
        var (around, dug) = level switch { <= 3 => ("snow", "glacierpre"), <= 6 => ("beach", "sand"), <= 9 => ("night", "night"), _ => ("cave", "crystal") };
        var scene = Load<SceneObject>(Folder + "scene/scene.template");
        var place = Load<SceneObject>($"{Folder}place/{around}.template");
        var ice = Load<SceneObject>($"{Folder}glacier/{dug}.template");
        var holes = Load<SceneObject>($"{Folder}hole/hole{level}.template");
        var barrier = level > LastWithoutBarrier ? Load<SceneObject>($"{Folder}barrier/barrier{level}.template") : null;
        yield return scene;
        yield return place;
        yield return ice;
        yield return holes;
        if (barrier != null)
            yield return barrier;

        var root = CreateRoot(scene.Asset);
        Scene.Create(place.Asset, root);
        root.Transform.LocalScale = new Vector3(Scale);
        LevelEnter = root.Get<LevelEnter>();
        LevelEnter.Init(level);
        LevelEnter.Build(ice.Asset, holes.Asset);
        if (barrier != null)
            LevelEnter.UIManager.CreateBarrier(Scene.Create(barrier.Asset));
    }

    protected override void OnDecided(bool won)
    {
        if (won)
            LevelEnter!.GameFinsihAdpter();
        else
            LevelEnter!.GameFailAdpter();
    }

    protected override bool ResetLevel()
    {
        LevelEnter!.GameResetAdpter();
        return true;
    }

    protected override void OnClear() => LevelEnter = null;
}
