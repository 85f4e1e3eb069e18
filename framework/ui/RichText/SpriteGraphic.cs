using Engine;

namespace War.UI.InlineSprites;

/// <summary>Draws the pictures that texts have out of one atlas.</summary>
public sealed class SpriteGraphic : Graphic
{
    private MeshInfo? mesh;
    private Material? made;

    public SpriteAsset? m_spriteAsset;

    /// <summary>Without one, nothing is drawn; the old one is emptied and kept.</summary>
    public MeshInfo? MeshInfo
    {
        get => mesh;
        set
        {
            if (value == null && mesh != null)
                mesh.Reset();
            else
                mesh = value;
            ReleaseAll();
        }
    }

    public Texture mainTexture => Texture != null ? Texture : Texture.White;

    /// <summary>Made when it is first asked for, for the atlas as it is then.</summary>
    public Material? material
    {
        get
        {
            if (made == null && m_spriteAsset != null)
                made = Make(m_spriteAsset);
            return made;
        }
    }

    protected override Texture? Texture => m_spriteAsset != null ? m_spriteAsset.TexSource : null;

    /// <summary>Has it drawn anew.</summary>
    public void ReleaseAll()
    {
        Material = material;
        SetDirty();
    }

    protected override void OnEnable()
    {
        RaycastTarget = false; // the texts below hear of clicks
        Material = material;
    }

    protected override void OnLateUpdate()
    {
        if (made != null && made.Keywords.Count > 0)
            made.Values.Set("_Clock", Time.Now % 3600);
    }

    protected override void OnDestroy()
    {
        if (made != null)
            made.Destroy();
    }

    protected override void Fill(Shape shape)
    {
        for (var first = 0; mesh is { listsInitalized: true } && first + 4 <= Math.Min(mesh.Vertices.Count, mesh.UVs.Count); first += 4)
        {
            var corner = shape.Corners.Count;
            for (var i = first; i < first + 4; i++)
                shape.AddCorner(mesh.Vertices[i], mesh.UVs[i], Color);
            shape.AddQuad(corner);
        }
    }

    private static Material Make(SpriteAsset atlas)
    {
        var material = new Material { Shader = "UI/InlineSprite" };
        material.SetKeyword("SPRITE_ANIMATION", !atlas.IsStatic);
        if (atlas.IsStatic)
            return material;

        var width = atlas.TexSource != null ? atlas.TexSource.Width : 0;
        if (width > 0 && atlas.Column > 0)
            material.Values.Set("_CellSize", (width - atlas.PLeft - atlas.PRight) / atlas.Column / width);
        material.Values.Set("_CellAmount", atlas.frameNum);
        material.Values.Set("_Speed", atlas.Speed);
        return material;
    }
}
