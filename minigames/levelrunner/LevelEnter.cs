using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>For developers who want a panel of buttons on a level.</summary>
public sealed class LevelEnter : LevelPanel;
