using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Base;

public sealed class MaterialPropertyTests : EngineTest
{
    [Fact]
    public void Numbers_for_the_shader_come_and_go()
    {
        var renderer = Scene.Create("Sprite").Add<SpriteRenderer>();
        var helper = renderer.Object.Add<MaterialPropertyHelper>();
        helper.SetFloatValue("_Grey", 0.3f);
        helper.SetFloatValue("_Grey", 0.5f);
        Assert.False(renderer.Values.Has("_Grey"));

        helper.Enabled = false;
        helper.Enabled = true;
        Assert.Equal((0.5f, 0.5f), (renderer.Values.GetNumber("_Grey"), renderer.OwnMaterial.Values.GetNumber("_Grey")));
        helper.Enabled = false;
        Assert.True(renderer.Values.IsEmpty);
    }
}
