using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>Whatever is in the arena, by the paths of its templates.</summary>
public sealed class TemplatePoolManager : TemplatePools<TemplatePoolManager>;
