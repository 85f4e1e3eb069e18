using System.Numerics;
using CartScribble;
using Engine;

namespace MiniGames.Tests.CartScribble;

/// <summary>What the templates of the cart race wire to each other.</summary>
public sealed class ScreenTests : GameTest
{
    [Fact]
    public void A_page_that_goes_can_be_called_back()
    {
        using var game = Play<CartScribbleEnter>(level: 1);
        var page = Scene.Create("Page").Add<UIPage>();
        (page.State, page.delayOut, page.disactiveWhenOut) = (true, 0.5f, true);
        page.Out();
        game.Run(0.8f);
        Assert.False(page.State);
        page.In();
        game.Run(2);
        Assert.True(page.State && page.Object.Active);

        page.Out();
        game.Run(2);
        Assert.False(page.Object.Active);
    }

    [Fact]
    public void A_tween_always_goes_the_whole_way()
    {
        using var game = Play<CartScribbleEnter>(level: 1);
        var thing = Scene.Create("Thing").Add<TweenPosition>();
        (thing.valueIn, thing.y, thing.triggerOutWhenInComplete) = (new Vector3(8, 8, 0), false, true);
        var arrivals = 0;
        thing.onInComplete.Add(() => arrivals++);

        thing.In();
        game.Run(0.3f);
        var way = thing.Transform.LocalPosition;
        thing.In(); // it is on its way already
        Assert.Equal(way, thing.Transform.LocalPosition);
        Assert.InRange(way.X, 1, 7);
        Assert.Equal(0, way.Y);

        thing.Out();
        Assert.Equal(8, thing.Transform.LocalPosition.X);
        thing.ForceIn();
        Assert.Equal(0, thing.Transform.LocalPosition.X);
        game.Run(2.2f); // in, and out again by itself
        Assert.Equal((1, false, 0f), (arrivals, thing.State, thing.Transform.LocalPosition.X));
    }
}
