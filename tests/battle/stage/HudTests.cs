using System.Numerics;
using Engine;
using War.Battle;

namespace Battle.Tests;

public sealed class HudTests : BattleTest
{
    [Fact]
    public void Bars_keep_to_their_limits_and_the_next_battle_begins_with_the_first_values()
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

        Player.hub!.Reset();
        Assert.Equal((1000d, 1000d), (hud.hp, hud.data!.hp_max));

        hud.ModifyHp(1, 500);
        Player.GetRole(1, true)!.SetHud(1, 0, 100, 1, "", false, 1, hp: 700, maxhp: 800, false); // scripts tell it anew
        hud.ModifyHp(1, 600);
        Player.hub.Reset();
        Assert.Equal((700d, 800d), (hud.hp, hud.data.hp_max));
    }

    [Theory]
    [InlineData(BattleHudStyle.Direction.Horizontal, 60, 40)]
    [InlineData(BattleHudStyle.Direction.Vertical, 6, 4)]
    [InlineData(BattleHudStyle.Direction.Fill, 0.6f, 0.4f)]
    public void Life_jumps_and_its_shadow_follows_whichever_way_bars_go(BattleHudStyle.Direction way, float follows, float life)
    {
        AddFighter(1, 0);
        Load();
        var hud = HudOf(1);
        hud.directionOverride = way;
        (hud.hp_bg, hud.hp_di, hud.hp_bar) = (Bar("room"), Bar("follows"), Bar("life"));
        hud.ResetHud();

        hud.AnimateHp(-60, 0, 1, 0);
        Play.Run(0.8f);
        Assert.Equal((life, follows), (Length(hud.hp_bar), Length(hud.hp_di)), (a, b) => Vector2.Distance(new(a.Item1, a.Item2), new(b.Item1, b.Item2)) < 0.02f * life + 0.01f);

        Image Bar(string name)
        {
            var image = Scene.Create(name, hud.Object).Add<Image>();
            image.UiRect.SizeDelta = new Vector2(100, 10);
            return image;
        }

        float Length(Image bar) => way switch
        {
            BattleHudStyle.Direction.Fill => bar.FillAmount,
            BattleHudStyle.Direction.Vertical => bar.UiRect.SizeDelta.Y,
            _ => bar.UiRect.SizeDelta.X,
        };
    }

    [Theory]
    [InlineData(0.4f, Side.Right, 0.4f)] // 80 % life and 40 % shield don't fit
    [InlineData(0.1f, Side.Left, 0.9f)]
    public void A_shield_goes_on_where_life_ends(float shield, Side origin, float filled)
    {
        var image = Scene.Create("Shield").Add<Image>();
        image.FillMethod = FillMethod.Horizontal;
        var help = new ImageFillHelp(image) { fillTarget = 0.8f + shield, horizontalChangeOriginLimit = 0.8f, animateSpeed = 100 };
        Play.RunFrames();
        help.UpdateFill();
        Assert.Equal((origin, filled), (image.FillOrigin, MathF.Round(image.FillAmount, 3)));
    }

    [Fact]
    public void Full_power_and_little_life_are_marked_while_they_last()
    {
        AddFighter(1, 0);
        Load();
        var style = Player.hub!.hudManager!.style = new BattleHudStyle();
        style.mpEffect = style.hpWarningEffect = Template("""{ "name": "Mark" }""");
        style.enableHpWarningBlink = true;
        var (hud, told) = (HudOf(1), 0);
        BattleEvent.OnBattleMpMaxCallback += _ => told++;
        var life = Scene.Create("Life", hud.Object).Add<Image>();
        var usual = life.Material = new Material { Shader = "UI" };
        usual.Values.Set("_UseUIBlink", 0);
        hud.hpBlinkGraphics.Add(new GraphicShowType { graphic = life });

        hud.AnimateMp(100);
        hud.AnimateMp(10);
        hud.AnimateHp(-70, 0, 1, 0);
        Assert.Equal((true, false, 1), (hud.effect != null, hud.hpWarningEffect != null, told)); // 30 % aren't little yet
        hud.AnimateHp(-1, 0, 1, 0);
        Assert.True(hud.hpWarningEffect != null);
        Assert.Equal(("UI_BLINK", 1), (life.Material!.Keywords.Single(), life.Material.Values.GetNumber("_UseUIBlink")));
        hud.AnimateMp(-50);
        hud.AnimateHp(50, 0, 1, 0);
        Assert.True(hud.effect == null && hud.hpWarningEffect == null);
        Assert.Same(usual, life.Material);
    }

    [Fact]
    public void A_buff_has_one_icon_that_counts_and_none_outlives_its_actor()
    {
        AddFighter(1, 0);
        Load();
        Write("venom.sprite", "{}");
        Write("buffs.data", """{ "type": "War.UI.SpriteAssets", "m_SpriteList": ["venom.sprite"] }""");
        Write("icon.template", """{ "name": "Icon", "Image": {}, "children": [{ "name": "Count", "Text": {} }] }""");
        Write("bars.data", """{ "type": "War.Battle.BattleHudStyle", "buffTemplate": "icon.template", "buffIcons": "buffs.data" }""");
        Player.hub!.hudManager!.style = Assets.Get<BattleHudStyle>("bars.data");
        var (hud, role) = (HudOf(1), Player.GetRole(1, true)!);
        hud.buffList = hud.Transform;

        hud.AddBuff(role, 7, "venom");
        Assert.Equal((Assets.Get<Sprite>("venom.sprite"), false), (Assert.Single(hud.Object.Children).Get<Image>().Sprite, Count().Enabled));
        hud.AddBuff(role, 7, "venom");
        Assert.Equal((true, "2"), (Count().Enabled, Count().Content));
        hud.RemoveBuff(1, 7);
        Assert.False(Count().Enabled);
        role.NotifyDead();
        Play.RunFrames();
        Assert.Empty(hud.Object.Children);

        Text Count() => Assert.Single(hud.Object.Children).Get<Text>(In.Children);
    }

    [Theory]
    [InlineData(2000, 1, 1, "x2")] // rather a full layer than an empty one above
    [InlineData(2500, 2, 0.5f, "x3")]
    [InlineData(0, 0, 0, "x1")]
    public void Much_life_lies_in_layers(int hp, int layer, float percent, string shown)
    {
        var hud = Boss(new BattleHudData { hp = hp, hp_max = 3000, mp_max = 1, layerCount = 3 });
        Assert.Equal((layer, percent, shown), (hud.targetLayer, hud.targetPercent, hud.layerText!.Content));

        hud.AnimateHp(-1500, 0, 1, 0);
        hud.GetLayerAndPercent(Math.Max(hp - 1500, 0), out layer, out percent);
        Play.Run(1.1f);
        Assert.Equal((layer, percent), (hud.currentLayer, hud.currentPercent));
    }

    [Fact]
    public void Full_life_has_as_many_layers_as_were_told()
    {
        var data = new BattleHudData { hp = 233, hp_max = 233, mp_max = 1, layerCount = 11 };
        Assert.Equal("x11", Boss(data).layerText!.Content); // though eleven times an eleventh is a little less than all
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 1000)]
    public void A_boss_counts_what_he_has_taken(bool isLarge, int unit)
    {
        var data = new BattleHudData { hp = 600, hp_max = 600, mp_max = 1, isLargeHp = isLarge };
        data.bossHpData.isBoss = true;
        foreach (var (from, to) in new[] { (0, 100), (100, 300), (300, 600) })
            data.bossHpData.AddData(new BossHpData(from * unit, to * unit));
        var (hud, told) = (Boss(data), (0.0, 0.0));
        BattleEvent.OnBattleBossHpChange += (_, hp, most) => told = (hp, most);
        Assert.Equal("", hud.layerText!.Content);

        hud.AnimateHp(-150 * unit, 0, 1, 0);
        Assert.Equal((1, 0.25f, "x1"), (hud.targetLayer, hud.targetPercent, hud.layerText.Content));
        Assert.Equal((150, 600), told);
        hud.ModifyHp(1, 550 * unit); // of his life, 50 are gone
        Assert.Equal((0, 0.5f, (50, 600)), (hud.targetLayer, hud.targetPercent, told));
        hud.ModifyHp(1, 50 * unit); // as much is left as was gone
        Assert.Equal((2, 1), (hud.targetLayer, hud.targetPercent));
        hud.ModifyMaxHp(1, 900 * unit);
        hud.ResetHud(); // the battle is watched again
        Assert.Equal((0, 600), (hud.hp, data.hp_max));
    }

    private BattleHudBoss Boss(BattleHudData data)
    {
        var hud = Scene.Create("Boss").Add<BattleHudBoss>();
        hud.layerText = Scene.Create("Layers", hud.Object).Add<Text>();
        hud.SetData(data);
        hud.ResetHud();
        return hud;
    }
}
