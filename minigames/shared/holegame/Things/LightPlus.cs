using System.Globalization;
using Engine;

namespace HoleGame;

/// <summary>The points that float up beside the hole.</summary>
public sealed class LightPlus : HolePart
{
    private const int Most = 11; // at once

    /// <summary>Copies of it rise from where it is to as far above the middle.</summary>
    public Text transNum = null!;

    private CopyPool copies = null!;
    private int shown;

    public void PlusEffect(float points)
    {
        if (shown == Most)
            return;

        shown++;
        var copy = copies.Take(Object);
        copy.Active = true;
        copy.Get<Text>().Content = "+ " + points.ToString("0", CultureInfo.InvariantCulture);
        var from = transNum.Transform.LocalPosition;
        copy.Transform.LocalPosition = from;
        copy.Transform.MoveLocalYTo(-from.Y, 0.4f).OnComplete(() =>
        {
            shown--;
            copies.Return(copy);
        });
    }

    protected override void OnCreate()
    {
        Manager.lightPlus = this;
        copies = new CopyPool(transNum.Object, Object);
    }
}
