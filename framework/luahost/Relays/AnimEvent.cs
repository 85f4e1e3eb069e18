using Engine;

namespace War.Common;

/// <summary>Hands on the texts of the clip events that name <see cref="SenAnimEvent"/>.</summary>
public sealed class AnimEvent : Component
{
    public event Action<string>? animEvent;

    public void SenAnimEvent(string msg) => animEvent?.Invoke(msg);

    protected override void OnDestroy() => animEvent = null;
}
