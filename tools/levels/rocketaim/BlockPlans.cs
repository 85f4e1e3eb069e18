namespace Levels;

/// <summary>The later levels of Bazooka Blocks, one after another.</summary>
internal static class BlockPlans
{
    public const int First = 12;

    public static readonly (string About, string Place, Action<BlockPlan> Build)[] All =
    [
        ("A house, with one below and one under the roof.", "beach", static plan =>
        {
            House(plan, 2.1f, 0);
            plan.Foes((2.1f, 0), (2.1f, 3.2f));
        }),
        ("A train: the driver, one on his roof, and one behind.", "playroom", static plan =>
        {
            foreach (var x in (float[])[0.1f, 1.5f, 3, 4.2f])
                plan.Stone(x, 0, 0.7f, 0.6f);
            var engine = plan.Wood("rose", 0.8f, 0.6f, 2.2f, 1.1f);
            plan.Wood("sun", -0.1f, engine, 0.4f, 1);
            var wagon = plan.Wood("aqua", 3.6f, 0.6f, 2, 0.5f);
            plan.Foes((1.2f, engine), (3.8f, wagon), (1.2f, plan.Table("aqua", "tang", 1.2f, engine, 1.9f, 2.5f)));
        }),
        ("Down into the chimney.", "hall", static plan =>
        {
            plan.Rock(0.9f, 0, 0.5f, 4.4f);
            plan.Rock(2.7f, 0, 0.5f, 3.8f);
            plan.Foes((1.8f, 0), (3.9f, plan.Pile(3.9f, 0, "sun")));
        }),
        ("They stand on both sides of him.", "beach", static plan =>
        {
            plan.Stand(0, 0);
            plan.Foes((-3.6f, plan.Pile(-3.6f, 0, "tang", "sun")), (3.6f, plan.Pile(3.6f, 0, "leaf", "rose", "aqua")));
        }),
        ("A seesaw: who sits high, falls deep.", "playroom", static plan =>
        {
            var plank = plan.Wood("sun", 1.9f, plan.Rock(1.9f, 0, 0.5f, 3.9f), 4.4f, 0.35f);
            plan.Weight(3.4f, plank + 1.6f);
            plan.Foes((0.2f, plank), (3.4f, 0), (0.7f, 0));
        }),
        ("Dominoes.", "hall", static plan =>
        {
            foreach (var (x, paint) in ((float, string)[])[(-0.9f, "rose"), (0.3f, "tang"), (1.5f, "sun")])
                plan.Wood(paint, x, 0, 0.45f, 2.7f);
            plan.Rock(4.4f, 0, 0.5f, 3.4f);
            plan.Foes((2.9f, 0), (3.8f, plan.Rock(3.6f, 3.4f, 2.2f, 0.45f)));
        }),
        ("A ship with a crow's nest.", "beach", static plan =>
        {
            plan.Wood("tang", 1.9f, 0, 3, 0.6f);
            var deck = plan.Wood("rose", 1.9f, 0.6f, 4.6f, 0.7f);
            plan.Foes((0.6f, deck), (3.3f, deck), (1.95f, plan.Wood("sun", 1.95f, plan.Wood("leaf", 1.95f, deck, 0.4f, 3.6f), 1.3f, 0.35f)));
        }),
        ("From a tower down into two pits.", "hall", static plan =>
        {
            plan.Stand(-2.92f, plan.Rock(-2.92f, 0, 1.4f, 5));
            plan.Rock(0.1f, 0, 0.5f, 2.8f);
            plan.Rock(2.2f, 0, 0.5f, 2.8f);
            plan.Rock(4.3f, 0, 0.5f, 2.8f);
            plan.Foes((1.15f, 0), (3.25f, 0));
        }),
        ("A robot carries three of them.", "playroom", static plan =>
        {
            plan.Wood("aqua", 1.4f, 0, 0.6f, 1.8f);
            plan.Wood("aqua", 2.8f, 0, 0.6f, 1.8f);
            var arms = plan.Wood("tang", 2.1f, plan.Wood("sun", 2.1f, 1.8f, 2, 1.7f), 4.6f, 0.45f);
            plan.Foes((0.3f, arms), (3.9f, arms), (2.1f, plan.Wood("aqua", 2.1f, arms, 1.2f, 1.1f)));
        }),
        ("New men, and he comes from the other side: a bridge on two piles.", "hall", static plan =>
        {
            plan.Stand(2.92f, 0);
            plan.Pile(0.1f, 0, "rose", "sun");
            var bridge = plan.Wood("tang", -1.8f, plan.Pile(-3.7f, 0, "sun", "rose"), 4.9f, 0.4f);
            plan.Foes((-2.7f, bridge), (-0.9f, bridge), (-1.8f, 0));
        }),
        ("Over the wall, and back off the jelly.", "beach", static plan =>
        {
            plan.Rock(0.6f, 0, 0.7f, 3);
            plan.Rock(0.8f, 3, 1.1f, 0.5f);
            plan.Jelly(4.3f, 0, 0.7f, 8.5f);
            plan.Foes((1.9f, 0), (3.3f, plan.Pile(3.3f, 0, "sun")));
        }),
        ("Powder on a shelf above their heads.", "playroom", static plan =>
        {
            var shelf = plan.Table("leaf", "sun", 2.2f, 0, 4.4f, 2.4f);
            foreach (var x in (float[])[0.9f, 2.2f, 3.5f])
                plan.Keg(x, shelf);
            plan.Foes((0.9f, 0), (2.2f, 0), (3.5f, 0));
        }),
        ("Two wells, two weights.", "beach", static plan =>
        {
            foreach (var x in (float[])[0.5f, 2.6f, 4.7f])
                plan.Rock(x, 0, 0.4f, 5.2f);
            plan.Wood("sun", 2.6f, 5.2f, 0.9f, 0.4f);
            plan.Weight(1.55f, 7);
            plan.Weight(3.65f, 8.6f);
            plan.Foes((1.55f, 0), (3.65f, 0));
        }),
        ("A leaning tower. Where does it fall?", "hall", static plan =>
        {
            var y = 0f;
            for (var i = 0; i < 5; i++)
                y = plan.Wood(i % 2 == 0 ? "sun" : "rose", 0.5f + (0.22f * i), y, 1.5f, 1.2f);
            plan.Foes((1.4f, y), (2.9f, 0), (4, 0));
        }),
        ("He stands in the pit this time, between two walls.", "playroom", static plan =>
        {
            plan.Stand(0, 0);
            plan.Rock(-1.7f, 0, 0.5f, 3.4f);
            plan.Rock(1.7f, 0, 0.5f, 3.4f);
            var table = plan.Table("tang", "aqua", 3.4f, 0, 2.3f, 2.9f);
            plan.Foes((-3.3f, 0), (2.7f, table), (3.9f, table));
        }),
        ("An arch with one above and two below.", "beach", static plan =>
        {
            plan.Wood("leaf", 0.5f, 0, 0.6f, 4.2f);
            plan.Wood("leaf", 3.7f, 0, 0.6f, 4.2f);
            var top = plan.Stone(2.1f, 4.2f, 4.1f, 0.7f);
            plan.Foes((1.5f, 0), (2.7f, 0), (2.1f, plan.Pile(2.1f, top, "tang")));
        }),
        ("Below the rocks: only a flat shot gets through.", "hall", static plan =>
        {
            plan.Rock(0.4f, 4.6f, 0.8f, 14);
            plan.Rock(2.1f, 6, 0.8f, 14);
            plan.Rock(3.8f, 7.2f, 0.8f, 14);
            plan.Foes((0.6f, 0), (2.3f, plan.Pile(2.3f, 0, "leaf")), (4, plan.Pile(4, 0, "rose", "sun")));
        }),
        ("A giraffe with a long neck.", "playroom", static plan =>
        {
            plan.Wood("sun", 2, 0, 0.45f, 2.5f);
            plan.Wood("sun", 3.9f, 0, 0.45f, 2.5f);
            var back = plan.Wood("tang", 2.8f, 2.5f, 3.1f, 1);
            var head = plan.Wood("tang", 1.1f, plan.Wood("sun", 1.6f, back, 0.55f, 3.8f), 1.8f, 0.7f);
            plan.Foes((3.4f, back), (1.2f, head), (3, 0));
        }),
        ("Skittles: the ball only wants a push.", "beach", static plan =>
        {
            plan.Stand(-3.5f, plan.Rock(-3.5f, 0, 1.4f, 3.2f));
            plan.Rock(-1.6f, 0, 0.5f, 2.8f);
            var lane = plan.Rock(0.2f, 2.8f, 4.1f, 0.4f);
            plan.Ball(-1.1f, lane);
            plan.Foes((0.1f, lane), (1, lane), (1.9f, lane), (3.9f, 0));
        }),
        ("New men on three columns, each higher.", "hall", static plan =>
        {
            foreach (var (x, height) in ((float, float)[])[(0.2f, 2), (2.1f, 4.5f), (4, 7)])
                plan.Foes((x, plan.Rock(x, 0, 1.1f, height)));
        }),
        ("He comes from the right, and the house has a cellar of jelly.", "playroom", static plan =>
        {
            plan.Stand(2.92f, 0);
            plan.Jelly(0.4f, 0, 0.7f, 2.6f);
            House(plan, -2.3f, plan.Stone(-2.3f, 0, 3.9f, 1.2f));
            plan.Foes((-2.3f, 1.2f), (-2.3f, 4.4f), (0.4f, 2.6f));
        }),
        ("A seesaw between two walls.", "beach", static plan =>
        {
            plan.Rock(-0.7f, 0, 0.5f, 4.4f);
            plan.Rock(1.9f, 0, 0.5f, 2.8f);
            var plank = plan.Wood("aqua", 1.9f, 2.8f, 4.2f, 0.35f);
            plan.Weight(3.3f, plank + 1.5f);
            plan.Foes((0.5f, plank), (3.3f, 0));
        }),
        ("A pyramid, and the king on top.", "hall", static plan =>
        {
            string[] paints = ["leaf", "sun", "tang", "rose"];
            for (var row = 0; row < 3; row++)
                for (var i = 0; i < 4 - row; i++)
                    if (row != 1 || i != 1)
                        plan.Wood(paints[row], 0.3f + (row * 0.62f) + (i * 1.24f), row * 1.2f, 1.2f, 1.2f);
            plan.Foes((2.15f, 3.6f), (-0.8f, 0), (0.3f, 1.2f));
        }),
        ("A wrecking ball.", "playroom", static plan =>
        {
            plan.Wrecker(4.4f, 8.2f);
            plan.Rock(2.2f, 0, 0.6f, 2.8f);
            var stage = plan.Rock(1.1f, 2.8f, 3, 0.4f);
            plan.Foes((0.2f, stage), (1.9f, stage), (0.1f, 0), (1.2f, 0));
        }),
        ("High up, with a deep well on each side.", "beach", static plan =>
        {
            plan.Stand(0, plan.Rock(0, 0, 1.4f, 4));
            plan.Rock(-2.2f, 0, 0.4f, 3);
            plan.Rock(2.2f, 0, 0.4f, 3);
            plan.Foes((-3.3f, 0), (3.3f, 0), (1.4f, 0));
        }),
        ("Dominoes of stone on a shelf.", "hall", static plan =>
        {
            plan.Stand(-3.6f, 0);
            plan.Rock(-0.4f, 0, 0.5f, 2.8f);
            plan.Rock(2.2f, 0, 0.5f, 2.8f);
            var shelf = plan.Wood("sun", 0.9f, 2.8f, 3.5f, 0.4f);
            plan.Stone(-0.5f, shelf, 0.45f, 2.3f);
            plan.Stone(0.7f, shelf, 0.45f, 2.3f);
            plan.Foes((-1.2f, 0), (1.9f, shelf), (4.1f, 0));
        }),
        ("A dragon guards the powder.", "playroom", static plan =>
        {
            plan.Wood("rose", 1, 0, 0.45f, 2.6f);
            plan.Wood("rose", 4, 0, 0.45f, 2.6f);
            var back = plan.Wood("rose", 2.5f, 2.6f, 3.6f, 0.9f);
            var head = plan.Wood("rose", 0.1f, plan.Wood("rose", 0.9f, back, 0.5f, 1.6f), 2.1f, 0.8f);
            plan.Wood("sun", 1.7f, back - 0.2f, 0.6f, 0.6f, 45);
            plan.Wood("sun", 2.6f, back - 0.2f, 0.6f, 0.6f, 45);
            plan.Keg(1.75f, 0);
            plan.Foes((-0.1f, head), (2.7f, 0), (3.7f, back));
        }),
        ("Below a roof of jelly.", "beach", static plan =>
        {
            plan.Jelly(2.6f, 3.2f, 4, 0.6f);
            plan.Rock(4.4f, 0, 0.5f, 3.2f);
            plan.Stone(0.7f, 0, 0.6f, 1.5f);
            plan.Foes((1.7f, 0), (2.9f, 0), (3.6f, 3.8f));
        }),
        ("The tower shall fall over the wall.", "hall", static plan =>
        {
            plan.Stand(2.8f, 0);
            plan.Wrecker(4.4f, 8.2f, hitsWood: true);
            plan.Rock(-1.1f, 0, 0.5f, 3.4f);
            var tower = plan.Pile(-0.5f, plan.Rock(-0.5f, 0, 1.2f, 2.6f), "tang", "sun", "rose");
            plan.Foes((-0.5f, tower), (-2, 0), (-3.3f, 0), (0.55f, 0));
        }),
        ("New men hold a gate with two towers, and powder in it.", "playroom", static plan =>
        {
            plan.Keg(1.55f, 0);
            plan.Foes((3.8f, plan.Pile(3.8f, 0, "tang", "rose", "tang", "rose")));
            plan.Foes((0.4f, plan.Pile(0.4f, 0, "rose", "tang", "rose", "tang")), (2.1f, plan.Wood("sun", 2.1f, 2.6f, 2.2f, 0.5f)), (2.6f, 0));
        }),
        ("He stands between two seesaws.", "beach", static plan =>
        {
            plan.Stand(0, 0);
            foreach (var side in (float[])[-1, 1])
            {
                plan.Rock(side * 3, 0, 0.9f, 2.7f);
                plan.Foes((side * 3, plan.Wood(side < 0 ? "rose" : "aqua", side * 3, 2.7f, 3.2f, 0.35f)));
            }

            plan.Foes((-1.9f, 0));
        }),
        ("The ball shall go to the powder.", "hall", static plan =>
        {
            plan.Stand(-3.6f, 0);
            plan.Ball(0.3f, plan.Rock(0.2f, 0, 1.8f, 4));
            plan.Rock(4.1f, 3.2f, 0.6f, 14);
            plan.Keg(2.5f, 0);
            plan.Foes((-1.2f, 0), (1.6f, 0), (3.4f, 0), (3.1f, plan.Rock(3.2f, 6.6f, 1.4f, 0.4f)));
        }),
        ("Between falling rocks: low, then high.", "playroom", static plan =>
        {
            plan.Rock(0.2f, 0, 0.6f, 2.6f);
            plan.Rock(2.1f, 5.2f, 0.7f, 14);
            plan.Jelly(4.5f, 0, 0.6f, 7);
            plan.Foes((1.2f, 0), (2.4f, plan.Pile(2.4f, 0, "tang")), (3.6f, plan.Pile(3.6f, 0, "sun", "rose")));
        }),
        ("Scales: who stays alone goes down.", "beach", static plan =>
        {
            var beam = plan.Beam("rose", 1.7f, plan.Rock(1.7f, 0, 0.3f, 5.2f) + 0.2f, 4.4f);
            plan.Foes((0, beam), (3.4f, beam), (0.7f, 0), (4.1f, 0));
        }),
        ("From the right, over a castle wall.", "hall", static plan =>
        {
            plan.Stand(2.92f, 0);
            plan.Rock(0.6f, 0, 0.6f, 3.4f);
            var walk = plan.Table("rose", "sun", -2.2f, 0, 4, 2.8f);
            plan.Foes((-0.9f, walk), (-3.4f, walk), (-2.2f, plan.Pile(-2.2f, walk, "aqua", "aqua")));
        }),
        ("A giant, from his shoes to his hat.", "playroom", static plan =>
        {
            plan.Stone(1.1f, 0, 1.1f, 0.6f);
            plan.Stone(3.3f, 0, 1.1f, 0.6f);
            plan.Wood("aqua", 1.3f, 0.6f, 0.6f, 2.6f);
            plan.Wood("aqua", 3.1f, 0.6f, 0.6f, 2.6f);
            var arms = plan.Wood("rose", 2.2f, plan.Wood("rose", 2.2f, 3.2f, 2.5f, 1.7f), 4.8f, 0.5f);
            plan.Foes((0.3f, arms), (2.2f, plan.Wood("sun", 2.2f, arms, 1.5f, 1.4f)), (-0.2f, 0));
        }),
        ("The great castle.", "hall", static plan =>
        {
            plan.Wood("tang", -0.3f, 0, 0.6f, 3.2f);
            plan.Stone(4.3f, 0, 0.8f, 3.2f);
            var hall = plan.Wood("sun", 2, 3.2f, 5.4f, 0.5f);
            var roof = plan.Table("rose", "tang", 2, hall, 3.2f, 2.7f);
            plan.Keg(3.3f, 0);
            plan.Foes((1, 0), (2, hall), (2, plan.Pile(2, roof, "sun")), (4.2f, hall));
        }),
    ];

    private static void House(BlockPlan plan, float x, float y)
    {
        var attic = plan.Table("rose", "sun", x, y, 3.8f, 2.8f);
        plan.Wood("tang", x - 1.05f, attic + 1.3f, 3.5f, 0.35f, 55);
        plan.Wood("tang", x + 1.05f, attic + 1.3f, 3.5f, 0.35f, -55);
    }
}
