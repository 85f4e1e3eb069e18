using Engine;
using ThiefBoard;

namespace WexoUrgentPursuit;

/// <summary>The later levels have other scenery. Some of it answers to a tap.</summary>
public sealed class Interactive : ThiefBoard.Interactive
{
    private const float ClickInterval = 0.4f;
    private const int FirstSound = 7;

    public SceneObject Grandma = null!;
    public SceneObject Grandma2 = null!;
    public SceneObject part1 = null!;
    public SceneObject part2 = null!;

    /// <summary>What answers to a tap, in the order of the sounds.</summary>
    public Animator[] props = [];

    private float[] waits = [];

    /// <summary>Somebody taps one of the props.</summary>
    public void Press(int prop)
    {
        if (waits[prop] > 0 || props[prop].GetState().Time < 1 || GameManager.Instance.levelEnter.isGameOver())
            return;

        waits[prop] = ClickInterval;
        MusicManager.Instance.PlayMusic(FirstSound + prop);
        props[prop].SetTrigger("Press");
    }

    protected override void OnCreate() => waits = new float[props.Length];

    protected override void OnStart()
    {
        var isSecond = LevelController.Instance.Theme == 1;
        if (isSecond)
            Get<Image>().Sprite = SpriteManager.Instance.part2Bk;
        part1.Active = !isSecond;
        part2.Active = isSecond;

        var hasPieces = ChessManager.Instance.grandmas.Count > 0;
        Grandma.Active = !isSecond && !hasPieces;
        Grandma2.Active = isSecond && !hasPieces;
        GameManager.Instance.successCallBack += Hoot;
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < waits.Length; i++)
            waits[i] -= Time.Step;
    }

    /// <summary>All police cars, one after the other.</summary>
    private void Hoot()
    {
        for (var car = 1; car <= PoliceManager.Instance.polices.Count; car++)
            Tweens.CallLater(0.3f * car, () => MusicManager.Instance.PlayMusic(Horn)).For(this);
    }
}
