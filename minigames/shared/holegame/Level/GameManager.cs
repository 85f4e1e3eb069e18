using Engine;

namespace HoleGame;

/// <summary>Where the parts of the game find each other: each signs in when it is created.</summary>
public sealed class GameManager
{
    public Canvasmanager canvasmanager = null!;
    public LevelManager levelManager = null!;
    public PlayerMove playerMove = null!;
    public Weapons weapons = null!;
    public CountDown countDown = null!;
    public CameraChange cameraChange = null!;
    public BlackHole blackHole = null!;
    public Ring ring = null!;
    public GetScore getScore = null!;
    public GetDown getDown = null!;
    public Monster monster = null!;
    public Throweapon throweapon = null!;
    public LevelProgress levelProgress = null!;
    public LightPlus lightPlus = null!;
    public Onlookers onlookers = null!;
    public LevelEnter levelEnter = null!;

    /// <summary>The level that is played, from 1.</summary>
    public int levelNum = 1;

    /// <summary>Until the hole grows for the first time.</summary>
    public bool isFirstLevelUp = true;

    /// <summary>How often the hole has grown since the camera last drew back.</summary>
    public int levelUpNum;

    /// <summary>Whether there is nothing to throw.</summary>
    public bool noBullet = true;

    private GameManager()
    {
    }

    public static GameManager Getinstance => Statics<GameManager>.Now;

    internal void Begin(int level)
    {
        (levelNum, isFirstLevelUp, levelUpNum, noBullet) = (level, true, 0, true);
        Rocker.bfinish = false;
    }
}
