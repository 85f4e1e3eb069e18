using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The game's sounds, in the order of the shared list.</summary>
public enum SoundType
{
    /// <summary>The fight.</summary>
    dajia,

    /// <summary>A gate.</summary>
    shua,
}
