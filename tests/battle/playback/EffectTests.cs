using System.Numerics;
using Engine;
using War.Base;
using War.Battle;

namespace Battle.Tests;

public sealed class EffectTests : TrackTest
{
    private const string Effect = """{ "effectTemplate": "spark.template" }""";

    public EffectTests() =>
        Write("spark.template", """
            { "namespace": "War.Battle", "name": "Spark", "Engine.ParticleSystem": { "PlaysOnEnable": false, "Duration": 0.2 },
              "ParticleConfig": { "sourceEffect": "/Source", "flyingEffect": "/Flying", "destPoint": [0, 2, 0] },
              "children": [{ "name": "Source" }, { "name": "Flying" }] }
            """);

    private static List<ParticleSystem> Sparks => Scene.FindAll<ParticleSystem>();

    [Fact]
    public void An_effect_plays_at_each_of_several_places()
    {
        var timeline = Load("ParticleSpawnTrack", """{ "effectTemplate": "spark.template", "offset": [0, 1, 0] }""", settings: "\"bindingStamp\": \"Binding_Dest\",");
        var other = MakeNode("Other");
        other.card!.Object.Layer = 5;
        Start(timeline, null, new SkillPlay { targets = [[Node, other]] });

        Assert.Equal([Card.Object, other.card.Object], Sparks.Select(static spark => spark.Object.Parent));
        Assert.All(Sparks, static spark => Assert.True(spark.IsPlaying && spark.Duration == 1 && spark.Transform.LocalPosition == Vector3.UnitY));
        Assert.Equal(5, Sparks[1].Object.Children[0].Layer);

        Director.Stop();
        Play.RunFrames();
        Assert.Empty(Sparks);
    }

    [Fact]
    public void An_attack_reaches_every_target_and_starts_once()
    {
        var timeline = Load("ParticleAttackTrack", Effect);
        var target = MakeNode("Target");
        target.Transform.Position = new Vector3(5, 0, 0);
        Start(timeline, Director.Transform, new SkillPlay { source = Node, targets = [[target, target, target]] });

        Assert.Equal([true, false, false], Sparks.Select(static spark => spark.Object.GetChild("Source").Active));
        var flying = Sparks[2].Object.GetChild("Flying").Transform;
        Assert.Equal(new Vector3(1, 2.5f, 1), flying.LocalScale);
        Assert.Equal(1, flying.Up.X, 0.001f);

        Start(timeline, Director.Transform, new SkillPlay { source = Node });
        Assert.Single(Sparks);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_hits_from_above_is_mirrored_each_time_that_it_plays()
    {
        Write("spark.template", """
            { "namespace": "War.Battle", "name": "Spark", "Engine.ParticleSystem": { "PlaysOnEnable": false }, "ParticleConfig": { "destEffect": "/Hit" },
              "children": [{ "name": "Hit", "DestConfig": { "CanZ_Rotation": true, "CanX_Scale": true } }] }
            """);
        var timeline = Load("ParticleAttackTrack", Effect);
        SceneObjectPool.GetTemplatePool()!.SetActive(PoolType.ParticleSystemDriver, true);
        Node.Transform.Position = new Vector3(0, 5, 0);
        for (var play = 0; play < 2; play++)
        {
            Start(timeline, Director.Transform, new SkillPlay { source = Node, targets = [[MakeNode("Target")]] });
            var hit = Assert.Single(Sparks).Object.GetChild("Hit").Transform;
            Assert.Equal((180, -1), (MathF.Round(hit.LocalAngles.Z), hit.LocalScale.X));
            Director.Stop();
        }
    }

    [Fact]
    public void Each_play_of_a_timeline_has_its_own_targets_and_hits()
    {
        var timeline = Load("ParticleAttackTrack", Effect, settings: "\"segment\": 1,");
        var (first, second, other) = (MakeNode("First"), MakeNode("Second"), Scene.Create("Other").Add<Director>());
        other.Timeline = timeline;
        BattleTracksBinding.Bind(Director, timeline, new SkillPlay { source = Node, targets = [[], [first]] });
        BattleTracksBinding.Bind(other, timeline, new SkillPlay { source = first, targets = [[], [second, Node]], hits = 2 });
        (Director.Timeline, second.Transform.Position, first.Transform.Position) = (timeline, new Vector3(0, 9, 0), new Vector3(3, 0, 0));
        Director.Play();
        other.Play();
        Play.RunFrames();
        Assert.Equal([3, 3, 9], Sparks.Select(static spark => spark.Object.GetChild("Flying").Transform.LocalScale.Y * 2).Order().Select(static reach => MathF.Round(reach)));

        other.Subject = new SkillPlay { source = Node, hits = 1 };
        other.Stop();
        Director.Stop();
        other.Play();
        Play.RunFrames();
        Assert.Empty(Sparks);
        Director.Play();
        Assert.Single(Sparks);
    }

    [Fact]
    public void Cracks_show_only_on_their_card_and_only_if_switched_on()
    {
        Write("glass.material", """{ "Values": { "_Stencil": 1, "_StencilComp": 8, "_StencilOp": 2 } }""");
        Write("spark.template", """{ "name": "Spark", "ParticleSystem": { "Materials": ["glass.material"] } }""");
        var shared = Assets.Get<Material>("glass.material");
        var timeline = Load("CrazingTrack", Effect);
        Node.MaskID = 3;
        Start(timeline, null, new SkillPlay { source = Node });
        Assert.Empty(Sparks);

        Config.EnableCrazingBehaviour = true;
        Start(timeline, null, new SkillPlay { source = Node });
        Assert.Equal((8, 3, 0), StencilOf(Sparks[0].Material!));
        Assert.Equal((1, 8, 2), StencilOf(shared));

        var spark = Sparks[0];
        Director.Stop();
        Assert.Same(shared, spark.Material);
    }

    [Fact]
    public void Generic_tracks_reach_objects_by_name()
    {
        Write("generic.timeline", """
            { "namespace": "War.Battle", "Tracks": [{ "type": "GenericTrack", "Clips": [
                { "Asset": { "type": "PooledObjectClip", "source": "Hero", "template": { "effectTemplate": "spark.template" } } },
                { "Asset": { "type": "CardColorClip", "card": "Card", "template": { "sourceColor": "#00ff00", "destColor": "#00ff00" } } }] }] }
            """);
        Director.References["Hero"] = Node.Object;
        Director.References["Card"] = Card.Object;
        Start(Assets.Get<Timeline>("generic.timeline"), null);
        Assert.Equal(Node.Object, Sparks[0].Object.Parent);
        Assert.Equal(new Color(0, 1, 0), BoneSpriteAccess.GetColor(Part));

        Play.Run(2);
        Assert.Empty(Sparks);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Of_several_buffs_the_most_important_one_shows_and_who_is_frozen_holds_still()
    {
        var manager = Scene.Create("Buffs").Add<BattleFxManager>();
        var (shield, ice) = (Buff("shield", priority: 3), Buff("ice", priority: 8));
        ice.Get<ParticleBuff>().effects = ParticleBuff.Effect.Frozen;

        manager.AddBuffFx(Node, 1, 1, shield);
        manager.AddBuffFx(Node, 2, 1, ice);
        manager.AddBuffFx(Node, 3, 1, Buff("speed", priority: 1));
        Play.RunFrames();
        Assert.Equal(("ice(Clone)", 0), (Assert.Single(Node.FindAll<ParticleBuff>(In.Children)).Object.Name, Card.animator!.Speed));

        manager.RemoveBuffFx(Node, 2, 1);
        Play.RunFrames();
        Assert.Equal(("shield(Clone)", 1), (Assert.Single(Node.FindAll<ParticleBuff>(In.Children)).Object.Name, Card.animator.Speed));

        manager.AddBuffFx(Node, 4, 1, Buff("venom", priority: 3)); // no more important than the shield, which was first
        manager.AddBuffFx(Node, 1, 2, shield);
        manager.RemoveBuffFx(Node, 1, 1);
        Play.RunFrames();
        Assert.Equal("shield(Clone)", Assert.Single(Node.FindAll<ParticleBuff>(In.Children)).Object.Name);

        manager.RemoveBuffFx(Node, 1, 2);
        manager.AddBuffFx(Node, 1, 2, shield); // it was there before all others
        Play.RunFrames();
        Assert.Equal("shield(Clone)", Assert.Single(Node.FindAll<ParticleBuff>(In.Children)).Object.Name);

        static SceneObject Buff(string name, int priority)
        {
            var buff = Scene.Create(name);
            buff.Add<ParticleBuff>().priority = priority;
            return buff;
        }
    }

    [Fact]
    public void Who_freezes_or_thaws_while_a_blow_holds_him_stays_so()
    {
        var manager = Scene.Create("Buffs").Add<BattleFxManager>();
        var ice = Scene.Create("ice");
        ice.Add<ParticleBuff>().effects = ParticleBuff.Effect.Frozen;
        var hold = Load("AnimationSpeedTrack", """{ "speed": 0 }""");

        Start(hold, Node);
        manager.AddBuffFx(Node, 1, 1, ice);
        Play.Run(2.5f);
        Assert.Equal(0, Card.animator!.Speed);

        Start(hold, Node);
        manager.RemoveBuffFx(Node, 1, 1);
        Play.Run(2.5f);
        Assert.Equal(1, Card.animator.Speed);
    }

    private static (int, int, int) StencilOf(Material material) => (
        (int)material.Values.GetNumber("_Stencil"),
        (int)material.Values.GetNumber("_StencilComp"),
        (int)material.Values.GetNumber("_StencilOp"));
}
