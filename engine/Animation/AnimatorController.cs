using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// The states of an <see cref="Animator"/>, the ways between them, and the values that decide. Shared by all who refer
/// to its file.
/// </summary>
public sealed class AnimatorController : EngineObject
{
    /// <summary>The name of its file, without folder and ending.</summary>
    [NotStored]
    public string Name = "";

    // The parameters, with their first values.
    public Dictionary<string, float> Floats = [];
    public Dictionary<string, int> Ints = [];
    public Dictionary<string, bool> Bools = [];

    /// <summary>Parameters that are set once, and used up by the change of state that they cause.</summary>
    public List<string> Triggers = [];

    /// <summary>Each moves what it has clips for, over what the ones before it do.</summary>
    public List<AnimatorLayer> Layers = [];

    /// <summary>The clips of all states, each once.</summary>
    public List<AnimationClip> Clips =>
        [.. Layers.SelectMany(layer => layer.States.Values).Select(state => state.Clip).OfType<AnimationClip>().Distinct()];

    /// <summary>The first clip of that name, or null.</summary>
    public AnimationClip? FindClip(string name) => Clips.Find(clip => clip.Name == name);
}

public sealed class AnimatorLayer
{
    public string Name = "";
    public float Weight = 1;

    /// <summary>The state in which it begins; unless told, the first.</summary>
    public string Start = "";

    public Dictionary<string, AnimatorState> States = [];

    /// <summary>Ways that are open in every state. They never lead to the one that is on.</summary>
    public List<AnimatorWay> FromAny = [];
}

public sealed class AnimatorState
{
    public AnimationClip? Clip;

    /// <summary>Below 0 it runs backwards.</summary>
    public float Speed = 1;

    /// <summary>A float parameter by which the speed is multiplied.</summary>
    public string SpeedParameter = "";

    /// <summary>The first way that is open is taken.</summary>
    public List<AnimatorWay> Next = [];

    public List<AnimatorHook> Hooks = [];
}

/// <summary>A way into another state, as in <c>{ "To": "Run", "If": ["Speed > 0.1", "!IsHurt"], "Fade": 0.2 }</c>.</summary>
public sealed partial class AnimatorWay : IStoredHooks
{
    public string To = "";

    /// <summary>What must be true: a bool or a trigger by its name, "!" for its contrary, or a comparison (&lt;, &gt;, ==, !=).</summary>
    public List<string> If = [];

    /// <summary>How often the clip must have run, as 1 for its end; below 0 it doesn't matter.</summary>
    public float After = -1;

    /// <summary>The seconds that the change takes.</summary>
    public float Fade;

    internal List<Condition> Conditions { get; } = [];

    public void AfterRead()
    {
        Conditions.Clear();
        foreach (var text in If)
        {
            var match = ConditionPattern().Match(text);
            if (match.Success)
                Conditions.Add(new Condition(match.Groups["name"].Value, Read(match.Groups["sign"].Value), Number(match)));
            else
                Log.Error($"the way to \"{To}\" has a condition that can't be understood: \"{text}\"");
        }

        static float Number(Match match) =>
            match.Groups["number"].Success ? float.Parse(match.Groups["number"].ValueSpan, CultureInfo.InvariantCulture) : 0;

        static Comparison Read(string sign) => sign switch
        {
            "<" => Comparison.Less,
            ">" => Comparison.More,
            "==" or "!" => Comparison.Equal,
            _ => Comparison.Different,
        };
    }

    [GeneratedRegex(@"^\s*((?<sign>!)\s*(?<name>[^<>=!]+?)|(?<name>[^<>=!]+?)(\s*(?<sign><|>|==|!=)\s*(?<number>-?[0-9.]+))?)\s*$")]
    private static partial Regex ConditionPattern();
}

/// <summary>Called as an animator enters and leaves a state. One object serves all animators of the controller.</summary>
[StoredByType]
public abstract class AnimatorHook
{
    public virtual void OnEnter(Animator animator, string state)
    {
    }

    public virtual void OnLeave(Animator animator, string state)
    {
    }
}

internal enum Comparison
{
    Less,
    More,
    Equal,
    Different,
}

internal readonly record struct Condition(string Parameter, Comparison Comparison, float Number)
{
    public bool Holds(float value) => Comparison switch
    {
        Comparison.Less => value < Number,
        Comparison.More => value > Number,
        Comparison.Equal => value == Number,
        _ => value != Number,
    };
}

internal sealed class ControllerKind() : RecordKind<AnimatorController>(".controller")
{
    public override EngineObject? Make(AssetFile file)
    {
        var controller = (AnimatorController?)base.Make(file);
        if (controller != null)
            controller.Name = Path.GetFileNameWithoutExtension(file.Path);
        return controller;
    }
}
