using System.Reflection;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The engine's settings as they were when this was made: time, physics, light, layers …</summary>
public sealed class EngineSettings
{
    // What these hold isn't for games to change, or isn't a setting.
    private static readonly Type[] others =
        [typeof(App), typeof(Assets), typeof(BuiltIn), typeof(BundleCache), typeof(Chance), typeof(Clipboard), typeof(Desktop), typeof(Device), typeof(Folders)];

    private static readonly Setting[] settings =
    [
        .. typeof(Game).Assembly.GetExportedTypes().Except(others)
            .SelectMany(type => type.GetProperties(BindingFlags.Public | BindingFlags.Static))
            .Where(property => property.GetMethod?.IsPublic == true && property.SetMethod?.IsPublic == true)
            .Select(property => (Setting)Activator.CreateInstance(typeof(Setting<>).MakeGenericType(property.PropertyType), property)!),
    ];

    private readonly object?[] values = Array.ConvertAll(settings, Read);
    private readonly string[] layers = [.. Enumerable.Range(0, Layers.Count).Select(Layers.NameOf)];
    private readonly LayerSet[] meets2D = Save(Layers.Collisions2D);
    private readonly LayerSet[] meets3D = Save(Layers.Collisions3D);
    private readonly ShaderValues shaderGlobals = Copy(Shader.Globals);

    /// <summary>Those that differ now, as in "Time.Scale".</summary>
    public List<string> Changed =>
    [
        .. settings.Where((setting, i) => !Equals(Read(setting), values[i])).Select(setting => setting.Name),
        .. Shader.Globals.Names.Union(shaderGlobals.Names).Where(name => !Shader.Globals.HasSame(name, shaderGlobals)).Select(name => $"the shaders' {name}"),
        .. layers.Where((name, i) => Layers.NameOf(i) != name).Select(name => $"the name of layer {name}"),
        .. layers.Where((_, i) => Layers.Collisions2D.Of(i) != meets2D[i]).Select(name => $"the 2D collisions of layer {name}"),
        .. layers.Where((_, i) => Layers.Collisions3D.Of(i) != meets3D[i]).Select(name => $"the 3D collisions of layer {name}"),
    ];

    public void Restore()
    {
        for (var i = 0; i < settings.Length; i++)
            if (!Equals(Read(settings[i]), values[i]))
                settings[i].Value = Copy(values[i]);

        Shader.Globals.Clear();
        Shader.Globals.CopyFrom(shaderGlobals);
        for (var i = 0; i < Layers.Count; i++)
            Layers.Rename(i, layers[i]);
        Restore(Layers.Collisions2D, meets2D);
        Restore(Layers.Collisions3D, meets3D);
    }

    private static object? Read(Setting setting) => Copy(setting.Value);

    /// <summary>Games change the scene's settings in place.</summary>
    private static object? Copy(object? value) => value is SceneSettings settings ? settings with { } : value;

    private static ShaderValues Copy(ShaderValues values)
    {
        var copy = new ShaderValues();
        copy.CopyFrom(values);
        return copy;
    }

    private static LayerSet[] Save(LayerPairs pairs) => [.. Enumerable.Range(0, Layers.Count).Select(pairs.Of)];

    private static void Restore(LayerPairs pairs, LayerSet[] saved)
    {
        for (var a = 0; a < Layers.Count; a++)
            for (var b = a; b < Layers.Count; b++)
                if (pairs[a, b] != saved[a].Contains(b))
                    pairs[a, b] = !pairs[a, b];
    }

    /// <summary>A static property. Its reflection would keep all that .NET knows of the class in memory.</summary>
    private abstract class Setting(PropertyInfo property)
    {
        /// <summary>As in "Time.Scale".</summary>
        public string Name { get; } = $"{property.DeclaringType!.Name}.{property.Name}";

        public abstract object? Value { get; set; }
    }

    private sealed class Setting<T>(PropertyInfo property) : Setting(property)
    {
        private readonly Func<T> get = property.GetMethod!.CreateDelegate<Func<T>>();
        private readonly Action<T> set = property.SetMethod!.CreateDelegate<Action<T>>();

        public override object? Value
        {
            get => get();
            set => set((T)value!);
        }
    }
}
