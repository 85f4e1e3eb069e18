using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>What a puzzle is about: it watches what the player does, and knows the answer.</summary>
public abstract class LevelBehavior : Component
{
    /// <summary>Whether the level's title stands above the scene.</summary>
    protected virtual bool HasTitle => true;

    protected override void OnCreate()
    {
        if (HasTitle)
            EventManager.Instance.TriggerEvent(EventDefine.SHOW_TITLE);
    }

    protected override void OnDestroy()
    {
        if (HasTitle)
            EventManager.Instance.TriggerEvent(EventDefine.HIDE_TITLE);
    }

    /// <summary>The player has found the answer.</summary>
    protected static void Pass() => GameMgr.Instance.PlayEndParticle();

    /// <summary>Marks the right answer, then passes.</summary>
    protected static void PassAt(Vector3 place) => GameMgr.Instance.PlayErrorX(true, place, 0, true, Pass);

    /// <param name="callback">Called when the player may go on.</param>
    protected static void Refuse(Vector3 place, Action? callback = null) => GameMgr.Instance.PlayErrorX(false, place, 1, true, callback);

    /// <summary>Lets a thing reply in its own way, if it has one.</summary>
    protected static void Refuse(SceneObject thing)
    {
        var reply = thing.Find<Reply>();
        if (reply != null)
            reply.Give();
        else
            Refuse(CenterOf(thing));
    }

    protected static Vector3 CenterOf(SceneObject thing) => new(Touch.BoundsOf(thing).Center, 0);

    /// <summary>Begins this level again, unless the player has skipped it by now.</summary>
    protected static void Restart()
    {
        if (!GameMgr.Instance.IsPassed)
            LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
    }
}
