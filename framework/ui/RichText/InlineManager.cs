using Engine;

namespace War.UI.InlineSprites;

/// <summary>Knows the small pictures for all <see cref="InlineText"/>s below it, and has those of each atlas drawn at once.</summary>
[Order(int.MaxValue)] // after the texts
public sealed class InlineManager : Component
{
    private readonly Dictionary<int, Dictionary<InlineText, MeshInfo>> meshes = []; // by atlas
    private readonly List<int> changed = [];

    /// <summary>One for each atlas.</summary>
    public List<SpriteGraphic> _spriteGraphics = [];

    /// <summary>The groups of each atlas, by their tags.</summary>
    public readonly Dictionary<int, Dictionary<string, SpriteFrameGroup>> IndexSpriteInfo = [];

    /// <summary>Takes the sprites that a text has in an atlas; null if it has none any more.</summary>
    public void UpdateTextInfo(InlineText key, int id, List<SpriteTagInfo>? value, bool visable)
    {
        if (!changed.Contains(id))
            changed.Add(id);
        var ofAtlas = meshes.GetValueOrDefault(id);
        if (value == null)
        {
            if (ofAtlas != null && ofAtlas.Remove(key, out var old))
                old.Release();
            return;
        }

        var graphic = FindGraphic(id);
        if (graphic == null)
            return;

        if (ofAtlas == null)
            meshes[id] = ofAtlas = [];
        if (!ofAtlas.TryGetValue(key, out var mesh))
            ofAtlas[key] = mesh = Pool<MeshInfo>.Get();
        mesh.Reset();
        mesh.visable = visable;
        foreach (var sprite in value)
        {
            foreach (var corner in sprite.Pos)
                mesh.Vertices.Add(graphic.Transform.PointToLocal(corner));
            mesh.UVs.AddRange(sprite.UVs);
        }
    }

    /// <summary>Nothing is kept that would have to be released.</summary>
    public void ReleaseAll()
    {
    }

    protected override void OnEnable()
    {
        foreach (var graphic in _spriteGraphics)
        {
            var atlas = graphic != null ? graphic.m_spriteAsset : null;
            if (atlas == null || IndexSpriteInfo.ContainsKey(atlas.Id))
                continue;

            var groups = IndexSpriteInfo[atlas.Id] = [];
            foreach (var group in atlas.ListSpriteGroup)
                if (group.ListSpriteFrameInfo.Count > 0)
                    groups.TryAdd(group.Tag, group);
        }
    }

    protected override void OnLateUpdate()
    {
        foreach (var id in changed)
        {
            var graphic = FindGraphic(id);
            if (graphic != null)
                graphic.MeshInfo = meshes.TryGetValue(id, out var ofAtlas) && ofAtlas.Count > 0 ? Join(ofAtlas, graphic.MeshInfo) : null;
        }

        changed.Clear();
    }

    private static MeshInfo Join(Dictionary<InlineText, MeshInfo> parts, MeshInfo? whole)
    {
        whole ??= Pool<MeshInfo>.Get();
        whole.Reset();
        foreach (var part in parts.Values)
        {
            if (!part.visable)
                continue;

            whole.Vertices.AddRange(part.Vertices);
            whole.UVs.AddRange(part.UVs);
        }

        return whole;
    }

    private SpriteGraphic? FindGraphic(int atlas)
    {
        foreach (var graphic in _spriteGraphics)
            if (graphic != null && graphic.m_spriteAsset != null && graphic.m_spriteAsset.Id == atlas)
                return graphic;
        return null;
    }
}
