using System.Numerics;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Drifts over the stage, and rains.</summary>
public sealed class Clound : MapObject
{
    private const int Most = 30;
    private const float DriftTime = 3;
    private const float Pause = 0.2f;
    private const float Width = 0.3f;

    public Rain rainTemple = null!;

    /// <summary>How far it drifts.</summary>
    public float moveDis = 5.2f;

    private readonly List<Rain> drops = [];
    private bool isRaining;

    public override void StartShow()
    {
        base.StartShow();
        isRaining = true;
        Transform.MoveXTo(Transform.Position.X + (ToPlayer * moveDis), DriftTime).OnComplete(() => isRaining = false);
        StartRoutine(LetRain());
    }

    public override void SuccessGame() => isRaining = false;

    protected override void OnStart()
    {
        for (var i = 0; i < Most; i++)
        {
            var drop = Scene.Create(rainTemple, Object);
            Physics2D.Ignore(Get<Collider2D>(), drop.Get<Collider2D>());
            drop.Object.Active = false;
            drops.Add(drop);
        }
    }

    private IEnumerator<Wait> LetRain()
    {
        foreach (var drop in drops)
        {
            if (!isRaining)
                yield break;

            drop.Object.SetParent(Object.Parent); // else it would drift along
            drop.Transform.Position = Transform.Position + new Vector3(Chance.Range(-Width, Width), 0, 0);
            drop.Object.Active = true;
            yield return Wait.Seconds(Pause);
        }
    }
}

/// <summary>A drop.</summary>
public sealed class Rain : Component
{
    protected override void OnContactBegin2D(Contact2D contact) => Player.Sadden(contact);
}
