using System.Numerics;
using Engine;
using Vesk.HeroDuel;

namespace MiniGames.Tests.HeroWar;

/// <summary>Plays by finger, with a plan: all camps go for the same one, and then for the next.</summary>
internal sealed class Player(PlayedLevel game)
{
    private readonly List<Camp> camps = Scene.FindAll<TextMesh>().ConvertAll(static text => new Camp(text));

    private enum Side
    {
        Own,
        Foe,
        Neutral,
    }

    /// <param name="pause">Seconds between two moves.</param>
    public void Play(float pause, float patience)
    {
        for (var end = Time.Now + patience; game.Won == null && Time.Now < end; game.Run(pause))
            Move();
    }

    private void Move()
    {
        foreach (var camp in camps)
            camp.FindRoads(camps);
        var own = camps.Where(static camp => camp.Side == Side.Own).OrderByDescending(static camp => camp.Number).ToList();
        foreach (var camp in own.Where(static camp => camp.Reach.Count == 0))
            camp.Reach.AddRange(FindReach(camp));

        var focus = camps.Where(camp => camp.Side != Side.Own && own.Exists(other => other.Reach.Contains(camp))).MaxBy(goal => Judge(goal, own));
        if (focus == null)
            return;

        if (own.Find(camp => camp.Reach.Contains(focus) && !camp.Roads.Contains(focus)) is { } fighter)
        {
            if (fighter.Roads.Count >= fighter.MostRoads)
                Cut(fighter, fighter.Roads[0]);
            Draw(fighter, focus);
            return;
        }

        // Who has a road left strikes somebody else, or helps.
        foreach (var camp in own.Where(static camp => camp.Roads.Count < camp.MostRoads))
        {
            if (camp.Reach.Where(goal => !camp.Roads.Contains(goal) && !(goal.Side == Side.Own && goal.Roads.Contains(camp))).MinBy(goal => Cost(camp, goal)) is not { } goal)
                continue;
            Draw(camp, goal);
            return;
        }
    }

    /// <summary>Weak ones are good to take, those that many can reach, and those that are struck already.</summary>
    private static float Judge(Camp goal, List<Camp> own) =>
        own.Where(camp => camp.Reach.Contains(goal)).Sum(camp => 8 - (Vector3.Distance(camp.Place, goal.Place) / 2) + (camp.Roads.Contains(goal) ? 6 : 0)) - goal.Number;

    private static float Cost(Camp from, Camp goal) => Vector3.Distance(from.Place, goal.Place) + (goal.Side == Side.Own ? 20 + (goal.Number / 3f) : goal.Number);

    private void Draw(Camp from, Camp to) => game.Draw(PlayedLevel.PointOf(from.Place), PlayedLevel.PointOf(to.Place));

    /// <summary>The camps that glow while the finger is on another one.</summary>
    private List<Camp> FindReach(Camp from)
    {
        game.Press(PlayedLevel.PointOf(from.Place));
        var reach = camps.FindAll(static camp => camp.IsGlowing);
        game.Release();
        return reach;
    }

    private void Cut(Camp from, Camp to)
    {
        var way = Vector3.Normalize(to.Place - from.Place);
        var (middle, aside) = ((from.Place + to.Place) / 2, new Vector3(way.Z, 0, -way.X) * 0.5f);
        game.Draw(PlayedLevel.PointOf(middle - aside), PlayedLevel.PointOf(middle + aside));
    }

    private sealed class Camp(TextMesh text)
    {
        private readonly SceneObject camp = text.Object.Parent!.Parent!;

        public List<Camp> Roads { get; } = [];

        public List<Camp> Reach { get; } = [];

        public void FindRoads(List<Camp> camps)
        {
            Roads.Clear();
            foreach (var road in Scene.FindAll<Route>().FindAll(road => road.Object.Name != "Pen" && Vector3.Distance(road.Transform.Position, camp.Transform.Position) < 0.2f))
                Roads.Add(camps.Where(other => other != this).MaxBy(other => Vector3.Dot(road.Transform.Forward, Vector3.Normalize(other.Place - Place)))!);
        }

        public Vector3 Place => camp.Transform.Position + new Vector3(0, 0.3f, 0);

        public int Number => int.Parse(text.Content);

        public int MostRoads => Number >= 20 ? 3 : Number >= 10 ? 2 : 1;

        public bool IsGlowing => camp.FindChild("Glow")!.Active;

        public Side Side => camp.FindChild("Count/Plate")!.Get<SpriteRenderer>().Color is var color && color.R > 0.6f ? Side.Foe : color.R < 0.3f ? Side.Own : Side.Neutral;
    }
}
