using Engine;
using ThiefBoard;

namespace DuZhuTa;

/// <summary>Guards with barriers surround a thief before he gets to an exit.</summary>
public sealed class DuZhuTaEnter : BoardEnter<DuZhuTaEnter>
{
    public DuZhuTaEnter() => (strLevel, strstr) = ("Level: ", "Help the police catch the theif！");

    public override string gameType => "25";

    protected override string Folder => "duzhuta";

    /// <summary>While the thief runs away, the level is lost already, and the host has to wait for it.</summary>
    public override void Fail()
    {
        if (!IsEscaping)
            base.Fail();
    }

    private static bool IsEscaping => GameManager.Instance is GameManager { isFail: true, IsDestroyed: false };

    protected override IEnumerator<Wait> Build(int level)
    {
        var field = Load<SceneObject>($"casualgame/duzhuta/template/levelcomponents/level{level}.template");
        yield return field;
        Start(level, field.Asset);
    }

    protected override bool ResetLevel() => IsEscaping;
}
