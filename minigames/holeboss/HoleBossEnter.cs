using Engine;
using HoleGame;

namespace HoleBoss;

/// <summary>A hole swallows a toy town, and throws all of it at a monster.</summary>
public sealed class HoleBossEnter : HoleEnter<HoleBossEnter>
{
    protected override string Folder => "holeboss";

    protected override void SetEnvironment(Levels row) => SceneSettings.Current = SceneSettings.Current with { ShadowDistance = 4 }; // all is small here
}
