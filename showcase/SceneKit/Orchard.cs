/*
 * Lets a picker hop from place to place for ever while the fruit grows back. OnUpdate fills all
 * fruit a little in each frame, and the routine Pick empties the one that has been reached. Both
 * work on the same fillAmount, which is the only record of ripeness.
 */
using System.Numerics;
using Controller;
using Engine;
using War.Render;
using War.Script;

namespace Showcase.SceneKit;

/// <summary>Fruit ripens; whoever hops by picks it, and the camera comes along.</summary>
public sealed class Orchard : Component
{
    public List<SceneObject> Places = [];
    public SimpleMove Picker = null!;
    public CameraController Eye = null!;
    public UiRect Tag = null!;
    public TextMesh Gain = null!;

    private const float RipeningTime = 5;
    private const float HopTime = 0.9f;
    private const float Pause = 0.9f;

    protected override void OnStart()
    {
        // Begins at different stages: 1, then 0.7, then 0.4.
        for (var i = 0; i < Places.Count; i++)
            FruitOf(Places[i]).fillAmount = 1 - (i * 0.3f);
        var tags = Get<PosASyn>();
        tags.SyncPosUI(Picker.Transform, Eye.m_Camera!, Tag.Object.Get<Canvas>(In.Parents), Tag, new Vector2(0, 110));
        StartRoutine(Pick());
    }

    protected override void OnUpdate()
    {
        foreach (var place in Places)
            FruitOf(place).fillAmount += Time.Step / RipeningTime;
    }

    private static FilledSprite FruitOf(SceneObject place) => place.GetChild("Fruit").Get<FilledSprite>();

    private IEnumerator<Wait> Pick()
    {
        for (var next = 0; ; next = (next + 1) % Places.Count)
        {
            var goal = Places[next].Transform.Position + new Vector3(0, -0.55f, 0);
            // New in each round; the end of the hop sets it, and the routine waits for that.
            var isThere = false;
            Picker.MoveTo(goal, HopTime, () => isThere = true);
            // Goes only part of the way and takes 1.3 s; nobody waits for it.
            Eye.MoveTo(goal.X * 0.6f, goal.Y * 0.8f, HopTime + 0.4f, null);
            yield return Wait.Until(() => isThere);

            FruitOf(Places[next]).fillAmount = 0;
            var gain = Gain.Object.Get<OutlineTextMeshWrapper>();
            gain.text = "+10";
            Gain.Transform.Position = goal + new Vector3(0, 2.4f, 0);
            // Rises by 0.8 during the same pause after which the text is cleared.
            Gain.Transform.MoveYTo(goal.Y + 3.2f, Pause).Ease(Ease.OutCubic);
            yield return Wait.Seconds(Pause);
            gain.text = "";
        }
    }
}
