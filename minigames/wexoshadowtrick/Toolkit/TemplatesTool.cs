using Engine;

namespace WexoShadowTrick;

/// <summary>The templates of the game, by their names.</summary>
public sealed class TemplatesTool
{
    public Dictionary<string, SceneObject> templates { get; } = [];

    /// <summary>Where the levels are, from the first on. Only the one that is played is loaded.</summary>
    internal List<string> Levels { get; } = [];

    public SceneObject? GetTemplate(string name)
    {
        if (templates.TryGetValue(name, out var template))
            return template;

        Log.Error("没有这个名字的预制体==>" + name);
        return null;
    }

    /// <summary>Of two with one name, the first stays.</summary>
    public void AddTemplate(SceneObject template)
    {
        if (!templates.TryAdd(template.Name, template))
            Log.Error("放入的预制体的名字必须不同,重名预制体名为：" + template.Name);
    }

    internal void AddPackage(SceneObject package)
    {
        var list = package.Find<TemplatesToolNode>();
        if (list == null)
        {
            Log.Error("没有找到TemplatesToolNode脚本");
            return;
        }

        list.templates.ForEach(AddTemplate);
        Levels.AddRange(list.levels);
    }
}

/// <summary>What a package of the game brings.</summary>
public sealed class TemplatesToolNode : Component
{
    public List<SceneObject> templates = [];

    /// <summary>The files of its levels.</summary>
    public List<string> levels = [];
}
