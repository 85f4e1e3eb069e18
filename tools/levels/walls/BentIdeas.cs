namespace Levels;

/// <summary>
/// Ideas that no straight wall solves, wherever it is drawn: it slides into whom it guards, tips over, or leaves a side open.
/// </summary>
/// <param name="who">Comes, on a stage that is turned so.</param>
/// <param name="post">Something round.</param>
/// <param name="cube">As wide as that.</param>
/// <param name="block">1 wide, and 0.4 deep.</param>
/// <param name="puddle">No wall holds there.</param>
internal sealed class BentIdeas(Func<Stage, string> who, string post, string cube, string block, string puddle)
{
    /// <summary>What could hold the wall lies too low for a straight one.</summary>
    public void Arch(Stage stage, Random chance, int strength)
    {
        var (half, ahead) = (Between(chance, 0.6f, 0.72f), Between(chance, -0.42f, -0.2f));
        stage.Thought = "What holds the wall lies beside him: a high arch";
        stage.AddPost(post, -half, ahead);
        stage.AddPost(post, half, ahead);
        stage.AddRow(who(stage), strength, 0, stage.Far, 0.3f);
        DrawArch(stage, half, ahead);
    }

    /// <summary>Where an arch would go, none holds.</summary>
    public void Over(Stage stage, Random chance, int strength)
    {
        var (half, ahead, aside) = (Between(chance, 0.62f, 0.72f), Between(chance, -0.3f, -0.1f), Between(chance, -0.1f, 0.1f));
        stage.Thought = "What holds the wall lies beside him, and no wall holds ahead: a very high arch";
        stage.AddPost(post, -half, ahead);
        stage.AddPost(cube, half, ahead);
        stage.AddThing(puddle, aside, 0.72f);
        stage.AddRow(who(stage), strength, 0, stage.Far, 0.3f);
        stage.Draw(
            new(-half - 0.32f, ahead), new(-half - 0.04f, ahead + 0.28f), new(aside - 0.48f, 0.75f), new(aside - 0.3f, 1.07f),
            new(aside + 0.3f, 1.07f), new(aside + 0.48f, 0.75f), new(half + 0.04f, ahead + 0.28f), new(half + 0.32f, ahead));
    }

    /// <summary>One end lies on something, the other one stands on a leg.</summary>
    public void Leg(Stage stage, Random chance, int strength)
    {
        var (side, half) = (PickSide(chance), Between(chance, 0.6f, 0.7f));
        var (high, low) = (Between(chance, 0.25f, 0.4f), Between(chance, -0.62f, -0.45f));
        stage.Thought = "One end of the wall needs a leg";
        stage.AddPost(post, -side * half, high);
        stage.AddPost(cube, side * half, low);
        stage.AddRow(who(stage), strength, 0, stage.Far, 0.3f);
        stage.Draw(
            new(-side * (half + 0.35f), high + 0.2f), new(-side * half, high + 0.28f), new(side * (half - 0.25f), high + 0.3f), new(side * (half - 0.05f), high + 0.1f),
            new(side * (half - 0.02f), low + 0.3f), new(side * (half + 0.2f), low + 0.2f), new(side * (half + 0.32f), low));
    }

    /// <summary>All that could hold it lies on one side.</summary>
    public void Lever(Stage stage, Random chance, int strength)
    {
        var (side, ahead) = (PickSide(chance), Between(chance, 0.68f, 0.78f));
        stage.Thought = "A lever: over the one, and under the other";
        stage.AddPost(post, side * 0.25f, ahead);
        stage.AddPost(cube, side * 0.97f, ahead + 0.15f);
        stage.AddRow(who(stage), strength, -side * 0.25f, stage.Far, 0.28f);
        stage.Draw(new(-side * 0.95f, ahead + 0.3f), new(side * 0.3f, ahead + 0.29f), new(side * 0.61f, ahead + 0.05f), new(side * 0.9f, ahead - 0.13f), new(side * 1.3f, ahead - 0.12f));
    }

    /// <summary>It can't tip over, since it has a second arm.</summary>
    public void Arm(Stage stage, Random chance, int strength)
    {
        var (side, ahead) = (PickSide(chance), Between(chance, 0.52f, 0.6f));
        var aside = side * Between(chance, 0.3f, 0.45f);
        stage.Thought = "An arm that goes up keeps the wall from tipping over";
        stage.AddPost(post, aside, ahead);
        stage.AddPost(cube, aside, ahead + 0.8f);
        stage.AddRow(who(stage), Math.Min(strength, 5), -side * 0.35f, stage.Far, 0.28f);
        stage.Draw(new(-side * 0.95f, ahead + 0.29f), new(aside, ahead + 0.29f), new(aside + (side * 0.27f), ahead + 0.42f), new(aside + (side * 0.27f), ahead + 1.15f));
    }

    /// <summary>From ahead, and from one side.</summary>
    public void Corner(Stage stage, Random chance, int strength)
    {
        var (side, ahead) = (PickSide(chance), Between(chance, 0.22f, 0.35f));
        stage.Thought = "From two sides: a wall around the corner";
        stage.AddPost(post, -side * 0.58f, ahead);
        stage.AddPost(cube, side * 0.3f, -0.68f);
        stage.AddRow(who(stage), strength - 2, 0, stage.Far, 0.28f);
        AddBeside(stage, side);
        stage.Draw(
            new(-side * 0.95f, ahead + 0.2f), new(-side * 0.58f, ahead + 0.28f), new(side * 0.42f, ahead + 0.28f), new(side * 0.58f, ahead + 0.1f),
            new(side * 0.58f, -0.68f), new(side * 0.45f, -0.95f), new(side * 0.1f, -0.98f));
    }

    /// <summary>Two walls are there already, and two are missing.</summary>
    public void Fort(Stage stage, Random chance, int strength)
    {
        var (side, half) = (PickSide(chance), Between(chance, 0.58f, 0.66f));
        stage.Thought = "Half a fort: one line makes it whole";
        stage.AddThing(block, -side * half, 0, 1, 90);
        stage.AddThing(block, 0, -half);
        stage.AddRow(who(stage), strength - 2, 0, stage.Far, 0.28f);
        AddBeside(stage, side);
        stage.Draw(
            new(-side * (half + 0.35f), 0.5f), new(-side * (half + 0.2f), 0.62f), new(side * 0.5f, 0.62f), new(side * 0.63f, 0.45f),
            new(side * 0.63f, -half), new(side * 0.5f, -half - 0.32f), new(side * 0.1f, -half - 0.32f));
    }

    /// <summary>They are fenced in where they wait.</summary>
    public void Cage(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, 1.25f, 1.5f);
        stage.Thought = "Nothing holds a wall near him: hang it on the ridge, around them";
        stage.AddThing(block, 0, ahead);
        stage.AddRow(who(stage), Math.Min(strength, 3), 0, ahead - 0.36f, 0.27f);
        stage.Draw(
            new(0, ahead + 0.34f), new(-0.62f, ahead + 0.34f), new(-0.72f, ahead), new(-0.65f, ahead - 0.62f),
            new(0.65f, ahead - 0.62f), new(0.72f, ahead), new(0.62f, ahead + 0.34f), new(0.1f, ahead + 0.34f));
    }

    /// <summary>Arrows show how they go around him.</summary>
    public void Behind(Stage stage, Random chance, int strength)
    {
        var (side, half, ahead) = (PickSide(chance), Between(chance, 0.42f, 0.5f), Between(chance, -0.05f, 0.1f));
        stage.Thought = "They come from behind: follow the arrows";
        GoAround(stage, side);
        stage.AddPost(post, -half, ahead);
        stage.AddPost(cube, half, ahead);
        stage.AddRow(who(stage), strength, side * 0.7f, stage.Far, 0.28f);
        stage.Draw(new(-half - 0.3f, ahead - 0.05f), new(-half - 0.05f, ahead - 0.28f), new(-0.25f, -0.45f), new(0.25f, -0.45f), new(half + 0.05f, ahead - 0.28f), new(half + 0.3f, ahead - 0.05f));
    }

    /// <summary>Three walls are there already.</summary>
    public void Door(Stage stage, Random chance, int strength)
    {
        var (side, half) = (PickSide(chance), Between(chance, 0.6f, 0.66f));
        stage.Thought = "Shut the only door";
        stage.AddThing(block, 0, half);
        stage.AddThing(block, -side * half, 0, 1, 90);
        stage.AddThing(block, 0, -half);
        for (var i = 0; i < strength; i++)
            stage.AddMonster(who(stage), side * (1.1f + (i % 2 * 0.28f)), 0.3f - (i / 2 * 0.3f));
        stage.Draw(new(side * 0.62f, half + 0.15f), new(side * 0.62f, -half - 0.15f));
    }

    /// <summary>A ridge that points at him carries a wall only if it can't tip over.</summary>
    public void Hat(Stage stage, Random chance, int strength)
    {
        var (side, ahead) = (PickSide(chance), Between(chance, 0.92f, 1.05f));
        stage.Thought = "A hat for the ridge, with a brim over him";
        stage.AddThing(block, 0, ahead, 1, 90);
        stage.AddRow(who(stage), strength, side * 0.75f, stage.Far, 0.28f);
        stage.Draw(
            new(-0.85f, ahead - 0.45f), new(-0.33f, ahead - 0.42f), new(-0.3f, ahead + 0.6f), new(0.3f, ahead + 0.6f), new(0.33f, ahead - 0.42f), new(0.85f, ahead - 0.45f));
    }

    /// <summary>What holds it lies behind him, and the wall goes around him.</summary>
    public void Bell(Stage stage, Random chance, int strength)
    {
        var (half, behind) = (Between(chance, 0.3f, 0.4f), Between(chance, -0.85f, -0.72f));
        stage.Thought = "All that could hold a wall lies behind him: a ring that stands on it";
        stage.AddPost(post, -half, behind);
        stage.AddPost(cube, half, behind);
        stage.AddRow(who(stage), strength, 0, stage.Far, 0.28f);
        stage.Draw(
            new(-0.1f, behind + 0.29f), new(-0.5f, behind + 0.29f), new(-0.55f, 0), new(-0.45f, 0.4f), new(0, 0.5f),
            new(0.45f, 0.4f), new(0.55f, 0), new(0.5f, behind + 0.29f), new(0, behind + 0.29f));
    }

    /// <summary>From ahead and from behind: one wall for both.</summary>
    public void Clamp(Stage stage, Random chance, int strength)
    {
        var (side, half) = (PickSide(chance), Between(chance, 0.55f, 0.65f));
        var (left, right) = (Between(chance, -0.08f, 0.08f), Between(chance, -0.08f, 0.08f));
        stage.Thought = "From ahead and from behind: one wall in the shape of a clamp";
        stage.AddPost(post, -half, left);
        stage.AddPost(cube, half, right);
        stage.AddRow(who(stage), strength - 2, 0, stage.Far, 0.3f);
        stage.AddRow(who(stage), 3, 0, -stage.Far, 0.3f);
        stage.Draw(
            new(-side * (half + 0.3f), 0.38f), new(0, 0.42f), new(side * half, 0.4f), new(side * (half + 0.3f), 0.2f),
            new(side * (half + 0.3f), -0.2f), new(side * half, -0.4f), new(0, -0.42f), new(-side * (half + 0.3f), -0.38f));
    }

    /// <summary>Arrows show that some go around him.</summary>
    public void Both(Stage stage, Random chance, int strength)
    {
        var (side, half) = (PickSide(chance), Between(chance, 0.45f, 0.52f));
        stage.Thought = "Some come straight on, others from behind: a ring around what can hold it";
        GoAround(stage, side);
        stage.AddPost(post, -half, 0);
        stage.AddPost(cube, half, 0);
        stage.AddRow(who(stage), 3, side * 1.05f, stage.Far, 0.28f);
        stage.AddRow(who(stage), strength - 2, -side * 0.45f, stage.Far, 0.28f, "\"index\": 3");
        stage.Draw(
            new(-side * half, -0.3f), new(-side * (half + 0.28f), 0), new(-side * half, 0.33f), new(0, 0.42f), new(side * half, 0.33f),
            new(side * (half + 0.28f), 0), new(side * half, -0.33f), new(0, -0.42f), new(-side * (half - 0.1f), -0.36f));
    }

    /// <summary>Some are thrown from the side, below a roof.</summary>
    public void Side(Stage stage, Random chance, int strength)
    {
        var (side, half, ahead) = (PickSide(chance), Between(chance, 0.62f, 0.7f), Between(chance, 0.36f, 0.46f));
        stage.Straighten();
        stage.Thought = "From above, and from the side: a roof with a wall";
        stage.AddPost(post, -side * half, ahead);
        stage.AddPost(cube, side * half, ahead);
        stage.AddRow(who(stage), strength - 1, 0, stage.Far, 0.32f);
        Throw(stage, side);
        stage.Draw(
            new(-side * (half + 0.35f), ahead + 0.2f), new(-side * half, ahead + 0.28f), new(side * (half + 0.1f), ahead + 0.28f),
            new(side * (half + 0.28f), ahead + 0.1f), new(side * (half + 0.28f), -0.5f));
    }

    /// <summary>From both sides, too.</summary>
    public void Sides(Stage stage, Random chance, int strength)
    {
        var (half, ahead) = (Between(chance, 0.62f, 0.7f), Between(chance, 0.36f, 0.46f));
        stage.Straighten();
        stage.Thought = "From above, and from both sides: a house";
        stage.AddPost(post, -half, ahead);
        stage.AddPost(post, half, ahead);
        stage.AddRow(who(stage), strength - 2, 0, stage.Far, 0.32f);
        Throw(stage, -1);
        Throw(stage, 1);
        stage.Draw(
            new(-half - 0.28f, -0.5f), new(-half - 0.28f, ahead + 0.1f), new(-half - 0.1f, ahead + 0.28f),
            new(half + 0.1f, ahead + 0.28f), new(half + 0.28f, ahead + 0.1f), new(half + 0.28f, -0.5f));
    }

    /// <summary>They go straight on until they are beside him.</summary>
    public void March(Stage stage, Random chance, int strength)
    {
        var (half, ahead) = (Between(chance, 0.58f, 0.66f), Between(chance, -0.4f, -0.25f));
        stage.Straighten();
        stage.Thought = "They march straight on, and turn when they are beside him";
        stage.AddPost(post, -half, ahead);
        stage.AddPost(cube, half, ahead);
        for (var i = 0; i < strength; i++)
            stage.AddMonster(who(stage), i % 2 == 0 ? -0.95f : 0.95f, 1.5f + (i / 2 * 0.3f), stage.MarchOn);
        stage.AddArrows(0.95f, 1.2f);
        stage.AddThing("arrow", -0.62f, 0.65f, 1, 136);
        stage.AddThing("arrow", 0.62f, 0.65f, 1, 224);
        DrawArch(stage, half, ahead);
    }

    /// <summary>What is broad is taken along on both sides.</summary>
    public void Lane(Stage stage, Random chance, int strength)
    {
        var (side, ahead, aside) = (PickSide(chance), Between(chance, -0.3f, -0.15f), stage.Far < 2 ? 1.3f : 1.05f);
        stage.Straighten();
        stage.Thought = "Between two tracks: high, but narrow";
        stage.AddPost(post, -0.45f, ahead);
        stage.AddPost(post, 0.45f, ahead);
        foreach (var lane in new[] { -1, 1 })
        {
            stage.AddThing("track", lane * aside, 0, 1, 90);
            stage.AddThing("cart", lane * aside, lane * side * -MathF.Min(1.6f, stage.Far), 1, lane * side * -90, $", \"WallMove\": {{ \"Type\": \"{stage.Along(0, lane * side)}\" }}");
        }

        stage.AddRow(who(stage), Math.Min(strength, 4), 0, stage.Far, 0.26f);
        stage.Draw(new(-0.68f, ahead + 0.1f), new(-0.5f, ahead + 0.27f), new(-0.38f, 0.3f), new(-0.2f, 0.5f), new(0.2f, 0.5f), new(0.38f, 0.3f), new(0.5f, ahead + 0.27f), new(0.68f, ahead + 0.1f));
    }

    private static void DrawArch(Stage stage, float half, float ahead) =>
        stage.Draw(
            new(-half - 0.34f, ahead), new(-half - 0.06f, ahead + 0.28f), new(-half + 0.12f, 0.3f), new(-half + 0.28f, 0.52f),
            new(half - 0.28f, 0.52f), new(half - 0.12f, 0.3f), new(half + 0.06f, ahead + 0.28f), new(half + 0.34f, ahead));

    /// <summary>Along the arrows, until they are behind him.</summary>
    private static void GoAround(Stage stage, int side)
    {
        stage.GoBy(new(side * 1.3f, 1), new(side * 1.25f, -1.1f), new(0, -1.5f));
        stage.AddThing("arrow", side * 1.25f, 1, 1, 180);
        stage.AddThing("arrow", side * 1.25f, -0.35f, 1, 180);
        stage.AddThing("arrow", side * 0.6f, -1.35f, 1, -side * 90);
    }

    /// <summary>Flat, and fast, below any roof.</summary>
    private static void Throw(Stage stage, int side)
    {
        stage.AddMonster("ball", side * 1.35f, 0.08f, $"\"GoDir\": \"{stage.Along(-side, 0)}\", \"speed\": 1, \"force\": 0.15");
        stage.AddThing("arrow", side * 1.03f, 0.08f, 1, -side * 90);
    }

    private void AddBeside(Stage stage, int side)
    {
        for (var i = 0; i < 3; i++)
            stage.AddMonster(who(stage), side * (1.2f + (i % 2 * 0.15f)), 0.3f - (i * 0.28f));
    }

    private static int PickSide(Random chance) => chance.Next(2) == 0 ? -1 : 1;

    private static float Between(Random chance, float least, float most) => least + (chance.NextSingle() * (most - least));
}
