using System.Numerics;
using Engine;
using ThiefBoard;

namespace WexoUrgentPursuit;

/// <summary>The later levels have other scenery. Some of it answers to a tap.</summary>
public sealed class Interactive : ThiefBoard.Interactive
{
    private const float ClickInterval = 0.4f;

    private static readonly string[] props = ["3", "5", "1", "2"]; // in the order of their sounds
    private const int FirstSound = 7;

    public SceneObject Grandma = null!;
    public SceneObject Grandma2 = null!;
    public SceneObject part1 = null!;
    public SceneObject part2 = null!;

    private readonly float[] waits = new float[props.Length];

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
        if (Input.WasPressed(Key.MouseLeft) && !GameManager.Instance.levelEnter.isGameOver())
            Press(CameraManager.Instance.mainCam.RayThrough(Input.Pointer));
    }

    /// <summary>All police cars, one after the other.</summary>
    private void Hoot()
    {
        for (var car = 1; car <= PoliceManager.Instance.polices.Count; car++)
            Tweens.CallLater(0.3f * car, () => MusicManager.Instance.PlayMusic(Horn)).For(this);
    }

    private void Press(in Ray ray)
    {
        var hit = Physics2D.FindAt(new Vector2(ray.Origin.X, ray.Origin.Y), LayerSet.Of("L12"));
        var animator = hit != null ? hit.Find<Animator>() : null;
        if (animator == null || animator.GetState().Time < 1)
            return;

        var prop = Array.IndexOf(props, animator.Object.Name);
        if (prop < 0 || waits[prop] > 0)
            return;

        waits[prop] = ClickInterval;
        MusicManager.Instance.PlayMusic(FirstSound + prop);
        animator.SetTrigger("Press");
    }
}
