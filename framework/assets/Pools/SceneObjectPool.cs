using Engine;

namespace War.Base;

/// <summary>Lends copies of templates that are loaded from bundles, and takes them back.</summary>
public sealed partial class SceneObjectPool : Component
{
}
