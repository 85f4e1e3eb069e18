using Engine;
using Vesk.MiniGameBase;

namespace CrowdRope;

/// <summary>The player draws a rope down to a pole, through gates and round logs. A crowd slides along it and meets its rivals in the snow.</summary>
public sealed class CrowdRopeEnter : MiniGameEntry<CrowdRopeEnter>
{
    public const float soundVolume = 0.8f;

    private const string GameType = "25";

    /// <summary>What the host keeps for the player.</summary>
    public GameDataDemo originData { get; private set; } = new();

    /// <summary>The level that the player has lost last, and not won since.</summary>
    internal int LostLevel { get; set; }

    public void Save() => NetSetter?.Invoke(GameType, Json.Write(originData), static reply => Log.Info(reply == "0" ? "设置成功" : "设置失败"));

    protected override IEnumerator<Wait> Build(int level)
    {
        originData = new GameDataDemo();
        NetGetter?.Invoke(GameType, answer => originData = answer.Length > 0 ? Json.Read<GameDataDemo>(answer) ?? originData : originData);
        var scene = Load<SceneObject>($"casualgame/crowdrope/template/levelcomponents/level{level}.template");
        yield return scene;

        Layers.Collisions3D[Layers.Find(PlayerRope.Layer), Layers.Find(NPCOwn.Layer)] = false;
        CreateRoot(scene.Asset).Get<LevelEnter>().Init(level);
    }

    protected override void OnPause() => Time.Scale = 0;

    protected override void OnSuspend() => Time.Scale = 0;

    protected override void OnResume() => Time.Scale = 1;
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
