using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Arrows along the rim of the picture, towards enemies that can't be seen.</summary>
public sealed class DirProxy : Listener
{
    /// <summary>One that is copied. It is turned about the middle, and its icon is moved out to the rim.</summary>
    public SceneObject itemTemplate = null!;

    private readonly List<SceneObject> itemProxyList = [];

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers => [(SendType.ShowNearEnemy, OnShowNearEnemy)];

    private void OnShowNearEnemy(object[] objs) => ShowDir((List<float>)objs[0]);

    private void ShowDir(List<float> angles)
    {
        while (itemProxyList.Count < angles.Count)
            itemProxyList.Add(Scene.Create(itemTemplate, Object));
        for (var i = 0; i < itemProxyList.Count; i++)
        {
            itemProxyList[i].Active = i < angles.Count;
            if (i < angles.Count)
                SetPos(itemProxyList[i], angles[i]);
        }
    }

    private void SetPos(SceneObject arrow, float angle)
    {
        var half = ((UiRect)Transform).Rect.Size / 2;
        var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
        arrow.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * MathF.PI / 180);
        var icon = (UiRect)arrow.GetChild("Icon").Transform;
        icon.AnchorOffset = new Vector2(0, MathF.Min(half.Y / MathF.Max(MathF.Abs(cosine), 1e-4f), half.X / MathF.Max(MathF.Abs(sine), 1e-4f)));
    }
}
