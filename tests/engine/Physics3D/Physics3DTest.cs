using System.Numerics;

namespace Engine.Tests;

/// <summary>A world in space with nothing in it, and short ways to put something there.</summary>
public abstract class Physics3DTest : EngineTest
{
    protected Physics3DTest() => Notes.Lines.Clear();

    /// <summary>A box of size 1 with a body, or without one.</summary>
    protected static SceneObject AddBox(string name, float x, float y, float z = 0, BodyType? type = BodyType.Dynamic) => Add<BoxCollider3D>(name, new Vector3(x, y, z), type);

    /// <summary>A ball of diameter 1.</summary>
    protected static SceneObject AddBall(string name, float x, float y, float z = 0, BodyType? type = BodyType.Dynamic) => Add<SphereCollider3D>(name, new Vector3(x, y, z), type);

    protected static SceneObject AddFloor()
    {
        var floor = AddBox("Floor", 0, -0.5f, 0, null);
        floor.Transform.LocalScale = new Vector3(60, 1, 60);
        return floor;
    }

    protected static SceneObject Add<T>(string name, Vector3 place, BodyType? type) where T : Collider3D
    {
        var made = Scene.Create(name);
        made.Transform.Position = place;
        if (type != null)
            made.Add<Body3D>().Type = type.Value;
        made.Add<T>();
        return made;
    }

    protected static void AssertNear(Vector3 expected, Vector3 actual, float within = 0.01f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} isn't near {expected}");

    /// <summary>Writes down what its object is told.</summary>
    public sealed class Notes : Component
    {
        public static readonly List<string> Lines = [];

        public Action<Contact3D>? Touched { get; set; }

        public static List<string> Take()
        {
            var taken = Lines.ToList();
            Lines.Clear();
            return taken;
        }

        protected override void OnContactBegin3D(Contact3D contact)
        {
            Note("touches", contact.Other);
            Touched?.Invoke(contact);
        }

        protected override void OnContactStay3D(Contact3D contact) => Note("still touches", contact.Other);

        protected override void OnContactEnd3D(Contact3D contact) => Note("leaves", contact.Other);

        protected override void OnTriggerBegin3D(Collider3D other) => Note("meets", other);

        protected override void OnTriggerStay3D(Collider3D other) => Note("still meets", other);

        protected override void OnTriggerEnd3D(Collider3D other) => Note("loses", other);

        private void Note(string what, Collider3D other) => Lines.Add($"{Object.Name} {what} {other.Object.Name}");
    }
}
