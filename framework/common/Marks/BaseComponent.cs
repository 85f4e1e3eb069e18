using Engine;

namespace com.Ostrel;

/// <summary>Marks an object of the map scenes.</summary>
public class BaseComponent : Component;
