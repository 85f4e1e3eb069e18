using System.Numerics;
using Engine;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

/// <summary>Plays by finger: dashes at the nearest foe and, if he knows how, draws a circle when several are near.</summary>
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

    public void Play(float seconds, bool whirls, float pause = 0.5f)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null; game.Run(pause))
        {
            var boxer = PlayerMgr.Instance.ItemView;
            var foe = EnemyMgr.Instance.GetNearEnemy(boxer.Body);
            if (foe == null || !boxer.IsAlive || !boxer.controller.IsStanding)
                continue;

            if (foe.weaponType == EnemyWeaponType.DoubleAxe && !Scene.Get<SwingTrap>().IsSwinging)
            {
                Dash(Scene.Get<TrapButton>().Transform.Position - boxer.Body, 200);
                continue;
            }

            var way = foe.Body - boxer.Body;
            if (IsAtRim(boxer.Body))
            {
                Dash(-boxer.Body);
                continue;
            }

            if (foe.weaponType == EnemyWeaponType.DoubleAxe && way.Length() < 4)
            {
                Dash(new Vector3(0, 0, boxer.Body.Z < 2 ? 6.5f : -4.6f) - boxer.Body, 300); // to the other side of the hammer
                continue;
            }

            var near = 0;
            EnemyMgr.Instance.ForEachNear(boxer.Body, 3, _ => near++);
            if (whirls && (near > 1 || (near == 1 && foe.weaponType == EnemyWeaponType.Shield)))
            {
                DrawCircle();
                continue;
            }

            Dash(way);
        }
    }

    /// <summary>Draws nothing but circles.</summary>
    public void Whirl(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null; game.Run(0.4f))
            DrawCircle();
    }

    /// <summary>Where there are no ropes, a blow would throw him into the lake.</summary>
    private static bool IsAtRim(Vector3 place) => place.Z < -4.5f || (Arena.Instance.Half.X < 5 && (MathF.Abs(place.X) > 2.8f || place.Z > 6));

    private void Dash(Vector3 way, float length = 120) => game.Draw(board, board + (Vector2.Normalize(new Vector2(way.X, way.Z * 0.69f)) * length));

    private void DrawCircle() =>
        game.Draw([.. Enumerable.Range(0, 25).Select(static i => board + (90 * new Vector2(MathF.Sin(i * MathF.Tau / 24), MathF.Cos(i * MathF.Tau / 24))))]);
}
