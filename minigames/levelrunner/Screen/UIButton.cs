using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>Waits for the finger.</summary>
public sealed class UIButton : PointerEvents;
