using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>Smoke rises where enemies are beaten. Its object stands where that of the enemies does.</summary>
public sealed class SmokeCtrl : Component
{
    private const string Pool = "SmokePool";
    private const int MostPuffs = 11;

    public EnemyCtrl enemyCtrl = null!;
    public SceneObject smokeTemplate = null!;

    private bool hasBegun;

    /// <summary>The smoke has gone, and every enemy had met a figure of the crowd.</summary>
    public bool isPlayed { get; private set; }

    /// <summary>Beats as many enemies as figures have come. Only the first call counts.</summary>
    public void PlaySmokeAni(int figures)
    {
        if (hasBegun)
            return;

        hasBegun = true;
        SoundManager.Ins.PlaySoundByType(SoundType.dajia);
        var enemies = enemyCtrl.Object.Children;
        for (var i = 0; i < Math.Min(figures, enemies.Count); i++)
        {
            if (i < MostPuffs)
                Puff(enemies[i].Transform.LocalPosition + new Vector3(0, 20, 0));
            enemies[i].Active = false;
        }

        StartRoutine(Judge(figures >= enemies.Count));
    }

    protected override void OnStart() => SceneObjectPoolManager.Instance.CreatSceneObjectPool<BaseSceneObjectPool>(Pool).template = smokeTemplate;

    private void Puff(Vector3 place)
    {
        var puff = SceneObjectPoolManager.Instance.GetSceneObject(Pool, place, lifeTime: 0)!;
        puff.SetParent(Object, keepWorldPose: false);
        puff.Transform.LocalScale = new Vector3(1.3f);
        puff.Get<Animator>().Play("yanwu");
        Tweens.CallLater(1, () => puff.Active = false).For(puff);
    }

    private IEnumerator<Wait> Judge(bool isEnough)
    {
        while (Find<Animator>(In.Children) != null)
            yield return Wait.Seconds(0.5f);

        isPlayed = isEnough;
        if (!isEnough)
            LineChallengeNewEnter.Instance.Fail();
    }
}
