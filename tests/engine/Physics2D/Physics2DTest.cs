using System.Numerics;

namespace Engine.Tests;

/// <summary>A world with nothing in it, and short ways to put something there.</summary>
public abstract class Physics2DTest : EngineTest
{
    protected Physics2DTest() => Notes.Lines.Clear();

    /// <summary>A box of size 1 with a body, or without one.</summary>
    protected static SceneObject AddBox(string name, float x, float y, BodyType? type = BodyType.Dynamic) => Add<BoxCollider2D>(name, x, y, type);

    /// <summary>A ball of diameter 1.</summary>
    protected static SceneObject AddBall(string name, float x, float y, BodyType? type = BodyType.Dynamic) => Add<CircleCollider2D>(name, x, y, type);

    protected static SceneObject AddFloor(float top = 0)
    {
        var floor = AddBox("Floor", 0, top - 0.5f, null);
        floor.Transform.LocalScale = new Vector3(40, 1, 1);
        return floor;
    }

    private static SceneObject Add<T>(string name, float x, float y, BodyType? type) where T : Collider2D
    {
        var made = Scene.Create(name);
        made.Transform.Position = new Vector3(x, y, 0);
        if (type != null)
            made.Add<Body2D>().Type = type.Value;
        made.Add<T>();
        return made;
    }

    /// <summary>Writes down what its object is told.</summary>
    public sealed class Notes : Component
    {
        public static readonly List<string> Lines = [];

        public Action<Contact2D>? Touched { get; set; }

        public static List<string> Take()
        {
            var taken = Lines.ToList();
            Lines.Clear();
            return taken;
        }

        protected override void OnContactBegin2D(Contact2D contact)
        {
            Note("touches", contact.Other);
            Touched?.Invoke(contact);
        }

        protected override void OnContactStay2D(Contact2D contact) => Note("still touches", contact.Other);

        protected override void OnContactEnd2D(Contact2D contact) => Note("leaves", contact.Other);

        protected override void OnTriggerBegin2D(Collider2D other) => Note("meets", other);

        protected override void OnTriggerStay2D(Collider2D other) => Note("still meets", other);

        protected override void OnTriggerEnd2D(Collider2D other) => Note("loses", other);

        private void Note(string what, Collider2D other) => Lines.Add($"{Object.Name} {what} {other.Object.Name}");
    }
}
