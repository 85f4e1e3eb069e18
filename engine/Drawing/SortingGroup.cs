namespace Engine;

/// <summary>
/// Draws all renderers below it as one: nothing else of the world comes between them. Among themselves they keep their
/// layers, orders and distances.
/// </summary>
public sealed class SortingGroup : Component
{
    private static readonly Comparison<Member> fromBackToFront = static (a, b) => a.Place.CompareTo(b.Place);

    public int SortingOrder;

    private readonly List<Member> members = [];
    private int sortingLayer = -1; // until somebody asks

    [Stored]
    public string SortingLayer
    {
        get => SortingLayers.Names[SortingLayerPlace];
        set => sortingLayer = SortingLayers.Get(value);
    }

    /// <summary>Whether it belongs to another group.</summary>
    internal bool IsInner
    {
        get
        {
            for (var above = Object.Parent; above != null; above = above.Parent)
                if (above.Find<SortingGroup>() is var group && group != null && group.IsRunning)
                    return true;
            return false;
        }
    }

    private int SortingLayerPlace => sortingLayer >= 0 ? sortingLayer : sortingLayer = SortingLayers.Find(SortingLayers.Default);

    /// <summary>Finds out what belongs to it, so that nobody else draws that.</summary>
    internal void Gather()
    {
        members.Clear();
        Gather(Object);
    }

    internal void Draw(DrawList list, Camera camera)
    {
        list.Begin(SortingOrder, camera.DistanceTo(Transform.Position), SortingLayerPlace);
        DrawMembers(list, camera);
    }

    private protected override void Register() => Picture.Groups.Add(this);

    private void Gather(SceneObject from)
    {
        foreach (var component in from.Components)
        {
            if (component is not Renderer renderer || !renderer.IsRunning)
                continue;

            renderer.Gathering = Picture.Gathering;
            members.Add(new Member { Renderer = renderer });
        }

        foreach (var child in from.Children)
        {
            var group = child.Find<SortingGroup>();
            if (group == null || !group.IsRunning)
            {
                Gather(child);
                continue;
            }

            group.Gather();
            members.Add(new Member { Group = group });
        }
    }

    private void DrawMembers(DrawList list, Camera camera)
    {
        for (var i = 0; i < members.Count; i++)
            members[i] = members[i].SeenBy(camera, i);
        members.Sort(fromBackToFront);

        foreach (var member in members)
            if (member.Renderer is SpriteMask mask)
                mask.DrawInto(list);
        foreach (var member in members)
            member.Draw(list, camera);
        foreach (var member in members)
            if (member.Renderer is SpriteMask mask)
                mask.Erase(list);
    }

    /// <summary>A renderer, or a group in the group.</summary>
    private readonly struct Member
    {
        public Renderer? Renderer { get; init; }

        public SortingGroup? Group { get; init; }

        public (int Layer, int Order, float Nearness, int Number) Place { get; private init; }

        public Member SeenBy(Camera camera, int number) => this with
        {
            Place = Renderer != null
                ? (Renderer.SortingLayerPlace, Renderer.SortingOrder, -camera.DistanceTo(Renderer.Transform.Position), number)
                : (Group!.SortingLayerPlace, Group.SortingOrder, -camera.DistanceTo(Group.Transform.Position), number),
        };

        public void Draw(DrawList list, Camera camera)
        {
            if (Renderer == null)
                Group!.DrawMembers(list, camera);
            else if (Renderer is not SpriteMask && camera.VisibleLayers.Contains(Renderer.Object.Layer))
                Renderer.Run(static (renderer, list) => DrawSeen((Renderer)renderer, list), list);
        }

        private static void DrawSeen(Renderer renderer, DrawList list)
        {
            if (list.Sees(renderer))
                renderer.DrawInto(list);
        }
    }
}
