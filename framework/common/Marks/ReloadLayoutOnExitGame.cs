using Engine;

/// <summary>Marks the layouts that are loaded anew when a game ends.</summary>
public class ReloadLayoutOnExitGame : Component;
