/*
 * Stands eight figures in two columns, most of them with a looping effect of their own. Of makes a
 * timeline with one track and one clip, and Show builds a figure whose assistant starts its
 * timeline anew at each end. The last figure gets an empty timeline, since Attack drives it
 * through a separate Director, with the figure before it as the target.
 */
using System.Numerics;
using Engine;
using War.Base;
using War.Battle;

namespace Showcase.Fighting;

/// <summary>One figure for each kind of track, which plays it again and again.</summary>
public sealed class Skills : Component
{
    /// <summary>
    /// Rises from 0 to 1 at half time and falls back to 0, so a repeat has no jump at its seam.
    /// </summary>
    private static readonly Curve thereAndBack = new(new CurveKey(0, 0), new CurveKey(0.5f, 1), new CurveKey(1, 0));

    public List<SceneObject> Actors = [];
    public SceneObject? Flash;
    public SceneObject? Spawn;
    public AnimationClip? Leap;

    protected override void OnStart()
    {
        SceneObjectPool.Initialize(); // lends the effects
        Show(0, Of<GraynessTrack, GraynessClip>(clip => clip.template.curve = thereAndBack));
        Show(1, Of<SpriteColorTrack, SpriteColorClip>(clip => (clip.template.destColor, clip.template.curve) = (new Color(1, 0.3f, 0.3f), thereAndBack)));
        Show(2, Of<CardDissolveTrack, CardDissolveClip>(clip => clip.template.dissolve = thereAndBack));
        Show(3, Of<ShrinkTrack, ShrinkClip>(clip => clip.template.shrink = ShrinkType.suffer));
        Show(4, Of<TransformAnimationTrack, TransformAnimationClip>(clip => clip.template.clip = Leap));
        Show(5, Of<FlashTrack, FlashClip>(clip => clip.template.effectTemplate = Flash, track => track.bindingStamp = TrackBindingStamp.Binding_Src));
        // Kept, as the attack below needs a node to aim at.
        var target = Show(6, Of<ParticleSpawnTrack, ParticleSpawnClip>(clip => clip.template.effectTemplate = Spawn));
        Attack(Show(7, new Timeline()), target);
    }

    /// <summary>A picture of one figure flies to another.</summary>
    private void Attack(BattleActorNode caster, BattleActorNode target)
    {
        Config.EnableMoveAttackBehaviour = true;
        var snapshots = Scene.Create("Snapshots").Add<NodeSnapshotManager>();
        // The camera is disabled, sees only the snapshot layer and clears to transparent, so that
        // nothing else gets into the picture.
        var camera = snapshots.snapshotCamera = Scene.Create("Photographer").Add<Camera>();
        (camera.Enabled, camera.VisibleLayers, camera.Background) = (false, LayerSet.Of(snapshots.snapshotLayer), Color.Clear);
        snapshots.displayMaterail = new Material { Shader = "Unlit", Blend = Blend.Alpha };

        var frame = new Mesh();
        frame.Vertices.AddRange([new(-1.5f, -1.6f, 0), new(-1.5f, 1.6f, 0), new(1.5f, 1.6f, 0), new(1.5f, -1.6f, 0)]);
        frame.Triangles.AddRange([0, 1, 2, 0, 2, 3]);
        frame.Apply();
        caster.Frame = Scene.Create("Frame", caster.Object);
        caster.Frame.Add<MeshRenderer>().Mesh = frame;
        caster.Frame.Active = false;
        (caster.snapshotManager, caster.torward) = (snapshots, Vector3.UnitY);

        var timeline = Of<MoveAttackTrack, MoveAttackClip>(clip => clip.template.moveAttackConfig.moveCurve = thereAndBack);
        var director = Scene.Create("Director").Add<Director>();
        (director.Timeline, director.AtEnd) = (timeline, TimelineEnd.Loop);
        // Binding comes before Play, so that the tracks know caster and target from the start. The
        // nested list is one group with one target.
        BattleTracksBinding.Bind(director, timeline, new SkillPlay { source = caster, targets = [[target]], root = director.Transform });
        director.Play();
    }

    private static Timeline Of<TTrack, TClip>(Action<TClip> author, Action<TTrack>? authorTrack = null)
        where TTrack : Track, new()
        where TClip : ClipAsset, new()
    {
        var timeline = new Timeline();
        var track = timeline.AddTrack<TTrack>(typeof(TTrack).Name);
        // The track is set up before it gets its clip. The cast below holds because the clip is
        // added with the same TClip.
        authorTrack?.Invoke(track);
        author((TClip)track.AddClip<TClip>().Asset!);
        return timeline;
    }

    private BattleActorNode Show(int number, Timeline timeline)
    {
        var node = Scene.Create("Node" + number, Object).Add<BattleActorNode>();
        // Whole-number division gives the row: number 5 stands at x 1.7 and y 4.2 - 2 * 3 = -1.8.
        node.Transform.LocalPosition = new Vector3(((number % 2) - 0.5f) * 3.4f, 4.2f - (number / 2 * 3), 0);

        var actor = Scene.Create("Actor" + number);
        Scene.Create(Actors[number % Actors.Count], actor);
        (actor.Add<CardConfig>().size, actor.Get<CardConfig>().center) = (new Vector2(1.5f, 1.9f), new Vector2(0, 0.85f));
        node.bounds = Box.Around(Vector3.Zero, new Vector3(2, 2.4f, 0));
        (node.flags, node.maskedLayer) = (BattleActorNode.Flag.ManualBound, LayerSet.None);
        node.AttachActor(actor);

        var assistant = Scene.Create("Assistant" + number).Add<UIAssistant>();
        assistant.node = node;
        // Registered before the first Play, so that no end is missed. Each handler keeps its own
        // assistant and timeline, and names other than PlayEnd do nothing.
        assistant.RegisterHandler(name =>
        {
            if (name == "PlayEnd")
                assistant.Play(timeline);
        });
        assistant.Play(timeline);
        return node;
    }
}
