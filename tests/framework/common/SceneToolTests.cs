using System.Numerics;
using Engine;
using Engine.Tests;

namespace Framework.Tests;

public sealed class SceneToolTests : EngineTest
{
    [Fact]
    public void A_planar_shadow_leads_from_the_lamp_to_the_plane()
    {
        var shadow = Scene.Create("Shadow").Add<PlanarShadow>();
        shadow.Enabled = false;
        shadow.sun = Scene.Create("Lamp").Add<Light>();
        shadow.sun.Transform.Position = new Vector3(0, 10, 0);
        shadow.projectPlane = Scene.Create("Plane");
        shadow.projectPlane.Transform.Position = new Vector3(5, 2, 5);
        shadow.Enabled = true;

        var rows = Shader.Globals.GetVectors("PlanarProjectMT").ToArray();
        var head = new Vector4(1, 6, 3, 1); // halfway down from the lamp
        var seen = rows.Select(row => Vector4.Dot(row, head)).ToArray();
        Assert.Equal([2, 2, 6], seen[..3].Select(value => value / seen[3]));
        Assert.Equal(2, Shader.Globals.GetNumber("_ShadowPlaneY"));
    }

    [Fact]
    public void Figures_are_put_in_order()
    {
        var figure = Scene.Create("Figure").Add<SkinnedMeshRendererHelper>();
        var arm = Scene.Create("Arm", figure.Object).Add<SpriteRenderer>();
        figure.SeqSorter();
        Assert.Equal(200, arm.SortingOrder);
        figure.FindAllMeshRenderer();
        figure.list.Single().order = 7;
        figure.list.Single().ChangeOrder();
        Assert.Equal(7, arm.SortingOrder);
    }
}
