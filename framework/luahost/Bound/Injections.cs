using Engine;

// What authors give to the scripts of an object: named values of each kind, one or several under a name.

public abstract class Injection
{
    public string name = "";
}

public abstract class Injection<T> : Injection
{
    public T value = default!;
}

public sealed class Injection_object : Injection<EngineObject>;

public sealed class InjectionArray : Injection<EngineObject[]>;

public sealed class InjectionSceneObject : Injection<SceneObject>;

public sealed class InjectionSceneObjectArray : Injection<SceneObject[]>;

public sealed class InjectionCurve : Injection<Curve>;

public sealed class InjectionCurveArray : Injection<Curve[]>;

public sealed class InjectionInputField : Injection<TextInput>;

public sealed class InjectionInputFieldArray : Injection<TextInput[]>;

public sealed class InjectionTransform : Injection<Transform>;

public sealed class InjectionTransformArray : Injection<Transform[]>;

public sealed class InjectionRawImage : Injection<RawImage>;

public sealed class InjectionRawImageArray : Injection<RawImage[]>;

public sealed class InjectionButton : Injection<Button>;

public sealed class InjectionButtonArray : Injection<Button[]>;

public sealed class InjectionTexture2D : Injection<Texture>;

public sealed class InjectionTexture2DArray : Injection<Texture[]>;

public sealed class InjectionMaterial : Injection<Material>;

public sealed class InjectionMaterialArray : Injection<Material[]>;

public sealed class InjectionTexture : Injection<Texture>;

public sealed class InjectionTextureArray : Injection<Texture[]>;

public sealed class Injectionsprite : Injection<Sprite>;

public sealed class InjectionspriteArray : Injection<Sprite[]>;

public sealed class InjectionToggle : Injection<Toggle>;

public sealed class InjectionToggleArray : Injection<Toggle[]>;

public sealed class Injectionimage : Injection<Image>;

public sealed class InjectionimageArray : Injection<Image[]>;

public sealed class InjectionText : Injection<Text>;

public sealed class InjectionTextArray : Injection<Text[]>;

public sealed class InjectionTextAsset : Injection<TextAsset>;

public sealed class InjectionTextAssetArray : Injection<TextAsset[]>;

public sealed class InjectionSlider : Injection<Slider>;

public sealed class InjectionSliderArray : Injection<Slider[]>;

public sealed class InjectionGameLuaBehaviour : Injection<GameLuaBehaviour>;

public sealed class InjectionGameLuaBehaviourArray : Injection<GameLuaBehaviour[]>;

public sealed class InjectionAudioClip : Injection<SoundClip>;

public sealed class InjectionAudioClipArray : Injection<SoundClip[]>;

public sealed class Injectionlong : Injection<long>;

public sealed class InjectionlongArray : Injection<long[]>;

public sealed class Injectionstring : Injection<string>;

public sealed class InjectionstringArray : Injection<string[]>;

public sealed class Injectiondouble : Injection<double>;

public sealed class InjectiondoubleArray : Injection<double[]>;

public sealed class InjectionAnimator : Injection<Animator>;

public sealed class InjectionAnimatorArray : Injection<Animator[]>;

public sealed class InjectionDropdown : Injection<Dropdown>;

public sealed class InjectionDropdownArray : Injection<Dropdown[]>;

public sealed class InjectionTweenAnimation : Injection;

public sealed class InjectionTweenAnimationArray : Injection;
