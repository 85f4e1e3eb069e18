namespace Engine.Tests;

public sealed class SkeletonTests : EngineTest
{
    [Fact]
    public void A_figure_moves_by_the_games_own_names()
    {
        Write("idle.clip", """{ "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 1]] } } } }""");
        Write("run.clip", """{ "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 3]] } } } }""");
        Write("peg.template", """{ "Animation": { "Clips": ["idle.clip", "run.clip"] }, "Skeleton": { "Movements": { "hero_02": "run" } } }""");
        var skeleton = Scene.Create(Assets.Get<SceneObject>("peg.template")).Get<Skeleton>();
        Play.RunFrames(2);
        Assert.Equal(1, skeleton.Transform.LocalPosition.X);

        Assert.True(skeleton.Play("hero_02"));
        Assert.False(skeleton.Play("hero_03"));
        Play.RunFrames(2);
        Assert.Equal(3, skeleton.Transform.LocalPosition.X);

        skeleton.SortingOrder = 5;
        Assert.Equal(5, skeleton.Get<SortingGroup>().SortingOrder);
    }
}
