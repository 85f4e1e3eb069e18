using System.Numerics;
using Engine;

namespace Diva;

/// <summary>What floats around the part that is played, and who watches.</summary>
public sealed class Surroundings : Component
{
    public void MoveTo(Vector3 part)
    {
        Transform.Position = part;
        React("idle");
    }

    public void React(string movement)
    {
        foreach (var watcher in FindAll<Animation>(In.AllChildren))
            watcher.Play(movement);
    }
}
