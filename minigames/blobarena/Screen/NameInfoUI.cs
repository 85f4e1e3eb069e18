using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>The name and the size of a jelly, over it; for one that isn't in the picture, its size and an arrow at the edge.</summary>
public sealed class NameInfoUI : Component
{
    private const float OverName = 28;
    private const float UnderArrow = -30;

    private static readonly Color ink = new(0.1f, 0.125f, 0.28f);

    public Image mDirImg = null!;
    public Text mNameTxt = null!;
    public Text mCountTxt = null!;

    private int cellNum = -1;

    public RoleBehaviour? Role { get; private set; }

    /// <summary>How large the jelly is.</summary>
    public int CellNum
    {
        get => cellNum;
        set
        {
            if (value == cellNum)
                return;

            cellNum = value;
            mCountTxt.Content = $"{value}";
        }
    }

    public string PlayerName
    {
        get => mNameTxt.Content;
        set => mNameTxt.Content = value;
    }

    /// <summary>The texts have it darker, so that they can be read.</summary>
    public Color InfoColor
    {
        get => mDirImg.Color;
        set
        {
            mDirImg.Color = value;
            mNameTxt.Color = mCountTxt.Color = Color.Lerp(value, ink, 0.5f);
        }
    }

    public bool IsVisible
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    public void Bind(RoleBehaviour role) => (Role, InfoColor, IsVisible) = (role, role.RoleColor, true);

    public void UpdatePosWhenVisible(float x, float y) => Place(x, y, isSeen: true);

    /// <param name="angle">Where the jelly is from the middle of the picture, in degrees.</param>
    public void UpdatePosWhenInvisible(float angle, float x, float y)
    {
        Place(x, y, isSeen: false);
        mDirImg.Transform.LocalAngles = new Vector3(0, 0, angle);
    }

    private void Place(float x, float y, bool isSeen)
    {
        Transform.LocalPosition = new Vector3(x, y, 0);
        mNameTxt.Object.Active = isSeen;
        mDirImg.Object.Active = !isSeen;
        mCountTxt.Transform.LocalPosition = new Vector3(0, isSeen ? OverName : UnderArrow, 0);
    }
}
