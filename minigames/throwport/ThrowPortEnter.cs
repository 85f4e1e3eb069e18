using System.Numerics;
using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace ThrowPort;

/// <summary>The player throws a weapon, jumps to where it is, in mid-air, and throws again until nobody is left.</summary>
public sealed class ThrowPortEnter : MiniGameEntry<ThrowPortEnter>
{
    /// <summary>Swipe, jump, hit: the numbers of the texts that help in the first levels.</summary>
    public const int tips1 = 25100001, tips2 = 25100002, tips3 = 25100003;

    private const float Gravity = 2; // throws are long and slow

    /// <summary>The same as <see cref="MiniGameEntry{T}.effectVolume"/>, for hosts that know it by this name.</summary>
    public static float soundVolume { get => effectVolume; set => effectVolume = value; }

    /// <summary>Whether it is neither paused nor over.</summary>
    internal bool IsPlaying => State() == GAME_STATE.PLAYING;

    /// <summary>The player gives up.</summary>
    public override void Fail()
    {
        if (State() is GAME_STATE.NONE or GAME_STATE.FINISH)
            return;

        EventCenter.Broadcast(MyEventType.GameOver);
        if (gameObj != null)
            GameManager.Instance.BackToNormalScale();
        base.Fail();
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        var levelBase = Load<SceneObject>("casualgame/throwport/template/npc/levelbase.template");
        var texts = Load<TextAsset>(TinyLang.GetAbPath("throwport"));
        yield return levelBase;
        yield return texts;
        var place = Load<SceneObject>(levelBase.Asset.Get<GameManager>().PathOf(level));
        yield return place;

        ReadTexts(texts);
        SetPhysics();
        CreateRoot(levelBase.Asset).Get<GameManager>().Init(level, place.Asset);
    }

    private static void SetPhysics()
    {
        Physics3D.Gravity = new Vector3(0, -Gravity, 0);
        foreach (var (a, b) in LayerIds.Apart)
            Layers.Collisions3D[a, b] = false;
    }
}

internal static class LayerIds
{
    public const int Player = 12;
    public const int PlayerRagdoll = 13;
    public const int Weapon = 14;
    public const int Enemy = 15;
    public const int Ground = 16;
    public const int EnemyWeapon = 17;

    public static readonly (int, int)[] Apart =
    [
        (PlayerRagdoll, Player), (PlayerRagdoll, PlayerRagdoll), (PlayerRagdoll, Weapon), (PlayerRagdoll, Enemy), (Enemy, Enemy),
        (EnemyWeapon, EnemyWeapon), (EnemyWeapon, Enemy), (EnemyWeapon, PlayerRagdoll),
    ];
}
