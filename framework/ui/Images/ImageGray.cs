using Engine;

namespace War.UI;

/// <summary>Makes what is seen on its object grey, and normal again.</summary>
public class ImageGray : Component
{
    public Material? grayMaterial;

    /// <summary>For things in the world; images go back to having none.</summary>
    public Material? normalMaterial;

    [NotStored]
    public Image? image;

    [NotStored]
    public MeshRenderer? meshRenderer;

    [NotStored]
    public MeshRenderer? skinnedMeshRenderer;

    [NotStored]
    public Renderer? renderer;

    public void SetEnable(bool enable)
    {
        if (Found(ref image) != null)
            image!.Material = enable ? grayMaterial : null;
    }

    /// <returns>Whether there is something of that kind.</returns>
    public bool SetMeshGrayEnable(bool enable) => Set(Found(ref meshRenderer), enable);

    public bool SetSkinnedMeshGrayEnable(bool enable) => Set(Found(ref skinnedMeshRenderer), enable);

    public bool SetRendererGrayEnable(bool enable) => Set(Found(ref renderer), enable);

    public void SetSpriteGrayEnable(bool enable) => SetRendererGrayEnable(enable);

    private T? Found<T>(ref T? known) where T : Component
    {
        if (known == null)
            known = Find<T>();
        return known;
    }

    private bool Set(Renderer? found, bool enable)
    {
        if (found == null)
            return false;

        found.Material = enable ? grayMaterial : normalMaterial;
        return true;
    }
}
