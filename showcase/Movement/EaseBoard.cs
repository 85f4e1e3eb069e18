/*
 * Fills a grid with one copy of Cell for each Ease. Show plots the curve with dots from Easing.At,
 * then starts an endless tween that moves the ball over the same plot, so both must use the same
 * ease and PlotSize. Colors must not be empty.
 */
using System.Numerics;
using Engine;

namespace Showcase.Movement;

/// <summary>Draws the line of every ease, and has a ball run along it.</summary>
public sealed class EaseBoard : Component
{
    private const int Columns = 3;
    private const int Dots = 48;

    public SceneObject Cell = null!;
    public Vector2 CellSize = new(224, 110);
    public Vector2 PlotSize = new(160, 40);
    public float Duration = 1.4f;
    public Color[] Colors = [];

    protected override void OnCreate()
    {
        foreach (var ease in Enum.GetValues<Ease>())
            Show(ease, Scene.Create(Cell, Object));
    }

    private void Show(Ease ease, SceneObject cell)
    {
        // Linear has the first row for itself, then comes a family in each.
        var place = ease == Ease.Linear ? 0 : (int)ease + 2;
        // Value 1 gets place 3, the start of the second row, and value 4 gets place 6. A row
        // shares one colour, and the colours wrap round.
        var color = Colors[place / Columns % Colors.Length];
        cell.Get<UiRect>().AnchorOffset = new Vector2(place % Columns, -(place / Columns)) * CellSize;
        cell.GetChild("Name").Get<Engine.Text>().Content = ease.ToString();

        var dot = cell.GetChild("Plot/Dot");
        for (var i = 0; i <= Dots; i++)
        {
            // The template is itself the first of the 49 dots, so that both ends, 0 and 1, are
            // drawn.
            var made = i == 0 ? dot : Scene.Create(dot, dot.Parent);
            var part = i / (float)Dots;
            made.Get<UiRect>().AnchorOffset = new Vector2(part, Easing.At(ease, part)) * PlotSize;
            made.Get<Image>().Color = color with { A = 0.45f };
        }

        var ball = cell.GetChild("Plot/Ball");
        // The copied dots would otherwise lie over it.
        ball.MoveToFront();
        ball.Get<Image>().Color = color;
        Tweens.Sequence()
            .Append(Tweens.NamedTo(ball.Transform, "AnchorOffset.X", PlotSize.X, Duration).Ease(Ease.Linear))
            .Join(Tweens.NamedTo(ball.Transform, "AnchorOffset.Y", PlotSize.Y, Duration).Ease(ease))
            .Wait(0.4f)
            .Loops(-1);
    }
}
