using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>For what only hangs or lies there: the finger goes through it.</summary>
public sealed class Decor : Component;
