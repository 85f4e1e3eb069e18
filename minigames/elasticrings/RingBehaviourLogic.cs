using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>Counts the bands of a level, reports when none is left, and shows where to tap and to pull.</summary>
public sealed class RingBehaviourLogic : BaseManager<RingBehaviourLogic>
{
    private const int LastLevelWithTaps = 1;
    private const int LastLevelWithDrags = 8;
    private const float StarSize = 0.5f;

    public Camera m_camera = null!;

    /// <summary>Where a band has left a mole.</summary>
    public SceneObject starVFX = null!;

    /// <summary>A mole that cheers.</summary>
    public SceneObject Winner = null!;

    private readonly List<Ring> rings = []; // those that are left
    private readonly List<(Vector3 Home, Color Color)> gone = []; // moles
    private PointingHand hand = null!;

    /// <summary>How many bands are left.</summary>
    public int RingNumber => rings.Count;

    /// <summary>The band whose mole is to be tapped next; below 0, none.</summary>
    private int clickFingerNum => rings.Count - 1;

    internal ListView<Ring> Rings => new(rings);

    private static int Level => ElasticRingsEnter.Instance.levelId;

    /// <summary>Ends the level with this frame.</summary>
    public void StartCloseCurLevel() => StartRoutine(DelayCloseCurrentLevel());

    /// <summary>Shows how a band that leans on another one gets back to its mole; else, in the first level, which mole to tap.</summary>
    public void ShowGuidAnimation()
    {
        if (Level <= LastLevelWithDrags)
        {
            foreach (var ring in rings)
            {
                if (!ring.dragBoxHead.isDrag && !ring.dragBoxEnd.isDrag)
                    continue;

                var side = ring.dragBoxHead.isDrag ? E_HeadOrEnd.Head : E_HeadOrEnd.End;
                hand.Show(ring.DragBoxOf(side).Transform, ring.PedestalOf(side).Transform);
                return;
            }
        }

        if (Level <= LastLevelWithTaps && clickFingerNum >= 0)
            hand.Show(rings[clickFingerNum].dragBoxHead.Transform);
        else
            hand.Show(); // nothing
    }

    internal void Leave(Pedestal pedestal)
    {
        gone.Add((pedestal.Transform.Position with { Y = 0 }, pedestal.Get<Mole>(In.AllChildren).Color));
        Scene.Create(starVFX, pedestal.Object).Transform.LocalScale = new Vector3(StarSize);
    }

    internal void LoseRing(Ring ring)
    {
        rings.Remove(ring);
        ShowGuidAnimation();
        if (RingNumber > 0)
            return;

        PlayAudios.Instance.PlaySound(SoundKind.Cheer, isLoop: false);
        var confetti = EffectManager.Instance.PlayLevelCompleteFire(new Vector3(0, 0.5f, 0.3f), 1.2f, Object.Parent!);
        confetti.Transform.LookAt(m_camera.Transform.Position);
        Celebrate();
        StartCloseCurLevel();
    }

    protected override void OnStart()
    {
        rings.AddRange(Object.FindAll<Ring>(In.AllChildren));
        hand = Scene.Get<PointingHand>();
        ShowGuidAnimation();
    }

    private IEnumerator<Wait> DelayCloseCurrentLevel()
    {
        yield return Wait.EndOfFrame;
        Get<ElasticRingsLevelEnter>(In.Parents).OnWin();
    }

    private void Celebrate()
    {
        foreach (var (home, color) in gone)
        {
            var mole = Scene.Create(Winner, Object.Parent);
            mole.Transform.Position = home;
            mole.Get<Mole>(In.AllChildren).Color = color;
        }
    }
}
