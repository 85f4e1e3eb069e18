using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Enlarges or shrinks things made for one shape of the screen, so that they fill another. Wide screens are left alone.</summary>
public sealed class AspectFitter : Component
{
    public const int Version = 1;

    private const float ScreenWidth = 720;
    private const float WidestAspect = 0.769f;

    public Vector2 designSize = new(ScreenWidth, 1280);
    public bool fit_Self;

    /// <summary>What keeps its proportions.</summary>
    public List<Transform> fitTransforms = [];

    /// <summary>What is stretched in each direction by itself.</summary>
    public List<Transform> fitTransforms2 = [];

    /// <summary>The least and the greatest factor.</summary>
    public Vector2 scaleClamp = new(0, 2);

    protected override void OnStart()
    {
        var height = ScreenWidth / Screen.Width * Screen.Height;
        var fits = ScreenWidth / height <= WidestAspect;
        var factors = fits ? new Vector2(ScreenWidth, height) / designSize : Vector2.One;

        var scale = new Vector3(fits ? Limit(Math.Max(factors.X, factors.Y)) : 1);
        if (fit_Self)
            Transform.LocalScale = scale;
        foreach (var fitted in fitTransforms)
            fitted.LocalScale = scale;

        if (!fits)
            return;
        foreach (var stretched in fitTransforms2)
            stretched.LocalScale *= new Vector3(Limit(factors.X), Limit(factors.Y), 1);
    }

    private float Limit(float factor) => Math.Min(Math.Max(factor, scaleClamp.X), scaleClamp.Y);
}
