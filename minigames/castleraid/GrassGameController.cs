using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Knows who lives and who leads, and decides how the level ends.</summary>
public sealed class GrassGameController : Component
{
    private const float PauseBeforeResult = 1;

    public Camera MainCamera = null!;
    public SceneObject SodierTemplate = null!;

    /// <summary>What appears when the castle is taken.</summary>
    public SceneObject? Victory;

    /// <summary>Where the soldiers run then.</summary>
    public Transform Gate = null!;

    private readonly List<GrassEnemy> _allEnmeys = [];
    private readonly List<GrassSodier> _allSodiers = [];
    private Action<bool>? resultCallback;
    private Action? firstSlideCallback;
    private bool _fristSlide;
    private int arrived;

    /// <summary>The one who has come farthest.</summary>
    public GrassSodier? FristSodier { get; private set; }

    /// <summary>The one whom the soldiers attack.</summary>
    public GrassEnemy? FristEnemy { get; private set; }

    public bool IsGameOver { get; private set; }

    public DrawThenArmyMain DTAMain { get; private set; } = null!;

    /// <summary>Whether the player has touched the grass.</summary>
    public bool fristSlide
    {
        get => _fristSlide;
        set
        {
            if (value && !_fristSlide)
                firstSlideCallback?.Invoke();
            _fristSlide |= value;
        }
    }

    public ListView<GrassSodier> GetAllSodier() => new(_allSodiers);

    public void AddSodier(GrassSodier soldier)
    {
        if (!_allSodiers.Contains(soldier))
            _allSodiers.Add(soldier);
        GetFirstSodier();
    }

    public void RemoveSodier(GrassSodier soldier)
    {
        _allSodiers.Remove(soldier);
        GetFirstSodier();
    }

    /// <summary>He is out of the game, which may end it.</summary>
    public void RecreaceSodier(GrassSodier soldier)
    {
        RemoveSodier(soldier);
        CheckGameOver();
    }

    public void AddEnemy(GrassEnemy enemy)
    {
        if (!_allEnmeys.Contains(enemy))
            _allEnmeys.Add(enemy);
        GetFirstEnemy();
    }

    public void RemoveEnmy(GrassEnemy enemy)
    {
        _allEnmeys.Remove(enemy);
        GetFirstEnemy();
    }

    /// <inheritdoc cref="RecreaceSodier"/>
    public void RecreaceEnemy(GrassEnemy enemy)
    {
        RemoveEnmy(enemy);
        CheckGameOver();
    }

    public GrassSodier? GetFirstSodier()
    {
        FristSodier = null;
        foreach (var soldier in _allSodiers)
            if (FristSodier == null || soldier.Transform.Position.Y > FristSodier.Transform.Position.Y)
                FristSodier = soldier;
        return FristSodier;
    }

    public void SetResultCallBack(Action<bool> callback) => resultCallback = callback;

    public void SetFirstSliderCallBack(Action callback) => firstSlideCallback = callback;

    /// <summary>How many soldiers have come to the castle that is taken, with this one.</summary>
    internal int CountArrival() => ++arrived;

    /// <summary>Creates soldiers, one in each frame.</summary>
    /// <param name="trigger">What has called them. They won't meet it again, and come only while it is there.</param>
    public void CloneSodier(SceneObject trigger, int num, Vector3 position) => StartRoutine(Clone(trigger, num, position));

    public IEnumerator<Wait> GameOver(bool isWin)
    {
        ShowEnd(isWin);
        yield return Wait.Seconds(PauseBeforeResult);
        resultCallback?.Invoke(isWin);
    }

    public void StartGame()
    {
        DTAMain = Get<DrawThenArmyMain>();
        IsGameOver = false;
        _allEnmeys.Clear();
        _allSodiers.Clear();
        foreach (var group in FindAll<GrassEnemyGroup>(In.Children))
            group.Controller = this;
        foreach (var enemy in FindAll<GrassEnemy>(In.Children))
        {
            enemy.Controller = this;
            AddEnemy(enemy);
        }

        foreach (var soldier in FindAll<GrassSodier>(In.Children))
        {
            soldier.Controller = this;
            AddSodier(soldier);
        }

        foreach (var grass in FindAll<GrassEntity>(In.Children))
            (grass.Controller, grass.MainCamera) = (this, MainCamera);
    }

    protected override void OnStart() => StartGame();

    /// <summary>They overtake each other, and enemies start to fight.</summary>
    protected override void OnFixedUpdate()
    {
        GetFirstSodier();
        GetFirstEnemy();
    }

    private GrassEnemy? GetFirstEnemy()
    {
        FristEnemy = null;
        foreach (var enemy in _allEnmeys)
            if ((enemy.BelongGroup.EnemyGroupMain || enemy.isFighting) && (FristEnemy == null || enemy.Transform.Position.X < FristEnemy.Transform.Position.X))
                FristEnemy = enemy;
        return FristEnemy;
    }

    private void CheckGameOver()
    {
        if (IsGameOver || (_allEnmeys.Count > 0 && _allSodiers.Count > 0))
            return;

        IsGameOver = true;
        DTAMain.Dispatch(EventName.tipsclose);
        StartRoutine(GameOver(isWin: _allEnmeys.Count == 0));
    }

    private void ShowEnd(bool isWin)
    {
        foreach (var enemy in _allEnmeys)
            enemy.Celebrate();
        if (!isWin)
        {
            DTAAudioManager.GetSingleton().PlayDTAFaile();
            return;
        }

        DTAAudioManager.GetSingleton().PlayDTAWin();
        if (Victory != null)
            Victory.Active = true;
    }

    private IEnumerator<Wait> Clone(SceneObject trigger, int num, Vector3 position)
    {
        for (var i = 0; i < num && trigger != null; i++)
        {
            // Not quite on the same spot, or they would never come apart.
            var place = position + new Vector3(i % 2 == 0 ? 3 : -3, -5 * (i + 1), 0);
            var soldier = Scene.Create(SodierTemplate, place, Quaternion.Identity, DTAMain.sodiersRoot.Object).Get<GrassSodier>();
            soldier.triggered.Add(trigger);
            soldier.Controller = this;
            AddSodier(soldier);
            yield return Wait.Frame;
        }
    }
}
