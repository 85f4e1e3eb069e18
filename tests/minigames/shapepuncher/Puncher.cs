using System.Numerics;
using Engine;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

/// <summary>Plays by finger.</summary>
internal sealed class Puncher(PlayedLevel game)
{
    private static readonly Vector2 board = new(360, 350);

    public int Health => PlayerMgr.Instance.ItemView.Blood;

    public void Start(bool takesGift = false)
    {
        game.Run(0.5f);
        if (takesGift)
        {
            game.Game.Fail(); // gifts are for who has lost
            game.Game.Reset();
            game.Load().Run(0.5f);
            game.Results.Clear();
            game.Tap("ShapePuncher(Clone)/Screen/Main/Gifts/IncreasingGloves");
            game.Tap("ShapePuncher(Clone)/Screen/Main/Gifts/Invulnerability"); // there is only one
            Assert.Equal(20, PlayerMgr.Instance.ItemView.Damage);
        }

        game.Tap("ShapePuncher(Clone)/Screen/Main/Start");
        game.Run(0.5f);
    }

    /// <summary>One stroke, and then he does what he does by himself.</summary>
    public void StandStill(float seconds)
    {
        game.Draw(board, board + new Vector2(0, 30));
        game.RunToEnd(seconds);
    }

    /// <summary>Looks at who is there, and draws what suits him.</summary>
    public void Think(float seconds, float pause = 0.4f)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null; game.Run(pause))
        {
            var boxer = PlayerMgr.Instance.ItemView;
            if (boxer.IsAlive && boxer.controller.IsStanding && !boxer.skillProxy.Stars.Active)
                Answer(boxer.Body);
        }
    }

    private void Answer(Vector3 place)
    {
        var foes = EnemyMgr.Instance.EnemyItemViewList.FindAll(foe => foe.IsAlive);
        var near = foes.FindAll(foe => Distance(foe, place) < 3);
        var boss = foes.Find(static foe => foe.weaponType == EnemyWeaponType.DoubleAxe);
        var inRing = foes.FindAll(static foe => !IsAfloat(foe));
        if (inRing.Count > 0 && IsAtRim(place))
            Dash(-place);
        else if (near.Exists(static foe => foe.weaponType == EnemyWeaponType.Shield))
            DrawShape(3);
        else if (near.Count(foe => foe != boss) > 1)
            DrawShape(24);
        else if (near.Find(foe => foe != boss) is var only && only != null)
            Dash(only.Body - place);
        else if (boss != null && inRing.Count == 1)
            Lure(boss, place);
        else if (inRing.Where(foe => foe != boss).MinBy(foe => Distance(foe, place)) is var next && next != null)
            Dash(next.Body - place);
        else if (foes.Exists(foe => IsAfloat(foe) && Distance(foe, place) < 6))
            DrawShape(-3);
        else if (foes.Count > 0)
            Dash(foes[0].Body - place);
    }

    /// <summary>The boss follows him, and the hammer hangs between them.</summary>
    private void Lure(EnemyItemView boss, Vector3 place)
    {
        if (!Scene.Get<SwingTrap>().IsSwinging)
            Dash(Scene.Get<TrapButton>().Transform.Position - place, 200);
        else if (Distance(boss, place) < 4)
            Dash(new Vector3(0, 0, place.Z < 2 ? 6.5f : -4.6f) - place, 300);
    }

    /// <summary>Draws the same shape whenever a foe is near, and else dashes at the nearest.</summary>
    /// <param name="corners">None if he only dashes.</param>
    public void Repeat(int corners, float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null; game.Run(0.4f))
        {
            var place = PlayerMgr.Instance.ItemView.Body;
            var foe = EnemyMgr.Instance.GetNearEnemy(place);
            if (foe == null)
                continue;

            if (corners != 0 && Distance(foe, place) < 3)
                DrawShape(corners);
            else
                Dash(foe.Body - place);
        }
    }

    /// <summary>Where there are no ropes, a blow would throw him into the lake.</summary>
    private static bool IsAtRim(Vector3 place) => place.Z < -4.5f || (Arena.Instance.Half.X < 5 && (MathF.Abs(place.X) > 2.8f || place.Z > 6));

    private void Dash(Vector3 way, float length = 120) => game.Draw(board, board + (Vector2.Normalize(new Vector2(way.X, way.Z * 0.69f)) * length));

    /// <param name="corners">Of a regular shape; less than none if it stands on its head.</param>
    private void DrawShape(int corners) =>
        game.Draw([.. Enumerable.Range(0, Math.Abs(corners) + 1).Select(i => board + (90 * new Vector2(MathF.Sin(i * MathF.Tau / corners), MathF.Cos(i * MathF.Tau / corners) * Math.Sign(corners))))]);

    /// <summary>No fist reaches him.</summary>
    private static bool IsAfloat(EnemyItemView foe) => foe.Body.Z > 9;

    private static float Distance(EnemyItemView foe, Vector3 place) => ((foe.Body - place) with { Y = 0 }).Length();
}
