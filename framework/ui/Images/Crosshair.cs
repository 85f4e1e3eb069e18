using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A picture in the middle, and copies of a sprite around it that spread with each shot.</summary>
public class Crosshair : Component
{
    public Image? middleImage;

    /// <summary>The most that the shots' spread can shrink in a second.</summary>
    public float maxSpace = 50;

    /// <summary>That of the copies.</summary>
    public Vector2 pivot = new(0.5f, 0);

    /// <summary>Half of it is what a shot adds.</summary>
    public float spaceMultiplierPerShot = 0.2f;
    public float spaceDecreaseSpeedMultiplier = 0.3f;
    public float fadeInSpeed = 0.5f;
    public float fadeOutSpeed = 0.5f;
    public float maxFadeInAlpha = 1;

    /// <summary>Both are for scripts.</summary>
    public float crosshairScaleWidth = 15;
    public float crosshairScaleHeight = 4;

    /// <summary>How far the copies are from the middle at rest.</summary>
    public float crosshairStartSpace = 5;

    /// <summary>Without one, nothing is seen.</summary>
    public Sprite? m_CrosshairSprite;
    public int m_CrosshairCount = 4;

    /// <summary>The spread to which it goes, …</summary>
    public float m_ImmutedSpread = 0.5f;

    /// <summary>… and how quickly.</summary>
    public float crossHairChangeRate = 10;
    public float m_GunRecoverSpeed = 0.5f;
    public bool isPistol;

    /// <summary>The pixels of a degree.</summary>
    [NotStored]
    public float immutedSpaceMultiplier = 1;

    [NotStored]
    public float m_AlphaTarget;

    [NotStored]
    public float m_Alpha;

    [NotStored]
    public bool m_bEnabled;

    [NotStored]
    public List<Image> images = [];

    [NotStored]
    public float m_AdditionalFireSpace;

    [NotStored]
    public float m_NowSpead;

    [NotStored]
    public float targetCrosshairStartSpace;

    /// <summary>The last one made.</summary>
    public static Crosshair? Instance { get => Now.Instance; set => Now.Instance = value; }

    public void CreateImgs()
    {
        if (m_CrosshairSprite == null)
            return;

        for (var i = 0; i < m_CrosshairCount; i++)
        {
            var image = Scene.Create($"Crosshair:{i}", Object).Add<Image>();
            (image.Sprite, image.RaycastTarget) = (m_CrosshairSprite, false);
            images.Add(image);
            SetPivot(image.Object, i, isPistol);
            image.SetNativeSize();
            SetPosOfImg(image.Transform, i);
        }

        SetAlphaColor(m_Alpha);
        if (middleImage == null)
            return;

        middleImage.SetNativeSize();
        middleImage.Object.Active = true;
    }

    public void DestroyImgs()
    {
        foreach (var image in images)
            if (image != null)
                image.Object.Destroy();
        images.Clear();
        if (middleImage != null)
            middleImage.Object.Active = false;
    }

    public void Show() => (m_bEnabled, m_AlphaTarget) = (true, 1);

    public void Hide() => (m_bEnabled, m_AdditionalFireSpace, m_AlphaTarget) = (false, 0, 0);

    public void OnWeaponAim() => (m_AdditionalFireSpace, m_bEnabled, m_AlphaTarget) = (0, true, 1);

    public void OnWeaponFire() => m_AdditionalFireSpace = m_CrosshairCount > 1 ? m_AdditionalFireSpace + (spaceMultiplierPerShot / 2) : 0;

    public void SpreadChange(float spread) => m_ImmutedSpread = spread;

    public void SetAlphaColor(float alpha)
    {
        foreach (var image in images)
            if (image != null)
                image.Color = image.Color with { A = alpha };
        if (middleImage != null)
            middleImage.Color = middleImage.Color with { A = alpha };
    }

    public void SetPosOfAllImages()
    {
        for (var i = 0; i < Math.Min(images.Count, m_CrosshairCount); i++)
            if (images[i] != null)
                SetPosOfImg(images[i].Transform, i);
    }

    public void SetPosOfImg(Transform transform, int i)
    {
        var angle = (i * 360 / Math.Max(m_CrosshairCount, 1)) + 90;
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var distance = m_AdditionalFireSpace + crosshairStartSpace + (m_NowSpead * immutedSpaceMultiplier);
        transform.LocalAngles = new Vector3(0, 0, angle + (isPistol && i == 0 ? 90 : 0));
        transform.LocalPosition = new Vector3(-sin, cos, 0) * distance;
    }

    public void SetPivot(SceneObject part, int i, bool isPistol) =>
        ((UiRect)part.Transform).Pivot = !isPistol ? pivot : i == 0 ? new Vector2(0, 0.5f) : new Vector2(0.5f, 0);

    protected override void OnCreate()
    {
        Instance = this;
        targetCrosshairStartSpace = crosshairStartSpace;
        SetAlphaColor(0);
    }

    protected override void OnUpdate()
    {
        var camera = Camera.Main;
        if (camera != null && camera.FieldOfView > 0)
            immutedSpaceMultiplier = Screen.Height / camera.FieldOfView;
        if (m_CrosshairSprite == null || !m_bEnabled)
        {
            SetAlphaColor(0);
            return;
        }

        if (m_Alpha < 0.01f && m_AlphaTarget == 0)
        {
            m_bEnabled = false;
            return;
        }

        m_NowSpead = Approach(m_NowSpead, m_ImmutedSpread, crossHairChangeRate);
        m_Alpha = Approach(m_Alpha, m_AlphaTarget, m_AlphaTarget > 0.5f ? fadeInSpeed : fadeOutSpeed);
        m_AdditionalFireSpace = Approach(m_AdditionalFireSpace, 0, Math.Min(maxSpace, m_GunRecoverSpeed * spaceDecreaseSpeedMultiplier));
        SetAlphaColor(m_Alpha > maxFadeInAlpha ? maxFadeInAlpha : m_Alpha > 0.99f ? 1 : m_Alpha);
        SetPosOfAllImages();
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    private static float Approach(float from, float to, float rate) => float.Lerp(from, to, Math.Clamp(rate * Time.Step, 0, 1));

    private static State Now => Statics<State>.Now;

    private sealed class State { public Crosshair? Instance; }
}
