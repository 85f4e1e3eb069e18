using System.Numerics;
using Engine;
using Engine.Tests;
using War.Battle;

namespace Battle.Tests;

public sealed class CardTests : EngineTest
{
    private const int Back = 8;
    private const int Model = 9;

    [Theory]
    [InlineData(CardConfig.Alignment.UpperFit, 4, 4, 0, -3, 1)]
    [InlineData(CardConfig.Alignment.MiddleFit, 4, 4, 0, -1, 1)]
    [InlineData(CardConfig.Alignment.LowerFit, 4, 4, 0, 1, 1)]
    [InlineData(CardConfig.Alignment.FitLeft, 4, 4, -1, -0.5, 0.5)]
    [InlineData(CardConfig.Alignment.FitCenter, 4, 4, 0, -0.5, 0.5)]
    [InlineData(CardConfig.Alignment.FitRight, 4, 4, 1, -0.5, 0.5)]
    [InlineData(CardConfig.Alignment.HeadFit, 4, 6, 0, -2, 1)] // the head in the middle would leave a gap above
    [InlineData(CardConfig.Alignment.Auto, 4, 4, 0, -3, 1)] // wide: by the width
    [InlineData(CardConfig.Alignment.Auto, 2, 8, 0, -1, 1)] // tall: by the height
    public void Fits(CardConfig.Alignment alignment, float width, float height, float x, float y, float scale)
    {
        var card = MakeCard();
        var config = card.config!;
        (config.size, config.center, config.anchor, config.aligment) = (new Vector2(4, 8), new Vector2(0, 1), new Vector2(0, 3), alignment);
        var place = Scene.Create("Place");
        place.Transform.LocalScale = new Vector3(2);
        place.Transform.Position = new Vector3(7, 5, 0);

        card.SetupTransform(Box.Around(place.Transform.Position, new Vector3(width, height, 0) * 2), place.Transform);

        Assert.Equal(place, card.Object.Parent);
        Assert.Equal(new Vector3(x, y, 0), card.Transform.LocalPosition);
        Assert.Equal(new Vector3(scale), card.Transform.LocalScale);
    }

    [Fact]
    public void SharesOneCopyOfTheMaterialInEachLayer()
    {
        var card = MakeCard();
        AddPart(card, Back);
        var first = AddPart(card, Model);
        var second = AddPart(card, Model);
        var authored = new Material { Shader = "Dissolve" };
        first.Material = second.Material = authored;

        card.Initialize();
        card.SetupStencil(8, LayerSet.Of(Model));
        var copy = first.Material;
        card.Initialize();

        Assert.Equal([1, 1], card.materials.Values.Select(static list => list.Count));
        Assert.Same(copy, first.Material);
        Assert.Same(copy, second.Material);
        Assert.True(authored.Values.IsEmpty);
        Assert.Equal((8, 8, 3), StencilOf(card.materials[Model][0]));
        Assert.Equal((1, 255, 8), StencilOf(card.materials[Back][0]));

        card.Object.DestroyNow();
        Play.RunFrames();
        Assert.True(copy.IsDestroyed);
        Assert.False(authored.IsDestroyed);
    }

    [Fact]
    public void TakesEffectsBack()
    {
        var card = MakeCard();
        var part = AddPart(card, Model);
        part.Color = new Color(1, 0, 0);
        part.Material = new Material { Shader = "Dissolve" };
        part.Material.Values.Set("_EnableGray", 0);
        card.Initialize();
        var material = part.Material!;

        card.SetGrayness(0.5f);
        Assert.Equal(0.5f, material.Values.GetNumber("_Grayness"));
        Assert.Empty(material.Keywords);
        card.SetGrayness(1);
        Assert.Equal(["GRAY_ON"], material.Keywords);
        card.SetDissolve(0.7f);
        card.SetSpriteColor(new Color(0, 1, 0), LayerSet.Of(Back));
        Assert.Equal(Color.White, BoneSpriteAccess.GetColor(part));
        card.SetSpriteColor(new Color(0, 1, 0), LayerSet.Of(Model));
        card.SetSpriteAlpha(0.5f, LayerSet.All);
        Assert.Equal(new Color(0, 1, 0, 0.5f), BoneSpriteAccess.GetColor(part));

        card.MarkResetting(CardResetting.Grayness | CardResetting.CardColor | CardResetting.CardDisslove);
        card.Reset();

        Assert.Equal(CardResetting.None, card.resetFlag);
        Assert.Equal((0, 0), (material.Values.GetNumber("_Grayness"), material.Values.GetNumber("_SliceAmount")));
        Assert.Empty(material.Keywords);
        Assert.Equal(Color.White, BoneSpriteAccess.GetColor(part));
        Assert.Equal(new Color(1, 0, 0), part.Color);
    }

    [Fact]
    public void MasksOnlyWhatAsksForIt()
    {
        var card = MakeCard();
        SpriteRenderer[] parts = [AddPart(card, Model), AddPart(card, Model), AddPart(card, Back), AddPart(card, Model)];
        var (asking, other) = (new Material(), new Material());
        asking.Values.Set("ReplaceMask", 1);
        for (var i = 0; i < parts.Length; i++)
            parts[i].Material = i < 3 ? asking : other;

        var masked = new List<Material>();
        CardUtility.SetupStencil(parts, 4, LayerSet.Of(Model), masked);

        Assert.Equal([masked.Single(), masked.Single()], parts[..2].Select(static part => part.Material));
        Assert.Equal((4, 4, 3), StencilOf(masked[0]));
        Assert.Equal((1, 255, 8), StencilOf(parts[2].Material!));
        Assert.Equal(other, parts[3].Material);
    }

    [Fact]
    public void FollowsThoseThatStandInForIt()
    {
        var (first, second, third) = (MakeCard(), MakeCard(), MakeCard());
        first.avatar = second;
        second.avatar = third;
        Assert.Equal(third, first.GetAvatarCard());

        third.avatar = first;
        Assert.Equal(first, first.GetAvatarCard());
    }

    internal static Card MakeCard()
    {
        var actor = Scene.Create("Actor");
        actor.Add<CardConfig>();
        Scene.Create("Figure", actor).Add<SortingGroup>();
        return actor.Get<Card>();
    }

    internal static SpriteRenderer AddPart(Card card, int layer, int order = 0)
    {
        var part = Scene.Create("Part", card.Object.GetChild("Figure"));
        part.Layer = layer;
        var sprite = part.Add<SpriteRenderer>();
        sprite.SortingOrder = order;
        return sprite;
    }

    private static (int Number, int ReadMask, int Compare) StencilOf(Material material) => (
        (int)material.Values.GetNumber("_Stencil"),
        (int)material.Values.GetNumber("_StencilReadMask"),
        (int)material.Values.GetNumber("_StencilComp"));
}
