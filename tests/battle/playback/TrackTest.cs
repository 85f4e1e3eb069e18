using Engine;
using Engine.Tests;
using War.Base;
using War.Battle;

namespace Battle.Tests;

/// <summary>An actor on the stage, and a director that plays one clip at a time on it.</summary>
public abstract class TrackTest : EngineTest
{
    protected TrackTest()
    {
        SceneObjectPool.Initialize();
        Director = Scene.Create("Director").Add<Director>();
        Node = MakeNode("Hero");
        Card = Node.card!;
        Part = CardTests.AddPart(Card, layer: 0);
        Part.Material = new Material();
        Card.Initialize();
    }

    private int files;

    protected Director Director { get; }

    protected BattleActorNode Node { get; }

    protected Card Card { get; }

    protected SpriteRenderer Part { get; }

    public override void Dispose()
    {
        SceneObjectPool.Destroy();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static BattleActorNode MakeNode(string name)
    {
        var node = Scene.Create(name).Add<BattleActorNode>();
        var card = CardTests.MakeCard();
        card.Object.Add<Animator>();
        card.Initialize();
        node.AttachActor(card.Object);
        return node;
    }

    /// <summary>A timeline of two seconds whose only track has one clip.</summary>
    protected Timeline Load(string track, string template = "{}", float start = 0, float duration = 1, string settings = "")
    {
        var file = $"{++files}.timeline";
        Write(file, FormattableString.Invariant($$"""
            { "namespace": "War.Battle", "Tracks": [
                { "type": "{{track}}", {{settings}} "Clips": [
                    { "Start": {{start}}, "Duration": {{duration}}, "Asset": { "type": "{{track.Replace("Track", "Clip")}}", "template": {{template}} } }] },
                { "type": "GenericTrack", "Clips": [{ "Duration": 2 }] }] }
            """));
        var timeline = Assets.Get<Timeline>(file);
        Assert.Empty(Play.Errors);
        return timeline;
    }

    protected void Start(Timeline timeline, EngineObject? target, SkillPlay? play = null)
    {
        (Director.Timeline, Director.Subject) = (timeline, play);
        Director.SetBinding(timeline.Tracks[0], target);
        Director.Play();
        Play.RunFrames();
    }
}
