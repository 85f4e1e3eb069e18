using Engine;

/// <summary>Marks an object that has bounds.</summary>
public class AABB : Component;
