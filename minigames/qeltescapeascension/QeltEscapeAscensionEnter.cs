using Flights;

namespace QeltEscapeAscension;

/// <summary>An owl carries people out of a tower full of lava, up to the balcony.</summary>
public sealed class QeltEscapeAscensionEnter : FlightEnter<QeltEscapeAscensionEnter>
{
    protected override string Folder => "qeltescapeascension";
}
