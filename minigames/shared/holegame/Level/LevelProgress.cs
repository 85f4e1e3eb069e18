using System.Globalization;
using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>How much has been swallowed: a full bar is enough for the boss, whose face waits at its end.</summary>
public sealed class LevelProgress : HolePart
{
    public Image imgProgress = null!;

    /// <summary>Slides along the bar, with the points in its text.</summary>
    public Text transPoint = null!;

    public Image Boss = null!;

    /// <summary>How many points he takes.</summary>
    public Text Goal = null!;

    /// <summary>Says that there are as many.</summary>
    public SceneObject Enough = null!;

    /// <summary>The boss's faces, one for each kind of map, if they differ.</summary>
    public Sprite[] Faces = [];

    private Vector3 tempoint;
    private float fBosslife;
    private float fcurlife = -1;

    public void CloseView() => Object.Active = false;

    protected override void OnCreate() => Manager.levelProgress = this;

    protected override void OnStart()
    {
        tempoint = transPoint.Transform.LocalPosition;
        var row = LevelData.GetData();
        fBosslife = row.nBossLife;
        Goal.Content = row.nBossLife.ToString(CultureInfo.InvariantCulture);
        if (Faces.Length > 0)
            Boss.Sprite = Faces[row.nMapType % Faces.Length];
        Show(0);
    }

    protected override void OnUpdate()
    {
        if (Manager.playerMove.StartMove)
            Show(Manager.getScore.fprogress);
    }

    private void Show(float points)
    {
        if (points == fcurlife)
            return;

        if (points >= fBosslife && fcurlife < fBosslife)
            Frighten();
        fcurlife = points;
        var part = MathF.Min(1, points / fBosslife);
        imgProgress.Fill(part);
        transPoint.Transform.LocalPosition = tempoint with { X = tempoint.X + (MathF.Abs(tempoint.X) * part * 2) };
        transPoint.Content = points.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The bar is full: all further is for fun.</summary>
    private void Frighten()
    {
        Goal.Object.Active = false;
        Enough.Active = true;
        Enough.Transform.PunchScale(new Vector3(0.2f, 0.2f, 0), 0.6f);
        Boss.Transform.PunchScale(new Vector3(0.4f, 0.4f, 0), 1.2f, swings: 4);
        SoundManager.Ins.PlaySoundByLevelUp((int)SoundType.Win);
    }
}

/// <summary>How near the hole is to its next size.</summary>
public sealed class ProgressBar : HolePart
{
    private Image _image = null!;

    protected override void OnCreate() => _image = Get<Image>();

    protected override void OnUpdate() => _image.Fill(MathF.Min(1, Manager.getScore.fExp / MathF.Max(10, Manager.playerMove.fPlayerLevel * 10)));
}
