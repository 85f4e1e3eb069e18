using ThiefBoard;

namespace MiniGames.Tests.ThiefBoard;

/// <summary>
/// Tries out all that can happen on the board that is open, with the game's own thief, and finds how the police win
/// whatever he, the grandmas and the lights do.
/// </summary>
public sealed class Search
{
    private const int LightCycle = 7; // moves of the thief: green 4, yellow, red, red blinking

    private static readonly int[] phases = [0, 2, 4, 5, 6]; // in which the states of a light begin

    private readonly ChessManager board = ChessManager.Instance;
    private readonly List<PlayerController> polices = PoliceManager.Instance.polices;
    private readonly List<MovePoint> points = PointManager.Instance.allPoint;
    private readonly List<MovePoint> exits = [.. PointManager.Instance.endPoint];
    private readonly Dictionary<MovePoint, int> numbers = [];
    private readonly Dictionary<State, List<Choice>> choices = [];
    private readonly Dictionary<State, int> turns = [];
    private readonly Dictionary<State, State[]> answers = [];

    public Search()
    {
        foreach (var point in points)
            numbers[point] = numbers.Count;
        Start = Read();
        Explore();
        Solve();
    }

    public State Start { get; }

    /// <summary>The turns that the police need at most; null if they can't be sure to win.</summary>
    public int? Turns => turns.TryGetValue(Start, out var count) ? count : null;

    /// <summary>The best move on the board as it is now, or the worst: which piece, and where to.</summary>
    public (PlayerController Police, MovePoint To) Advise(bool well)
    {
        var moves = choices[Read()].OrderBy(choice => choice.Outcomes.Max(TurnsFrom));
        var (from, to, _) = well ? moves.First() : moves.Last();
        return (polices.First(police => numbers[police.NowPoint] == from), points[to]);
    }

    private bool IsWon(State state) => state.Won || turns.ContainsKey(state);

    private int TurnsFrom(State state) => state.Won ? 0 : state.Lost ? 2000 : turns.GetValueOrDefault(state, 1000);

    private State Read() => new(
        Sorted(polices.Select(police => numbers[police.NowPoint])),
        numbers[board.theif.NowPoint],
        string.Concat(PointManager.Instance.endPoint.Select(exit => (char)('a' + exits.IndexOf(exit)))),
        string.Concat(board.grandmas.Select(grandma => (char)numbers[grandma.NowPoint])),
        string.Concat(board.boxs.Select(box => (char)box.intervalTime)),
        string.Concat(board.lightList.Select(light => (char)PhaseOf(light))));

    private static int PhaseOf(ObstacleController light) => phases[light.nowIndex] + (light.state == ELight_State.Green ? 2 - light.continueRound : 0);

    private static string Sorted(IEnumerable<int> places) => string.Concat(places.Order().Select(static place => (char)place));

    /// <summary>Puts the board into a state, as it is when the player may move.</summary>
    private void Write(State state)
    {
        PointManager.Instance.ClearAllPoint();
        PointManager.Instance.endPoint.Clear();
        foreach (var letter in state.Exits)
            PointManager.Instance.endPoint.Add(exits[letter - 'a']);
        foreach (var point in points)
            point.isEnpty = true;

        for (var i = 0; i < polices.Count; i++)
            Place(polices[i], state.Police[i]);
        Place(board.theif, state.Thief);
        for (var i = 0; i < board.grandmas.Count; i++)
        {
            Place(board.grandmas[i], state.Grandmas[i]);
            board.grandmas[i].isTheifHide = state.Grandmas[i] == state.Thief;
        }

        for (var i = 0; i < board.boxs.Count; i++)
        {
            board.boxs[i].NowPoint.isEnpty = false;
            board.boxs[i].intervalTime = state.Boxes[i];
            board.boxs[i].isTheifHide = numbers[board.boxs[i].NowPoint] == state.Thief;
        }

        for (var i = 0; i < board.lightList.Count; i++)
        {
            var light = board.lightList[i];
            light.isAnyHide = !light.NowPoint.isEnpty;
            light.NowPoint.isEnpty &= state.Lights[i] < 5;
        }
    }

    private void Place(BaseController piece, int place)
    {
        piece.NowPoint = points[place];
        piece.NowPoint.isEnpty = false;
    }

    private bool IsHeld(State state, int place)
    {
        for (var i = 0; i < board.lightList.Count; i++)
            if (numbers[board.lightList[i].NowPoint] == place && state.Lights[i] >= 5)
                return true;
        return false;
    }

    private void Explore()
    {
        var waiting = new Stack<State>([Start]);
        while (waiting.TryPop(out var state))
        {
            if (state.IsOver || choices.ContainsKey(state))
                continue;

            var found = choices[state] = FindChoices(state);
            foreach (var choice in found)
                foreach (var outcome in choice.Outcomes)
                    waiting.Push(outcome);
        }
    }

    private List<Choice> FindChoices(State state)
    {
        Write(state);
        var moves = (from place in state.Police
                     where !IsHeld(state, place)
                     from next in points[place].connectPointList
                     where next.isEnpty
                     select (From: (int)place, To: numbers[next])).Distinct().ToList();
        if (moves.Count == 0)
            return [new Choice(-1, -1, Answer(state))];

        return moves.ConvertAll(move => new Choice(move.From, move.To, Answer(state with { Police = Sorted(state.Police.Select(place => place == move.From ? move.To : place)) })));
    }

    /// <summary>What the others can do after a move of the police.</summary>
    private State[] Answer(State state)
    {
        if (answers.TryGetValue(state, out var known))
            return known;

        Write(state);
        if (!board.theif.NowPoint.IsTheifCanMove())
            return answers[state] = [state with { Won = true }];

        Write(state);
        var way = board.FindWayOut();
        var exitOrder = string.Concat(PointManager.Instance.endPoint.Select(exit => (char)('a' + exits.IndexOf(exit))));
        int[] steps = way != null ? [numbers[way]] : [.. board.theif.NowPoint.canMovePointList.Select(point => numbers[point])];
        return answers[state] = [.. steps.SelectMany(step => Follow(state with { Exits = exitOrder }, step)).Distinct()];
    }

    private IEnumerable<State> Follow(State state, int step)
    {
        var boxes = string.Concat(board.boxs.Select((box, i) => (char)(numbers[box.NowPoint] == step ? 2 : Math.Max(0, state.Boxes[i] - 1))));
        state = state with { Thief = step, Boxes = boxes };
        if (points[step].pointType == E_PointType.Exit)
            return [state with { Lost = true }];

        Write(state);
        foreach (var grandma in board.grandmas)
            grandma.isTheifHide = false;
        if (!board.theif.NowPoint.IsTheifCanMove())
            return [state with { Won = true }];

        var wandered = new List<State> { state };
        for (var i = 0; i < board.grandmas.Count; i++)
            wandered = [.. wandered.SelectMany(before => Wander(before, i))];
        return wandered.Select(static after => after with { Lights = string.Concat(after.Lights.Select(static phase => (char)((phase + 1) % LightCycle))) });
    }

    private IEnumerable<State> Wander(State state, int index)
    {
        yield return state;
        int place = state.Grandmas[index];
        if (place == state.Thief || IsHeld(state, place))
            yield break;

        Write(state);
        foreach (var next in points[place].connectPointList.Where(static point => point.isEnpty).ToList())
            yield return state with { Grandmas = string.Concat(state.Grandmas.Select((other, i) => i == index ? (char)numbers[next] : other)) };
    }

    /// <summary>Turn by turn, finds the states from which the police are sure to win.</summary>
    private void Solve()
    {
        for (int turn = 1, before = -1; before != turns.Count; turn++)
        {
            before = turns.Count;
            var solved = choices.Where(state => !turns.ContainsKey(state.Key) && state.Value.Exists(choice => choice.Outcomes.All(IsWon))).Select(static state => state.Key).ToList();
            foreach (var state in solved)
                turns[state] = turn;
        }

        Write(Start);
    }

    /// <summary>Places as numbers, in texts: those are compared by what is in them.</summary>
    public readonly record struct State(string Police, int Thief, string Exits, string Grandmas, string Boxes, string Lights, bool Won = false, bool Lost = false)
    {
        public bool IsOver => Won || Lost;
    }

    private readonly record struct Choice(int From, int To, State[] Outcomes);
}
