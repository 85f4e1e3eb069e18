using Engine;
using War.Battle;

namespace Battle.Tests;

public sealed class HudTests : BattleTest
{
    [Fact]
    public void Bars_keep_to_their_limits()
    {
        AddFighter(1, 0, hp: 1000);
        Load();
        var hud = HudOf(1);
        hud.AnimateHp(-1500, 0, 1, 0);
        Assert.Equal(0, hud.hp);
        hud.AnimateHp(400, 0, 1, 0);
        hud.ModifyMaxHp(1, 1200);
        Assert.Equal(600, hud.hp); // grows along
        hud.ModifyMaxHp(1, 300);
        Assert.Equal(300, hud.hp);
        hud.AnimateMp(-5);
        Assert.Equal(0, hud.mp);
        Assert.Single(Play.Errors);
    }

    [Fact]
    public void A_buff_has_one_icon_that_counts_and_none_outlives_its_actor()
    {
        AddFighter(1, 0);
        Load();
        var style = Player.hub!.hudManager!.style = new BattleHudStyle();
        style.buffTemplate = Template("""{ "name": "Icon", "Image": {}, "children": [{ "name": "Count", "Text": {} }] }""");
        var (hud, role) = (HudOf(1), Player.GetRole(1, true)!);
        hud.buffList = hud.Transform;

        hud.AddBuff(role, 7, "venom");
        Assert.False(Count().Enabled);
        hud.AddBuff(role, 7, "venom");
        Assert.Equal((true, "2"), (Count().Enabled, Count().Content));
        hud.RemoveBuff(1, 7);
        Assert.False(Count().Enabled);
        role.NotifyDead();
        Play.RunFrames();
        Assert.Empty(hud.Object.Children);

        Text Count() => Assert.Single(hud.Object.Children).Get<Text>(In.Children);
    }
}
