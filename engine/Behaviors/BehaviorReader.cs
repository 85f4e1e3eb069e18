using System.Globalization;

namespace Engine;

/// <summary>Makes a tree of its text.</summary>
internal sealed class BehaviorReader(string text, Type agent, string name)
{
    private const int Indentation = 4;
    private const string EventWord = "on ";

    private enum Below
    {
        Nothing,
        One,
        Several,
    }

    private readonly List<(int Depth, string Words, int Number)> lines = [];
    private int next;

    public int NodeCount { get; private set; }

    public (BehaviorNode Root, Dictionary<string, BehaviorNode> Events) ReadAll()
    {
        ReadLines();
        var root = ReadGroup(-1);
        var events = new Dictionary<string, BehaviorNode>();
        while (next < lines.Count)
        {
            var (depth, words, number) = lines[next++];
            if (depth != 0 || !IsEvent(words))
                throw Fault(number, "belongs before the events");
            if (!events.TryAdd(words[EventWord.Length..].Trim(), ReadGroup(0)))
                throw Fault(number, "tells of this event for the second time");
        }

        return (root, events);
    }

    private static bool IsEvent(string words) => words.StartsWith(EventWord, StringComparison.Ordinal);

    private void ReadLines()
    {
        var number = 0;
        foreach (var line in text.EnumerateLines())
        {
            number++;
            var end = line.IndexOf("//", StringComparison.Ordinal);
            var words = (end < 0 ? line : line[..end]).TrimEnd();
            var start = words.Length - words.TrimStart().Length;
            if (words.IsEmpty)
                continue;
            if (start % Indentation != 0 || words.Contains('\t'))
                throw Fault(number, "isn't indented by four spaces for each level");

            lines.Add((start / Indentation, words[start..].ToString(), number));
        }
    }

    /// <summary>What is below a line, one after the other.</summary>
    private OrderNode ReadGroup(int depth)
    {
        var group = new OrderNode(BehaviorStatus.Failure) { Number = NodeCount++ };
        group.Children = ReadChildren(depth);
        group.Last = NodeCount - 1;
        return group;
    }

    private BehaviorNode[] ReadChildren(int depth)
    {
        var line = next == 0 ? 1 : lines[next - 1].Number;
        var children = new List<BehaviorNode>();
        while (next < lines.Count && lines[next].Depth > depth && !IsEvent(lines[next].Words))
        {
            if (lines[next].Depth != depth + 1)
                throw Fault(lines[next].Number, "stands too far to the right");
            children.Add(ReadNode());
        }

        return children.Count > 0 ? [.. children] : throw Fault(line, "needs something below it");
    }

    private BehaviorNode ReadNode()
    {
        var (depth, words, number) = lines[next++];
        var place = NodeCount++;
        var (node, has) = MakeNode(words, number);
        if (has == Below.Several)
            node.Children = ReadChildren(depth);
        else if (has == Below.One)
            node.Children = [ReadGroup(depth)];
        else if (next < lines.Count && lines[next].Depth > depth)
            throw Fault(number, "can have nothing below it");
        (node.Number, node.Last) = (place, NodeCount - 1);
        return node;
    }

    private (BehaviorNode Node, Below Has) MakeNode(string words, int number)
    {
        var space = words.IndexOf(' ');
        var rest = space < 0 ? "" : words[(space + 1)..].Trim();
        switch (space < 0 ? words : words[..space])
        {
            case "all" when rest == "":
                return (new OrderNode(BehaviorStatus.Failure), Below.Several);
            case "first" when rest == "":
                return (new OrderNode(BehaviorStatus.Success), Below.Several);
            case "not" when rest == "":
                return (new NotNode(), Below.One);
            case "while":
                return (new WhileNode(Compile(rest, number)), Below.One);
            case "wait" when long.TryParse(rest, CultureInfo.InvariantCulture, out var duration):
                return (new WaitNode(duration), Below.Nothing);
            default:
                return (new TaskNode(Compile(words, number)), Below.Nothing);
        }
    }

    private Func<object, long, BehaviorStatus> Compile(string words, int number)
    {
        try
        {
            return new BehaviorExpression(words, agent).Compile();
        }
        catch (FormatException error)
        {
            throw Fault(number, error.Message);
        }
        catch (InvalidOperationException) // there is no such comparison
        {
            throw Fault(number, "compares two values of different kinds");
        }
    }

    private InvalidDataException Fault(int number, string what) => new($"{name}({number}): this line {what}");
}
