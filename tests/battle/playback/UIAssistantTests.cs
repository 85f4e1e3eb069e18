using Engine;
using War.Battle;

namespace Battle.Tests;

public sealed class UIAssistantTests : TrackTest
{
    private readonly UIAssistant assistant;
    private readonly List<string> events = [];

    public UIAssistantTests()
    {
        assistant = Scene.Create("Screen").Add<UIAssistant>();
        assistant.node = Node;
        assistant.RegisterHandler(events.Add);
    }

    [Fact]
    public void Tells_when_a_play_begins_and_ends_unless_it_is_stopped()
    {
        var timeline = Load("ShrinkTrack", """{ "animation": { "Keys": [[0, 0.5]] } }""");
        assistant.Play(timeline);
        Play.RunFrames();
        Assert.True(assistant.IsPlaying());
        Assert.Equal(0.5f, Node.Transform.LocalScale.X);

        assistant.Play(timeline);
        Play.Run(3);
        Assert.Equal(["PlayBegin", "PlayBegin", "PlayEnd"], events);

        assistant.Play(timeline);
        assistant.Stop();
        Play.RunFrames(3);
        Assert.Equal("PlayBegin", events[^1]);
        Assert.Null(assistant.director.Timeline);
    }

    [Theory]
    [InlineData("AnimationTrack", "", "animator")]
    [InlineData("AnimationTriggerTrack", "", "animator")]
    [InlineData("JumpoutTrack", "", "node")]
    [InlineData("SpriteColorTrack", "", "node")]
    [InlineData("FlashTrack", "Binding_SrcArea", "node")]
    [InlineData("ParticleSpawnTrack", "Binding_Default", "place")]
    [InlineData("ParticleSpawnTrack", "Binding_Dest", "")]
    [InlineData("ParticleAttackTrack", "", "director")]
    [InlineData("GenericTrack", "", "")]
    public void Binds_each_kind_of_track(string kind, string stamp, string expected)
    {
        Write("bound.timeline", $$"""{ "namespace": "War.Battle", "Tracks": [{ "type": "{{kind}}"{{(stamp == "" ? "" : $", \"bindingStamp\": \"{stamp}\"")}} }] }""");
        var timeline = Assets.Get<Timeline>("bound.timeline");
        assistant.Play(timeline);

        Assert.Equal(
            expected switch
            {
                "animator" => Card.animator,
                "node" => Node,
                "place" => Node.Transform,
                "director" => assistant.Transform,
                _ => null,
            },
            assistant.director.GetBinding(timeline.Tracks[0]));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Flashes_only_its_own_actor()
    {
        Write("flash.template", """{ "name": "Flash", "ParticleSystem": {} }""");
        var timeline = Load("FlashTrack", """{ "effectTemplate": "flash.template" }""", settings: "\"bindingStamp\": \"Binding_Src\",");
        MakeNode("Other");
        assistant.Play(timeline);
        Play.RunFrames();
        Assert.Equal(Node.Object, Assert.Single(Scene.FindAll<ParticleSystem>()).Object.Parent);
    }
}
