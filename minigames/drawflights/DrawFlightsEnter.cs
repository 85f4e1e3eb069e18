using Flights;

namespace DrawFlights;

/// <summary>A paper glider sails through a canyon, until its pilot drops into a wagon of hay.</summary>
public sealed class DrawFlightsEnter : FlightEnter<DrawFlightsEnter>
{
    protected override string Folder => "drawflights";
}
