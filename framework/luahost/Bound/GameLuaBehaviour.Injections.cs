using Engine;

// The named values of each kind as templates store them, single ones and arrays, and the tables in which scripts find them.
public sealed partial class GameLuaBehaviour
{
    public InjectionTweenAnimation[] TweenAnimationObj = [];
    public InjectionTweenAnimationArray[] TweenAnimationObjAry = [];

    public Injection_object[] obj = [];
    public InjectionArray[] objAry = [];
    [NotStored]
    public Dictionary<string, EngineObject>? objDic;
    [NotStored]
    public Dictionary<string, EngineObject[]>? objDicAry;

    public InjectionSceneObject[] SceneObjectObj = [];
    public InjectionSceneObjectArray[] SceneObjectObjAry = [];
    [NotStored]
    public Dictionary<string, SceneObject>? SceneObjectObjDic;
    [NotStored]
    public Dictionary<string, SceneObject[]>? SceneObjectObjDicAry;

    public InjectionCurve[] CurveObj = [];
    public InjectionCurveArray[] CurveObjAry = [];
    [NotStored]
    public Dictionary<string, Curve>? CurveObjDic;
    [NotStored]
    public Dictionary<string, Curve[]>? CurveObjDicAry;

    public InjectionInputField[] InputFieldObj = [];
    public InjectionInputFieldArray[] InputFieldObjAry = [];
    [NotStored]
    public Dictionary<string, TextInput>? InputFieldObjDic;
    [NotStored]
    public Dictionary<string, TextInput[]>? InputFieldObjDicAry;

    public InjectionTransform[] TransformObj = [];
    public InjectionTransformArray[] TransformObjAry = [];
    [NotStored]
    public Dictionary<string, Transform>? TransformObjDic;
    [NotStored]
    public Dictionary<string, Transform[]>? TransformObjDicAry;

    public InjectionRawImage[] RawImageObj = [];
    public InjectionRawImageArray[] RawImageObjAry = [];
    [NotStored]
    public Dictionary<string, RawImage>? RawImageObjDic;
    [NotStored]
    public Dictionary<string, RawImage[]>? RawImageObjDicAry;

    public InjectionButton[] ButtonObj = [];
    public InjectionButtonArray[] ButtonObjAry = [];
    [NotStored]
    public Dictionary<string, Button>? ButtonObjDic;
    [NotStored]
    public Dictionary<string, Button[]>? ButtonObjDicAry;

    public InjectionTexture2D[] Texture2DObj = [];
    public InjectionTexture2DArray[] Texture2DObjAry = [];
    [NotStored]
    public Dictionary<string, Texture>? Texture2DObjDic;
    [NotStored]
    public Dictionary<string, Texture[]>? Texture2DObjDicAry;

    public InjectionMaterial[] MaterialObj = [];
    public InjectionMaterialArray[] MaterialObjAry = [];
    [NotStored]
    public Dictionary<string, Material>? MaterialObjDic;
    [NotStored]
    public Dictionary<string, Material[]>? MaterialObjDicAry;

    public InjectionTexture[] TextureObj = [];
    public InjectionTextureArray[] TextureObjAry = [];
    [NotStored]
    public Dictionary<string, Texture>? TextureObjDic;
    [NotStored]
    public Dictionary<string, Texture[]>? TextureObjDicAry;

    public Injectionsprite[] spriteObj = [];
    public InjectionspriteArray[] spriteObjAry = [];
    [NotStored]
    public Dictionary<string, Sprite>? spriteObjDic;
    [NotStored]
    public Dictionary<string, Sprite[]>? spriteObjDicAry;

    public InjectionToggle[] ToggleObj = [];
    public InjectionToggleArray[] ToggleObjAry = [];
    [NotStored]
    public Dictionary<string, Toggle>? ToggleObjDic;
    [NotStored]
    public Dictionary<string, Toggle[]>? ToggleObjDicAry;

    public Injectionimage[] imageObj = [];
    public InjectionimageArray[] imageObjAry = [];
    [NotStored]
    public Dictionary<string, Image>? imageObjDic;
    [NotStored]
    public Dictionary<string, Image[]>? imageObjDicAry;

    public InjectionText[] TextObj = [];
    public InjectionTextArray[] TextObjAry = [];
    [NotStored]
    public Dictionary<string, Text>? TextObjDic;
    [NotStored]
    public Dictionary<string, Text[]>? TextObjDicAry;

    public InjectionTextAsset[] TextAssetObj = [];
    public InjectionTextAssetArray[] TextAssetObjAry = [];
    [NotStored]
    public Dictionary<string, TextAsset>? TextAssetObjDic;
    [NotStored]
    public Dictionary<string, TextAsset[]>? TextAssetObjDicAry;

    public InjectionSlider[] SliderObj = [];
    public InjectionSliderArray[] SliderObjAry = [];
    [NotStored]
    public Dictionary<string, Slider>? SliderObjDic;
    [NotStored]
    public Dictionary<string, Slider[]>? SliderObjDicAry;

    public InjectionGameLuaBehaviour[] GameLuaBehaviourObj = [];
    public InjectionGameLuaBehaviourArray[] GameLuaBehaviourObjAry = [];
    [NotStored]
    public Dictionary<string, GameLuaBehaviour>? GameLuaBehaviourObjDic;
    [NotStored]
    public Dictionary<string, GameLuaBehaviour[]>? GameLuaBehaviourObjDicAry;

    public InjectionAudioClip[] AudioClipObj = [];
    public InjectionAudioClipArray[] AudioClipObjAry = [];
    [NotStored]
    public Dictionary<string, SoundClip>? AudioClipObjDic;
    [NotStored]
    public Dictionary<string, SoundClip[]>? AudioClipObjDicAry;

    public Injectionlong[] longObj = [];
    public InjectionlongArray[] longObjAry = [];
    [NotStored]
    public Dictionary<string, Injectionlong>? longObjDic;
    [NotStored]
    public Dictionary<string, InjectionlongArray>? longObjDicAry;

    public Injectionstring[] stringObj = [];
    public InjectionstringArray[] stringObjAry = [];
    [NotStored]
    public Dictionary<string, Injectionstring>? stringObjDic;
    [NotStored]
    public Dictionary<string, InjectionstringArray>? stringObjDicAry;

    public Injectiondouble[] doubleObj = [];
    public InjectiondoubleArray[] doubleObjAry = [];
    [NotStored]
    public Dictionary<string, Injectiondouble>? doubleObjDic;
    [NotStored]
    public Dictionary<string, InjectiondoubleArray>? doubleObjDicAry;

    public InjectionAnimator[] animatorObj = [];
    public InjectionAnimatorArray[] animatorObjAry = [];
    [NotStored]
    public Dictionary<string, Animator>? animatorObjDic;
    [NotStored]
    public Dictionary<string, Animator[]>? animatorObjAryDicAry;

    public InjectionDropdown[] DropdownObj = [];
    public InjectionDropdownArray[] DropdownObjAry = [];
    [NotStored]
    public Dictionary<string, Dropdown>? DropdownObjDic;
    [NotStored]
    public Dictionary<string, Dropdown[]>? DropdownObjAryDicAry;

    /// <summary>Ends with an error at a name that is there twice, and at a list that is missing. What has been filled by then can be used.</summary>
    private void FillTables()
    {
        Fill(obj, objAry, out objDic, out objDicAry);
        FillRecords(longObj, longObjAry, out longObjDic, out longObjDicAry);
        FillRecords(stringObj, stringObjAry, out stringObjDic, out stringObjDicAry);
        FillRecords(doubleObj, doubleObjAry, out doubleObjDic, out doubleObjDicAry);
        Fill(animatorObj, animatorObjAry, out animatorObjDic, out animatorObjAryDicAry);
        Fill(DropdownObj, DropdownObjAry, out DropdownObjDic, out DropdownObjAryDicAry);
        Fill(spriteObj, spriteObjAry, out spriteObjDic, out spriteObjDicAry);
        Fill(Texture2DObj, Texture2DObjAry, out Texture2DObjDic, out Texture2DObjDicAry);
        Fill(TextureObj, TextureObjAry, out TextureObjDic, out TextureObjDicAry);
        Fill(MaterialObj, MaterialObjAry, out MaterialObjDic, out MaterialObjDicAry);
        Fill(imageObj, imageObjAry, out imageObjDic, out imageObjDicAry);
        Fill(TextObj, TextObjAry, out TextObjDic, out TextObjDicAry);
        Fill(TextAssetObj, TextAssetObjAry, out TextAssetObjDic, out TextAssetObjDicAry);
        Fill(SliderObj, SliderObjAry, out SliderObjDic, out SliderObjDicAry);
        Fill(GameLuaBehaviourObj, GameLuaBehaviourObjAry, out GameLuaBehaviourObjDic, out GameLuaBehaviourObjDicAry);
        Fill(SceneObjectObj, SceneObjectObjAry, out SceneObjectObjDic, out SceneObjectObjDicAry);
        Fill(TransformObj, TransformObjAry, out TransformObjDic, out TransformObjDicAry);
        Fill(AudioClipObj, AudioClipObjAry, out AudioClipObjDic, out AudioClipObjDicAry);
        Fill(RawImageObj, RawImageObjAry, out RawImageObjDic, out RawImageObjDicAry);
        Fill(ButtonObj, ButtonObjAry, out ButtonObjDic, out ButtonObjDicAry);
        Fill(ToggleObj, ToggleObjAry, out ToggleObjDic, out ToggleObjDicAry);
        Fill(InputFieldObj, InputFieldObjAry, out InputFieldObjDic, out InputFieldObjDicAry);
        Fill(CurveObj, CurveObjAry, out CurveObjDic, out CurveObjDicAry);
    }
}
