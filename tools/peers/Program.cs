using Peers;

// Servers on this machine for the client to speak with. The argument is the folder that is offered, instead of the packed content.
var folder = args.Length > 0 ? args[0] : "out/content.package";
using var resources = new ResourceServer(folder, 7600);
resources.Manners["late/"] = new Manner { LateMs = 3000 };
resources.Manners["lies/"] = new Manner { Lie = "<html>Welcome to the hotel's network</html>"u8.ToArray(), Type = "text/html" };
resources.Manners["stalls/"] = new Manner { StallAfter = 1000 };
using var game = new GameServer(7601, 7602);

Console.WriteLine($"""
    Files of {Path.GetFullPath(folder)}: {resources.Address}
    Mirrors that answer late, lie or stall: {string.Join(", ", resources.Manners.Keys.Select(prefix => resources.Address + prefix))}
    Game server: 127.0.0.1:{game.Port}, and by WebSocket ws://127.0.0.1:{game.WebPort}
    Ctrl+C ends them.
    """);
await Task.Delay(Timeout.Infinite);
