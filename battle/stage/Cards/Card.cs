using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>An actor's model on the stage. It finds the parts once, and from then on places, sorts, masks and tints them together.</summary>
public sealed partial class Card : Component
{
    public const int cardVersion = 1;

    /// <summary>Whether models with bones count as parts too.</summary>
    public bool isOffline;

    /// <summary>The card that stands in for this one.</summary>
    [NotStored]
    public Card? avatar;

    /// <summary>What the last <see cref="SetupSortingOrderOffset"/> added.</summary>
    [NotStored]
    public int sortingOffset;

    private readonly HashSet<Material> copies = [];
    private Renderer[] renderers = []; // all that can be seen
    private MeshRenderer[] solids = [];

    /// <summary>The sprites that make up jointed figures.</summary>
    public SpriteRenderer[] spriteMeshes { get; private set; } = [];

    public ParticleSystem[] particleSystems { get; private set; } = [];

    /// <summary>All other sprites.</summary>
    public SpriteRenderer[] sprites { get; private set; } = [];

    public MeshRenderer[] meshes { get; private set; } = [];

    public MeshRenderer[] skinnedMeshes { get; private set; } = [];

    /// <summary>What draws each jointed figure as one.</summary>
    public SortingGroup[] combiners { get; private set; } = [];

    public CardConfig? config { get; private set; }

    public Animator? animator { get; private set; }

    /// <summary>The card's own copies, by the layers of the objects that they are on.</summary>
    public Dictionary<int, List<Material>> materials { get; } = [];

    /// <summary>Finds the parts anew.</summary>
    public void Initialize()
    {
        config = Find<CardConfig>();
        if (config == null)
            Log.Warning($"{Object.Name} has no CardConfig.");

        var all = FindAll<Renderer>(In.AllChildren);
        var flat = all.OfType<SpriteRenderer>().ToLookup(BoneSpriteAccess.IsPart);
        var solid = all.OfType<MeshRenderer>().ToLookup(static mesh => mesh.Bones.Count > 0);
        spriteMeshes = [.. flat[true]];
        sprites = [.. flat[false]];
        particleSystems = [.. all.OfType<ParticleSystem>()];
        meshes = [.. solid[false]];
        skinnedMeshes = isOffline ? [.. solid[true]] : [];
        solids = [.. meshes, .. skinnedMeshes];
        renderers = [.. spriteMeshes, .. particleSystems, .. solids, .. sprites];
        combiners = [.. FindAll<SortingGroup>(In.AllChildren)];
        animator = Find<Animator>(In.AllChildren);
        CopyMaterials();
    }

    /// <summary>Destroys the card's materials.</summary>
    public void Clear()
    {
        foreach (var copy in copies)
            copy.Destroy();
        copies.Clear();
    }

    /// <summary>Fits the card into a box of the world, and makes it a child of <paramref name="space"/>.</summary>
    public void SetupTransform(Box bounds, Transform? space)
    {
        if (config == null)
        {
            Log.Error($"Config is null name:{Object.Name}");
            return;
        }

        if (space == null)
        {
            Log.Error("space is null");
            return;
        }

        var (place, scale) = CardUtility.Fit(bounds, config, space);
        Object.SetParent(space.Object, keepWorldPose: false);
        Transform.LocalPosition = new Vector3(place, 0);
        Transform.LocalScale = new Vector3(scale);
    }

    /// <summary>A point of the card, as seen from <paramref name="space"/> or, without one, in the world.</summary>
    public Vector3 LocalToSpace(Vector2 point, Transform? space)
    {
        var world = Transform.PointToWorld(new Vector3(point, 0));
        return space == null ? world : space.PointToLocal(world);
    }

    public Vector3 GetShifaPoint(Transform? space) => LocalToSpace(config!.shifaPoint, space);

    public Vector3 GetShoujiPoint(Transform? space) => LocalToSpace(config!.shoujiPoint, space);

    public Vector2 GetAnchorPoint(Transform? space)
    {
        var point = LocalToSpace(config!.anchor, space);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>The card that is seen in the place of this one, or this one.</summary>
    public Card GetAvatarCard()
    {
        var passed = new HashSet<Card>();
        var card = this;
        while (passed.Add(card) && card.avatar != null)
            card = card.avatar;
        return card;
    }

    protected override void OnCreate() => Initialize();

    protected override void OnDestroy() => Clear();

    private void CopyMaterials()
    {
        materials.Clear();
        CardUtility.InstantiateMaterial(spriteMeshes, materials, copies);
        CardUtility.InstantiateMaterial(renderers.AsSpan(spriteMeshes.Length), materials, copies);
    }
}
