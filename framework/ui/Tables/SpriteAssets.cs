using Engine;

namespace War.UI;

/// <summary>Sprites by number and name. When it is loaded, gaps and later ones of the same name are dropped.</summary>
public class SpriteAssets : DataAsset, IStoredHooks
{
    public List<Sprite> m_SpriteList = [];

    [NotStored]
    public Dictionary<string, Sprite> m_SpriteMaps = [];

    public Sprite? GetSpriteByName(string name) => m_SpriteMaps.GetValueOrDefault(name);

    public Sprite GetSpriteByIndex(int index) => m_SpriteList[index];

    public int GetSpriteCount() => m_SpriteList.Count;

    /// <summary>Those that are added have no names here.</summary>
    public void AddSpriteList(List<Sprite> list) => m_SpriteList.AddRange(list);

    /// <summary>Only the editor compares them.</summary>
    public bool CompareSpriteMD5IsSame(Sprite a, Sprite b) => false;

    /// <summary>Loading has cleaned the list already.</summary>
    public bool RemoveSpriteList(bool cleanRepeat, bool cleanEmpty) => true;

    public void AfterRead()
    {
        m_SpriteMaps = [];
        m_SpriteList = m_SpriteList.FindAll(sprite => sprite != null && m_SpriteMaps.TryAdd(Assets.NameOf(sprite), sprite));
    }
}

/// <summary>Templates by number and name.</summary>
public class TemplateAssets : DataAsset, IStoredHooks
{
    public List<SceneObject> m_TemplateList = [];

    [NotStored]
    public Dictionary<string, SceneObject> m_TemplateMaps = [];

    public SceneObject? GetTemplateByName(string name) => m_TemplateMaps.GetValueOrDefault(name);

    public SceneObject GetTemplateByIndex(int index) => m_TemplateList[index];

    public int GetTemplateCount() => m_TemplateList.Count;

    /// <summary>Those that are added have no names here.</summary>
    public void AddTemplateList(List<SceneObject> list) => m_TemplateList.AddRange(list);

    public void AfterRead()
    {
        m_TemplateMaps = [];
        foreach (var template in m_TemplateList)
        {
            if (template == null)
                Log.Error($"[{Assets.NameOf(this)}]TemplateAssets中有Template为空！");
            else if (!m_TemplateMaps.TryAdd(template.Name, template))
                Log.Error($"[{Assets.NameOf(this)}]TemplateAssets中已存在名叫[{template.Name}]的Template！");
        }
    }
}
