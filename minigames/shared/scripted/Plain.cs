using Engine;

/// <summary>Marks a ball.</summary>
public sealed class Ball : Component;

/// <summary>The base of records that games keep.</summary>
public class Serializable;
