using System.Numerics;
using Engine;
using Engine.Tests;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.Base;

public sealed class HandHoldTests : EngineTest
{
    private static readonly Vector2 fingertip = new(0.3f, 0.8f); // in the hand's picture
    private static readonly Vector2[] body = [new(0.35f, 0.6f), new(0.64f, 0.35f), new(0.7f, 0.2f)];

    /// <param name="right">Where a number stands, seen from what the hand points at.</param>
    [Theory]
    [InlineData(360, 640, 0, 90)]
    [InlineData(360, 640, 50, -70)]
    [InlineData(360, 640, -10, -70)]
    [InlineData(700, 640, 0, 90)]
    [InlineData(360, 30, 0, -20)]
    [InlineData(690, 30, -80, 0)]
    [InlineData(30, 30, 80, 0)]
    public void The_hand_is_seen_and_hides_no_number(float x, float y, float right, float up)
    {
        var canvas = Scene.Create(Template("""
            {
                "namespace": "Vesk.MiniGameBase",
                "name": "Canvas", "Canvas": {},
                "children": [
                    { "name": "Place", "UiRect": { "AnchorMin": [0, 0], "AnchorMax": [0, 0] } },
                    { "name": "Number", "UiRect": { "AnchorMin": [0, 0], "AnchorMax": [0, 0] }, "Text": { "Content": "20", "FontSize": 40, "Alignment": "MiddleCenter" } },
                    { "name": "Hand", "UiRect": { "Pivot": [0.3, 0.8], "SizeDelta": [144, 165] }, "Image": {}, "PointingHand": { "Way": ["/Place"] } },
                ],
            }
            """));
        Put("Place", new Vector2(x, y));
        Put("Number", new Vector2(x + right, y + up));
        Play.Run(1);

        var hand = (UiRect)canvas.Get<PointingHand>(In.Children).Transform;
        Assert.True(Vector2.Distance(new Vector2(x, y), See(fingertip)) < 1);
        foreach (var part in body)
        {
            Assert.True(See(part) is { X: > 0 and < 720, Y: > 0 and < 1280 }, $"Cut off: {part}");
            Assert.True(Vector2.Distance(See(part), new Vector2(x + right, y + up)) > 25, $"Hides the number: {part}");
        }

        Vector2 See(Vector2 part)
        {
            var seen = hand.PointToWorld(new Vector3(hand.Rect.Min + (part * hand.Rect.Size), 0));
            return new Vector2(seen.X, seen.Y);
        }
    }

    private static void Put(string name, Vector2 place) => ((UiRect)Scene.Find(name)!.Transform).AnchorOffset = place;
}
