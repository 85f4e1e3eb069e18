using System.Numerics;

namespace Engine;

/// <summary>A particle of a rope that touches a collider, or nearly so.</summary>
/// <param name="Distance">Between the two surfaces; less than 0 where the rope is pressed in.</param>
/// <param name="Normal">From the collider to the rope.</param>
/// <param name="Impulse">How hard they pressed in the last step, as force times time.</param>
public readonly record struct RopeContact(ParticleRope Rope, int Particle, Collider3D Collider, float Distance, Vector3 Normal, float Impulse);
