/// <summary>As <see cref="GameLuaBehaviour"/>, with one list of named objects, and global functions of its own.</summary>
public sealed class GameLuaBehaviour_New : NamedObjectsBehaviour<GameLuaObjectData>
{
    /// <summary>Calls the global functions "Vesk_Perfect_Base_New_…", not those of a bound table.</summary>
    public bool isStaticType = true;

    private protected override string? GlobalPrefix => isStaticType ? "Vesk_Perfect_Base_New_" : null;

    public override void Awake()
    {
        if (!isInit)
            objDic = CopyObjects();
        isInit = true;
        base.Awake();
    }

    public new void OnDestroy() => TellLife(Moment.OnDestroy);

    private protected override void CallLife(Moment moment) => Call(moment);
}
