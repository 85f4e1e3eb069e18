using Engine;

namespace WheelScribble;

/// <summary>Measures how far both have come, and lets them react when one overtakes the other.</summary>
public sealed class UIController : Component
{
    private const float Pause = 0.5f; // between two reactions

    private MyGameManager race = null!;
    private float start;
    private float maxDistance;
    private float SetIntrval;

    protected override void OnStart()
    {
        race = MyGameManager.Instance;
        start = race.changjcaozuo.Z;
        maxDistance = race.end.Transform.Position.Z - start;
    }

    protected override void OnUpdate()
    {
        var rival = race.aicaozuo;
        race.uidis.SetSliderPlayerPos(maxDistance, race.changjcaozuo.Z - start);
        if (rival == null)
            return;

        race.uidis.SetSliderAIPos(rival.Z - start);
        if (!race.isgame)
            return;

        SetIntrval += Time.Step;
        var leads = race.changjcaozuo.Z > rival.Z;
        if (leads == race.plinfo.isLead)
            return;

        race.plinfo.isLead = leads;
        if (SetIntrval < Pause)
            return;

        SetIntrval = 0;
        race.plinfo.ShowEmoji();
    }
}
