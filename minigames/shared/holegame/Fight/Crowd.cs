using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>Its children watch the fight. When nobody can help them any more, they run to and fro.</summary>
public sealed class Crowd : Component
{
    private const float Width = 0.42f; // of the way, to either side
    private const float Speed = 0.4f;

    /// <summary>How high they hop, for those who have no legs.</summary>
    public float HopHeight;

    private bool isRunning;
    private bool isHopping;
    private int[] ways = [];

    internal void Panic()
    {
        isRunning = isHopping = true;
        Play("run");
    }

    /// <summary>The fight is over.</summary>
    internal void React(bool won)
    {
        (isRunning, isHopping) = (false, won);
        Play(won ? "cheer" : "sad");
    }

    protected override void OnCreate()
    {
        ways = new int[Object.Children.Count];
        for (var i = 0; i < ways.Length; i++)
            ways[i] = Object.Children[i].Transform.LocalPosition.X < 0 ? 1 : -1;
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < ways.Length; i++)
        {
            var figure = Object.Children[i].Transform;
            var place = figure.LocalPosition;
            if (isRunning)
            {
                if (place.X * ways[i] > Width)
                    ways[i] = -ways[i];
                place.X += ways[i] * Speed * Time.Step;
                figure.LocalAngles = new Vector3(0, 90 * ways[i], 0);
            }

            place.Y = isHopping ? HopHeight * MathF.Abs(MathF.Sin((Time.Now * 12) + i)) : 0;
            figure.LocalPosition = place;
        }
    }

    private void Play(string clip)
    {
        foreach (var figure in Object.FindAll<Animation>(In.AllChildren))
            figure.Play(clip);
    }
}
