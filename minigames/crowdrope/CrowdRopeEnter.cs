using Engine;
using Vesk.MiniGameBase;

namespace CrowdRope;

/// <summary>The player draws a rope down to a pole, through gates and round logs. A crowd slides along it and meets its rivals in the snow.</summary>
public sealed class CrowdRopeEnter : MiniGameEntry<CrowdRopeEnter>
{
    private readonly HostWords[] prompts = [new("按虚线滑动绳索"), new("避开齿轮！"), new("点亮所有灯泡开启终点"), new("点击开关启动按钮")];
    private bool isKnown; // what the host keeps; before that, saving would put a new record over it

    /// <summary>How loud the crowd is, and what is around it.</summary>
    public static float soundVolume { get => Statics<Volume>.Now.Sounds; set => Statics<Volume>.Now.Sounds = value; }

    /// <summary>What the four lessons teach, for hosts that tell it themselves. The levels have their own words.</summary>
    public string promptStr1 { get => prompts[0].Text; set => prompts[0].Text = value; }

    public string promptStr2 { get => prompts[1].Text; set => prompts[1].Text = value; }

    public string promptStr3 { get => prompts[2].Text; set => prompts[2].Text = value; }

    public string promptStr4 { get => prompts[3].Text; set => prompts[3].Text = value; }

    /// <summary>What the host keeps for the player.</summary>
    public GameDataDemo originData { get; private set; } = new();

    protected override float EffectLoudness => base.EffectLoudness * soundVolume;

    public void Save()
    {
        if (isKnown)
            NetSetter?.Invoke(gameType, Json.Write(originData), static reply => Log.Info(reply == "0" ? "设置成功" : "设置失败"));
    }

    /// <summary>Asks the host for the record anew.</summary>
    /// <returns>A new one, unless the host answers at once.</returns>
    public GameDataDemo GetData()
    {
        (originData, isKnown) = (new GameDataDemo(), false);
        NetGetter?.Invoke(gameType, TakeRecord);
        return originData;
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        GetData();
        var scene = Load<SceneObject>($"casualgame/crowdrope/template/levelcomponents/level{level}.template");
        yield return scene;

        Layers.Collisions3D[Layers.Find(PlayerRope.Layer), Layers.Find(NPCOwn.Layer)] = false;
        CreateRoot(scene.Asset).Get<LevelEnter>().Init(level);
    }

    private void TakeRecord(string answer)
    {
        var record = string.IsNullOrEmpty(answer) ? new GameDataDemo() : Json.Read<GameDataDemo>(answer);
        if (record == null)
            return;

        Log.Info($"score={record.score},gold={record.gold}");
        (originData, isKnown) = (record, true);
    }

    [OutlivesGame]
    private sealed class Volume
    {
        public float Sounds = 0.8f;
    }
}

/// <summary>The last four tell, by 1, which lessons the player has learnt.</summary>
public sealed class GameDataDemo
{
    public long gold = 100;
    public long score;
    public int lineLevel;
    public int lightLevel;
    public int gearLeve;
    public int switchLevel;
}

/// <summary>At the top of each level.</summary>
public sealed class LevelEnter : Component
{
    public GamePanel GamePanel = null!;

    public void Init(int levelID) => GamePanel.Init(levelID);
}
