using Engine;

namespace Showcase.Drawing;

/// <summary>Paints waves of colour, a few columns in each frame.</summary>
public sealed class Painting : Component
{
    private readonly Texture canvas = new(240, 120);
    private int column;

    protected override void OnCreate()
    {
        canvas.Fill(Color.White);
        canvas.Filter = TextureFilter.Nearest;
        Get<SpriteRenderer>().Sprite = canvas.Whole;
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < 4; i++, column = (column + 1) % canvas.Width)
        {
            var wave = canvas.Height * (0.5f + (0.4f * MathF.Sin(column * 0.05f)));
            for (var y = 0; y < canvas.Height; y++)
                canvas[column, y] = y < wave ? new Color(0.2f, 0.5f, y / (float)canvas.Height) : new Color(1, 0.85f, 0.4f);
        }

        canvas.Apply();
    }
}
