using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>The base of components for the scripts of a <see cref="Manager.LuaManager"/>.</summary>
public class LuaBehaviour : Component;
