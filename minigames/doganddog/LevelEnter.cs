using System.Globalization;
using System.Numerics;
using Engine;

namespace DogAndDog;

/// <summary>Marks a hole in the ice, and says who sits in it.</summary>
public sealed class HoleUnitData : Component
{
    /// <summary>The pair.</summary>
    public int MatchNumberID;

    /// <summary>Which of the two.</summary>
    public int MaleID;
}

/// <summary>Builds a level, and knows who has found a friend.</summary>
public sealed class LevelEnter : Component
{
    private const float HoleRadius = 1.2f;

    public SceneObject PetHead = null!;

    /// <summary>The faces: pair, partner, and whether it is glad, as in "1_0_1".</summary>
    public List<Texture> PetHeadTex = [];

    public List<SoundClip> sounds = [];
    public SceneObject Hearts = null!;
    public SceneObject Snowfall = null!;

    private readonly List<SceneObject> allInstaceObj = [];
    private readonly List<PetController> MatchList = [];
    private SceneObject tempGlacierpreObj = null!;
    private SceneObject tempHolepreObj = null!;
    private DragToStamp digger = null!;
    private KeepInView view = null!;
    private (Vector3 Center, Vector3 Size) whole;

    public int CurLevel { get; private set; } = 1;

    /// <summary>How many pets there are. All have to find their friends.</summary>
    public int CurMatchCondition { get; private set; }

    public bool IsWinner { get; private set; }

    /// <summary>Until the level is decided.</summary>
    public bool IsCanOperiation { get; private set; } = true;

    public UIManager UIManager { get; private set; } = null!;

    public SoundMgr SoundMgr { get; private set; } = null!;

    public void Init(int levelId)
    {
        CurLevel = levelId;
        UIManager = Object.FindChild("UICanvas")!.Get<UIManager>();
        var camera = Object.FindChild("Camera_Root/Main_Camera")!;
        SoundMgr = camera.Get<SoundMgr>();
        digger = camera.Get<DragToStamp>();
        view = camera.Get<KeepInView>();
        whole = (view.Center, view.Size);
    }

    /// <summary>Builds the level out of two templates, and does so again whenever it starts over.</summary>
    public void Build(SceneObject ice, SceneObject holes)
    {
        (tempGlacierpreObj, tempHolepreObj) = (ice, holes);
        OnLoadGlacierPreObj(Scene.Create(ice));
        OnLoadHolePreObj(Scene.Create(holes));
    }

    public void OnLoadGlacierPreObj(SceneObject ice)
    {
        allInstaceObj.Clear();
        digger.ForgetHoles();
        SetSceneObjectInfo(ice, scaleToOne: false);
        allInstaceObj.Add(ice);
    }

    public void OnLoadHolePreObj(SceneObject holes)
    {
        SetSceneObjectInfo(holes, scaleToOne: true);
        allInstaceObj.Add(holes);
        CurMatchCondition = holes.Children.Count;
        foreach (var hole in holes.Children)
        {
            digger.StampHole(new Vector2(hole.Transform.Position.X, hole.Transform.Position.Y), HoleRadius);
            PutPet(hole);
        }

        if (CurLevel == 1)
            UIManager.PlayGuideAni();
        else
            UIManager.StopGuildAni();
        UIManager.ResetWinAndFailObj();
    }

    /// <summary>A pet has met its friend. Both tell it, one after the other.</summary>
    public void MatchReceiver(PetController pet)
    {
        SetFace(pet, pet.Object.Name[..^1] + "1");
        MatchList.Add(pet);
        if (MatchList.Count % 2 == 0)
            allInstaceObj.Add(Scene.Create(Hearts, (MatchList[^2].Transform.Position + pet.Transform.Position) / 2, Quaternion.Identity, Object));
        if (MatchList.Count >= CurMatchCondition)
            Findish();
    }

    internal void Upset(PetController pet) => SetFace(pet, pet.Object.Name[..^1] + "2");

    /// <summary>A pet has met a stranger, or thorns.</summary>
    public void MatchError()
    {
        PlaySoundByName("error");
        Fail();
    }

    public void Findish() => UxelDogAndDogEnter.Instance.Findish();

    public void Fail() => UxelDogAndDogEnter.Instance.Fail();

    public void GameReset() => UxelDogAndDogEnter.Instance.Reset();

    public void Pause() => UxelDogAndDogEnter.Instance.Pause();

    public void Resume() => UxelDogAndDogEnter.Instance.Resume();

    public void Quit() => UxelDogAndDogEnter.Instance.Close();

    public void GameFinsihAdpter()
    {
        (IsWinner, IsCanOperiation) = (true, false);
        PlaySoundByName("pass");
        foreach (var pet in MatchList)
            pet.Hop();
        ReSetData();
        Snowfall.Active = true;
        UIManager.ShowResult(won: true);
    }

    public void GameFailAdpter()
    {
        ReSetData();
        IsCanOperiation = false;
        UIManager.ShowResult(won: false);
    }

    public void GameResetAdpter()
    {
        ReSetData();
        (IsWinner, IsCanOperiation) = (false, true);
        Snowfall.Active = false;
        Tweens.Kill(view);
        (view.Center, view.Size) = whole;
        foreach (var made in allInstaceObj)
            made.DestroyNow();
        Build(tempGlacierpreObj, tempHolepreObj);
    }

    public void ReSetData() => MatchList.Clear();

    /// <summary>Plays all sounds of that name, which is in small letters.</summary>
    public void PlaySoundByName(string name)
    {
        foreach (var sound in sounds)
            if (sound.Name.ToLowerInvariant() == name)
                SoundMgr.PlaySound(sound);
    }

    /// <summary>Brings an object into the level.</summary>
    public void SetSceneObjectInfo(SceneObject placed, bool scaleToOne)
    {
        placed.SetParent(Object, keepWorldPose: false);
        placed.Transform.LocalPosition = Vector3.Zero;
        if (scaleToOne)
            placed.Transform.LocalScale = Vector3.One;
        placed.Active = true;
    }

    /// <summary>Lets the player see closely what has gone wrong.</summary>
    internal void LookAt(Vector3 place) =>
        Tweens.Number(0, 0.35f, 0.35f, part => (view.Center, view.Size) = (Vector3.Lerp(whole.Center, place, part), whole.Size * (1 - part))).Ease(Ease.OutCubic).Id(view).For(this);

    private void PutPet(SceneObject hole)
    {
        var made = Scene.Create(PetHead, hole);
        var pet = made.Find<PetController>();
        if (pet == null)
        {
            made.Destroy();
            return;
        }

        var data = hole.Get<HoleUnitData>();
        made.Name = string.Create(CultureInfo.InvariantCulture, $"{data.MatchNumberID}_{data.MaleID}_0");
        pet.levelEnter = this;
        SetFace(pet, made.Name);
    }

    private void SetFace(PetController pet, string name)
    {
        foreach (var face in PetHeadTex)
            if (Assets.NameOf(face) == name)
                pet.SetSprite(face);
    }
}

/// <summary>Plays one effect at a time.</summary>
public sealed class SoundMgr : Component
{
    private SoundSource m_AudioSource = null!;

    public void PlaySound(SoundClip clip)
    {
        m_AudioSource.Clip = clip;
        m_AudioSource.Play();
    }

    protected override void OnCreate() => m_AudioSource = Get<SoundSource>();
}
