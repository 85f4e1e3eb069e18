using System.Text;

namespace Engine;

/// <summary>
/// How a surface gets its colours: GLSL with a function "vec4 paint()", found by name. Those of the engine stand in the
/// folder Shaders, where Common.pixel shows what such a function can use; others are assets, as files ".shader".
/// </summary>
public sealed class Shader : EngineObject
{
    internal const string Default = "Sprite";

    // Names under which they are known elsewhere.
    private static readonly Dictionary<string, string> otherNames = new()
    {
        ["UI/Gray"] = "Grey",
        ["UI/Default"] = "UI",
        ["UI/InlineSprite"] = "InlineSprite",
        ["Sprites/Default"] = Default,
    };

    private static readonly Dictionary<string, Shader?> builtIn = [];

    internal Shader(string name, string code)
    {
        Name = name;
        Code = code;
        UsualBlend = code.Contains("#define SOLID", StringComparison.Ordinal) ? Blend.None
            : code.Contains("#define ADDITIVE", StringComparison.Ordinal) ? Blend.Add
            : Blend.Alpha;
        KnowsFog = code.Contains("inFog(", StringComparison.Ordinal);
    }

    /// <summary>Values for all materials that don't have their own.</summary>
    public static ShaderValues Globals { get; } = new();

    public string Name { get; }

    internal string Code { get; }

    internal Blend UsualBlend { get; }

    /// <summary>Whether fog changes its colours.</summary>
    internal bool KnowsFog { get; }

    /// <summary>The shader of that name, or null if there is none.</summary>
    public static Shader? Find(string name)
    {
        if (!builtIn.TryGetValue(name, out var shader))
            builtIn[name] = shader = ReadBuiltIn(otherNames.GetValueOrDefault(name, name));
        return shader != null ? shader : Assets.Find<Shader>(name.EndsWith(".shader", StringComparison.Ordinal) ? name : name + ".shader");
    }

    internal static Shader Get(string name)
    {
        var found = Find(name);
        if (found != null)
            return found;

        Log.Error($"There is no shader \"{name}\".");
        return Find(Default)!;
    }

    private static Shader? ReadBuiltIn(string name)
    {
        using var file = typeof(Shader).Assembly.GetManifestResourceStream(name + ".shader");
        if (file == null)
            return null;

        using var text = new StreamReader(file);
        return new Shader(name, text.ReadToEnd());
    }
}

internal sealed class ShaderKind() : AssetKind(".shader")
{
    public override EngineObject Make(AssetFile file) => new Shader(file.Path, Encoding.UTF8.GetString(file.Bytes));
}
