namespace Levels;

/// <summary>What some levels have in common, and the next ones haven't.</summary>
/// <param name="First">The first of them. The last is that before the next idea.</param>
/// <param name="Turns">How many turns the police need at most, in the first and in the last.</param>
/// <param name="Ways">How many of a hundred ways between neighbours there are.</param>
/// <param name="Slopes">The same for ways from corner to corner.</param>
/// <param name="IsEven">Whether the left half is as the right one.</param>
/// <param name="Lesson">What the first of them explains, as <see cref="ThiefBoard.BoardPlan.lesson"/>.</param>
internal sealed record Idea(
    int First, (int First, int Last) Turns, int Police = 3, int Exits = 2, int Boxes = 0, int Grandmas = 0, int Lights = 0, int Ways = 80, int Slopes = 15, bool IsEven = true, int Lesson = -1);
