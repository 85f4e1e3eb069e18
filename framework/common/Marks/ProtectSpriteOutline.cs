using Engine;

/// <summary>Marks the sprites that keep their outline.</summary>
public class ProtectSpriteOutline : Component;
