using Engine;

namespace Flights;

/// <summary>Where the flight has to end.</summary>
public sealed class Destination : Component, IBattleStateListener
{
    /// <summary>Plays "Complete" when somebody has landed, and "Normal" before.</summary>
    public Animator? mWinAnimator;

    /// <summary>Where he stands then.</summary>
    public Transform Place = null!;

    /// <summary>Appears when somebody lands.</summary>
    public SceneObject Landing = null!;

    public void OnResetBattle(float t) => Play("Normal");

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var player = contact.Other.Body != null ? contact.Other.Object.Find<PlayerController>(In.Parents) : null;
        if (player == null || !player.OnTriggerDestination())
            return;

        player.mRole!.Land(Place);
        Landing.Active = true;
        Play("Complete");
    }

    private void Play(string state)
    {
        if (mWinAnimator != null)
            mWinAnimator.Play(state);
    }
}
