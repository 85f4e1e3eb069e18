using Engine;
using Races;

namespace WheelScribble;

/// <summary>Measures how far both have come, and lets them react when one overtakes the other.</summary>
public sealed class UIController : Component
{
    private const float Pause = 0.5f; // between two reactions

    private MyGameManager race = null!;
    private float start;
    private float maxDistance;
    private float SetIntrval;
    private bool isLead = true;

    public RaceBar Bar = null!;

    /// <summary>Small, beside the rival's head on the bar.</summary>
    public Text AiName = null!;

    protected override void OnStart()
    {
        race = MyGameManager.Instance;
        start = race.changjcaozuo.Z;
        maxDistance = race.end.Transform.Position.Z - start;
        AiName.Content = LevelData.Getname();
    }

    protected override void OnUpdate()
    {
        var rival = race.aicaozuo;
        Bar.Show((race.changjcaozuo.Z - start) / maxDistance, rival == null ? null : (rival.Z - start) / maxDistance);
        if (rival == null || !race.isgame)
            return;

        SetIntrval += Time.Step;
        var leads = race.changjcaozuo.Z > rival.Z;
        if (leads == isLead)
            return;

        isLead = leads;
        if (SetIntrval < Pause)
            return;

        SetIntrval = 0;
        race.changjcaozuo.Emoji.Show(leads);
        rival.Emoji.Show(!leads);
    }
}
