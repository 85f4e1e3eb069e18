namespace UI.Mini;

/// <summary>The named parts of a panel in a mini-game.</summary>
public sealed class ScrollItem : War.UI.ScrollItem;
