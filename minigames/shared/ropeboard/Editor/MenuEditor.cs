using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>Makes levels: ropes, places, a hanger and a lock are set up on the board, and saved as they hang.</summary>
public sealed class MenuEditor : MenuAbs<MenuEditor>
{
    private const float Reach = 0.3f; // from a rope, to pick it

    public TextInput _levelDirectoryInput = null!;
    public TextInput _numberOfStepsInput = null!;

    /// <summary>Tells where a level has been saved.</summary>
    public Text Message = null!;

    /// <summary>The next press removes what it hits.</summary>
    public bool isCut { get; private set; }

    public void Play() => MenuMain.instance.PlayGame();

    public void OpenEditor()
    {
        MenuMain.instance.Close();
        Open();
    }

    public override void Open()
    {
        base.Open();
        RopeTangleGame.instance.EditorMode();
        RuvoGameUtilities.OnChangeCurrentLevel += ShowLevel;
        ShowLevel(RuvoGameUtilities.LevelCurrent);
        _numberOfStepsInput.Content = RuvoGameUtilities.NumberOfStepsCurrent.ToString();

        var (hangers, places) = (HangerManager.instance, PlugPlacesManager.instance);
        if (hangers.CurHanger == null)
            hangers.InstantiateNewHanger(0, hangers.UsualPlace);
        if (places.plugPlaces.Count == 0)
            while (places.AddPlugPlace(0) != null)
            {
            }
    }

    public override void Close()
    {
        base.Close();
        isCut = false;
        RuvoGameUtilities.OnChangeCurrentLevel -= ShowLevel;
    }

    public void HandleBtnClose_Click()
    {
        Close();
        RopeTangleGame.instance.EditorModeExit();
    }

    public void OnAddBtnClick() => MenuAddRope.instance.Open();

    public void OnAddPlugPlaceBtnClick() => MenuAddPlugPlace.instance.Open();

    public void OnAddHangerBtnClick() => MenuAddHanger.instance.Open();

    public void OnSetLocksClick() => MenuLockRope.instance.Open();

    public void OnMinusBtnClick() => SetCutting(true);

    public void OnBackBtnClick() => EventMessager.SendEvent((int)GameConfig.RopeTangleEnter_MsgCode.GAME_CLOSE, null);

    public void OnRestBtnClick()
    {
        Close();
        EventMessager.SendEvent((int)GameConfig.RopeTangleEnter_MsgCode.STAGE_RESET, null);
    }

    public void SaveCurMeshState()
    {
        if (Fields.Read(_levelDirectoryInput, out int level) && Fields.Read(_numberOfStepsInput, out int steps))
            Message.Content = LevelsManager.instance.SaveCurMeshState(level, steps);
    }

    protected override void OnUpdate()
    {
        if (!isCut || !Input.WasPressed(Key.MouseLeft) || Pointers.IsOverUi())
            return;

        Cut(Camera.Main!.RayThrough(Input.Pointer));
        Tweens.CallLater(0.1f, () => SetCutting(false)).For(this); // this press does nothing else
    }

    protected override void OnDestroy()
    {
        RuvoGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        base.OnDestroy();
    }

    private void SetCutting(bool on)
    {
        isCut = on;
        GameController.instance.isControllable = !on;
    }

    private static void Cut(in Ray ray)
    {
        var (origin, direction) = (ray.Origin, Vector3.Normalize(ray.Direction));
        foreach (var rope in RopeManager.instance.ropes.Values)
            foreach (var point in rope.body.Positions)
                if (Vector3.Cross(point - origin, direction).Length() < Reach)
                {
                    RopeManager.instance.RemoveRope(rope.ID);
                    RopeManager.instance.RestPosition();
                    return;
                }

        if (Physics3D.CastRay(origin, direction) is { } hit && hit.Collider.Find<PlugPlace>(In.Parents) is var place && place != null)
            PlugPlacesManager.instance.RemovePlugPlace(place.ID);
    }

    private void ShowLevel(int level) => _levelDirectoryInput.Content = level.ToString();
}
