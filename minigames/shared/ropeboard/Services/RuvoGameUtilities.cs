using Engine;

namespace RopeBoard;

/// <summary>Numbers that the game and its screens watch. Those of the level belong to the <see cref="RopeTangleGame"/>.</summary>
public static class RuvoGameUtilities
{
    private const string CoinName = "TM_COIN";
    private const string MaterialName = "TM_MaterialRopeCurrent";

    public static event Action<int> OnChangeCoin { add => Now.Coin += value; remove => Now.Coin -= value; }

    public static event Action<int> OnChangeCurrentLevel { add => Now.Level += value; remove => Now.Level -= value; }

    public static event Action<int> OnChangeMaterialRope { add => Now.Material += value; remove => Now.Material -= value; }

    public static event Action<int> OnChangeCurrentNumberOfSteps { add => Now.Steps += value; remove => Now.Steps -= value; }

    /// <summary>Shared by both games, as is the rope's material.</summary>
    public static int CoinGame
    {
        get => ScrambledPrefs.GetInt(CoinName);
        set
        {
            ScrambledPrefs.SetInt(CoinName, value);
            Now.Coin?.Invoke(value);
        }
    }

    public static int LevelCurrent
    {
        get => RopeTangleGame.instance.LevelCurrent;
        set
        {
            RopeTangleGame.instance.LevelCurrent = value;
            Now.Level?.Invoke(value);
        }
    }

    public static int MaterialRopeCurrent
    {
        get => ScrambledPrefs.GetInt(MaterialName);
        set
        {
            ScrambledPrefs.SetInt(MaterialName, value);
            Now.Material?.Invoke(value);
        }
    }

    public static int NumberOfStepsCurrent
    {
        get => RopeTangleGame.instance.NumberOfSteps;
        set
        {
            RopeTangleGame.instance.NumberOfSteps = value;
            Now.Steps?.Invoke(value);
        }
    }

    private static Listeners Now => Statics<Listeners>.Now;

    private sealed class Listeners
    {
        public Action<int>? Coin;
        public Action<int>? Level;
        public Action<int>? Material;
        public Action<int>? Steps;
    }
}
