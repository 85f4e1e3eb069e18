namespace Engine;

/// <summary>What moves a body.</summary>
public enum BodyType
{
    /// <summary>Forces, gravity and other bodies.</summary>
    Dynamic,

    /// <summary>Only code; it pushes dynamic bodies out of its way.</summary>
    Kinematic,

    /// <summary>Nothing, though code may still put it elsewhere.</summary>
    Static,
}
