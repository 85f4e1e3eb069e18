using Engine;
using Engine.Tests;
using War.Battle;

namespace Battle.Tests;

public sealed class ToolTests : EngineTest
{
    [Fact]
    public void TouchesAShadowOnlyWhereItChanged()
    {
        var card = CardTests.MakeCard();
        var model = Scene.Create("Model", card.Object).Add<MeshRenderer>();
        model.Bones.Add(model.Transform);
        var hero = Scene.Create("Hero").Add<UIHeroHelper>();
        hero.uiActorObj = card;

        hero.ChangeShadow();
        Assert.Equal(0.6f, model.Values.GetColor("_Shadow_Color").A);

        model.Values.Clear();
        hero.ShadowLength = 3;
        hero.ChangeShadow();
        Assert.Equal(["_Shadow_Length"], model.Values.Names);
    }

    [Fact]
    public void TintsFiguresThatAreNoCards()
    {
        var figure = Scene.Create("Figure");
        figure.Add<SortingGroup>();
        var part = Scene.Create("Part", figure).Add<SpriteRenderer>();
        figure.Add<CardAnimationHelper>().color = new Color(1, 0, 0);

        Play.RunFrames();

        Assert.Equal(new Color(1, 0, 0), BoneSpriteAccess.GetColor(part));
    }
}
