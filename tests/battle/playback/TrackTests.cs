using System.Numerics;
using Engine;
using Engine.Tests;
using War.Base;
using War.Battle;

namespace Battle.Tests;

/// <summary>One actor on the stage, and timelines to play on it.</summary>
public abstract class TrackTest : EngineTest
{
    protected TrackTest()
    {
        SceneObjectPool.Initialize();
        Director = Scene.Create("Director").Add<Director>();
        Node = MakeNode("Hero");
        Card = Node.card!;
        Part = Card.spriteMeshes.Length > 0 ? Card.spriteMeshes[0] : null!;
    }

    protected Director Director { get; }

    protected BattleActorNode Node { get; }

    protected Card Card { get; }

    protected SpriteRenderer Part { get; }

    protected static BattleActorNode MakeNode(string name)
    {
        var node = Scene.Create(name).Add<BattleActorNode>();
        var actor = Scene.Create(name + "Card");
        actor.Active = false;
        actor.Add<Animator>();
        actor.Add<CardConfig>();
        actor.Add<Card>();
        actor.Active = true;
        node.AttachActor(actor);
        return node;
    }

    /// <summary>A timeline with one track of one clip; the names in the clip are those of files.</summary>
    protected Timeline Load(string track, string template, float start = 0, float duration = 1, string more = "")
    {
        var clip = track.Replace("Track", "Clip");
        Write("test.timeline", FormattableString.Invariant($$"""
            { "namespace": "War.Battle", "Tracks": [{ "type": "{{track}}", "Name": "Track", {{more}}
                "Clips": [{ "Start": {{start}}, "Duration": {{duration}}, "Asset": { "type": "{{clip}}", "template": {{template}} } }] }] }
            """));
        var timeline = Assets.Get<Timeline>("test.timeline");
        Assert.Empty(Play.Errors);
        return timeline;
    }

    protected void Start(Timeline timeline, EngineObject? target)
    {
        Director.Timeline = timeline;
        Director.SetBinding(timeline.Tracks[0], target);
        Director.Play();
    }
}
