/*
 * Runs a field at its own fixed pace and lets figures follow its animals. OnCreate sets the field
 * up, OnUpdate first catches up with the time that has passed, then moves the figures and at last
 * removes those whose animals are gone. Each figure is a Shown, found by the SID of its animal; it
 * only reads the animal and never changes it. What the field says reaches a figure through the
 * event Said.
 */
using System.Numerics;
using Engine;

namespace Showcase.Pasture;

/// <summary>Shows a <see cref="Field"/>: who does what, and in a small bubble what he thinks of it.</summary>
public sealed class Pasture : Component
{
    /// <summary>In units of the world.</summary>
    public Vector2 Size = new(7.2f, 11);

    /// <summary>What those say who flee, are tired, die or call.</summary>
    public List<Sprite?> Thoughts = [];

    public SceneObject? Bubble;

    private readonly Dictionary<uint, Shown> shown = [];
    private readonly List<uint> gone = [];
    private Field field = null!;
    /// <summary>
    /// Seconds that have passed but are not yet played by the field.
    /// </summary>
    private float ahead;

    protected override void OnCreate()
    {
        // The field counts in hundredths of a unit, so 7.2 by 11 becomes 720 by 1100.
        var (width, height) = ((int)(Size.X * 100), (int)(Size.Y * 100));
        field = new Field(width, height, 3);
        // Thoughts are numbered from 1, the list from 0. An unknown animal or a missing picture
        // ends in null, and then nothing is shown.
        field.Said += (sid, thought) => shown.GetValueOrDefault(sid)?.Think(Thoughts.ElementAtOrDefault((int)thought - 1));
        field.Add(Kinds.House, 1, width / 2, 90);
        field.Add(Kinds.House, 2, width / 2, height - 70);
        foreach (var (x, y) in new[] { (80, 180), (width - 80, 200), (120, 560), (width - 120, 540) })
            field.Add(Kinds.Post, 1, x, y);
        for (var i = 0; i < 3; i++)
            field.Add(Kinds.Dog, 1, 160 + (i * 200), 300);
        // Two rows of three, seen by number: x goes from 100 to 600, y repeats 200, 290, 380.
        for (var i = 0; i < 6; i++)
            field.Add(Kinds.Sheep, 1, 100 + (i * 100), 200 + (i % 3 * 90));
        for (var i = 0; i < 4; i++)
            field.Add(Kinds.Monster, 2, 150 + (i * 140), height - 120);
        field.Add(Kinds.Ghost, 2, width / 2, height - 200);
    }

    protected override void OnUpdate()
    {
        // A slow frame plays several steps, a quick one perhaps none, and the rest is kept. If
        // FrameMs were 50, then 120 ms would give two steps and leave 20 ms.
        for (ahead += Time.Step; ahead >= Field.FrameMs / 1000f; ahead -= Field.FrameMs / 1000f)
            field.Step();

        foreach (var animal in field.Animals)
        {
            if (animal.Kind.Figure == "")
                continue;
            // Figures are made when their animal is first seen, so those that join later need no
            // extra call.
            if (!shown.TryGetValue(animal.GetSID(), out var figure))
                shown[animal.GetSID()] = figure = new Shown(animal, this);
            figure.Follow();
        }

        // Collected first and removed afterwards, so that the loop does not change the dictionary
        // it walks through.
        gone.Clear();
        foreach (var (sid, figure) in shown)
            if (figure.Animal.IsGone)
                gone.Add(sid);
        foreach (var sid in gone)
        {
            shown.Remove(sid, out var figure);
            figure!.Leave();
        }
    }

    private sealed class Shown
    {
        private const float ThoughtTime = 1.6f;

        private readonly SceneObject figure;
        private readonly SceneObject bubble;
        private readonly Animation animation;
        /// <summary>
        /// The sign tells which way the figure faces, and it stays when the animal looks straight
        /// up or down.
        /// </summary>
        private float size = 0.55f;
        private float bubbleEnd;
        /// <summary>
        /// Starts at a value no early frame has, so that the first Follow plays a clip.
        /// </summary>
        private uint clipFrame = uint.MaxValue;

        public Shown(Animal animal, Pasture pasture)
        {
            Animal = animal;
            figure = Scene.Create(Assets.Get<SceneObject>(animal.Kind.Figure + ".template"), pasture.Object);
            animation = figure.Get<Animation>();
            bubble = Scene.Create(pasture.Bubble!, pasture.Object);
            bubble.Active = false;
            // Without this, the figure would glide in from where its template stands.
            figure.Transform.LocalPosition = Place;
        }

        public Animal Animal { get; }

        private Vector3 Place => new(Animal.Place.x / 100f, Animal.Place.y / 100f, 0);

        public void Follow()
        {
            // Covers the same share of the way in the same time at any frame rate: at 60 frames a
            // second about 18% per frame.
            var place = figure.Transform.LocalPosition = Vector3.Lerp(figure.Transform.LocalPosition, Place, 1 - MathF.Exp(-12 * Time.Step));
            if (Animal.Looks.x != Animal.Place.x)
                size = MathF.CopySign(size, Animal.Looks.x - Animal.Place.x);
            figure.Transform.LocalScale = new Vector3(size, Math.Abs(size), 1);
            // Whoever stands lower gets the higher order: 1110 at y = 90, but 170 at y = 1030.
            figure.Get<SortingGroup>().SortingOrder = 1200 - Animal.Place.y;
            bubble.Transform.LocalPosition = place + new Vector3(0.25f, 0.95f, 0);
            if (bubble.Active && Time.Now > bubbleEnd)
                bubble.Active = false;
            // A new ClipFrame starts the clip again even if its name is the same; an old one
            // leaves it running.
            if (clipFrame == Animal.ClipFrame)
                return;

            clipFrame = Animal.ClipFrame;
            // The first clip that can be played ends the row, so "attack" may become "joy", then
            // "idle", then "float".
            _ = animation.Play(Animal.Clip) || animation.Play(Other(Animal.Clip)) || animation.Play("idle") || animation.Play("float");
        }

        public void Think(Sprite? thought)
        {
            // Nothing to show leaves an earlier bubble as it is.
            if (thought == null)
                return;

            bubble.FindChild("Thought")!.Get<SpriteRenderer>().Sprite = thought;
            bubble.Active = true;
            bubbleEnd = Time.Now + ThoughtTime;
        }

        public void Leave()
        {
            figure.Destroy();
            bubble.Destroy();
        }

        /// <summary>Not every figure has every movement.</summary>
        private static string Other(string clip) => clip switch { "attack" => "joy", "walk" => "move", "die" => "hurt", _ => clip };
    }
}
