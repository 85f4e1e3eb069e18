using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>The name over a jelly; for one that isn't in the picture, an arrow at the edge.</summary>
public sealed class NameInfoUI : Component
{
    private const float Margin = 50;
    private const float Crown = 2.3f; // it is as high for all
    private const float Icing = 235; // upon it are the header, the clock and the ranking

    public Image mDirImg = null!;
    public Text mNameTxt = null!;

    public RoleBehaviour? Role { get; private set; }

    public bool IsVisible
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    public void Bind(RoleBehaviour role)
    {
        Role = role;
        (mNameTxt.Content, mDirImg.Color) = (role.PlayerName, role.RoleColor);
        mNameTxt.Color = Color.Lerp(role.RoleColor, new Color(0.1f, 0.125f, 0.28f), 0.5f);
        IsVisible = true;
    }

    internal void Follow(Camera camera)
    {
        var role = Role!;
        var area = (UiRect)Object.Parent!.Transform;
        var size = role.Transform.LocalScale.X;
        var top = role.Place + new Vector2(0, role.Height + (role.HasCrown ? (size * 0.9f) + Crown : size * 1.4f));
        var (place, middle) = (camera.WorldToCanvas(top.ToVector3(), area), camera.WorldToCanvas(role.Transform.Position, area));
        if (place == null || middle == null)
            return;

        var (min, max) = (area.Rect.Min, area.Rect.Max - new Vector2(0, Icing));
        var isSeen = area.Rect.Contains(middle.Value) && middle.Value.Y < max.Y;
        mNameTxt.Object.Active = isSeen;
        mDirImg.Object.Active = !isSeen;
        if (isSeen)
        {
            Transform.LocalPosition = place.Value.ToVector3();
            return;
        }

        Transform.LocalPosition = Vector2.Clamp(middle.Value, min + new Vector2(Margin), max - new Vector2(Margin)).ToVector3();
        mDirImg.Transform.LocalAngles = new Vector3(0, 0, MathF.Atan2(middle.Value.Y, middle.Value.X) * 180 / MathF.PI);
    }
}
