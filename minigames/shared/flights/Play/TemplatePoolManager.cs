using Vesk.MiniGameBase;

namespace Flights;

/// <summary>The figures, and what is seen when they are hit.</summary>
public sealed class TemplatePoolManager : TemplatePools<TemplatePoolManager>;
