using Peers;

// Servers on this machine for the client to speak with. The argument is the folder that is offered, instead of the packed content.
// A second one has updates for the riddles' own app, as Release/DB/store.db.
var folder = args.Length > 0 ? args[0] : "out/content.package";
if (!Directory.Exists(folder))
    Console.Error.WriteLine($"There is no folder \"{folder}\", so clients will find no files here.");
using var resources = new ResourceServer(folder, 7600);
using var late = new ResourceServer(folder, 7603) { Manners = { [""] = new Manner { LateMs = 3000 } } };
using var liar = new ResourceServer(folder, 7604) { Manners = { [""] = new Manner { Lie = "<html>Welcome to the hotel's network</html>"u8.ToArray(), Type = "text/html" } } };
using var stalling = new ResourceServer(folder, 7605) { Manners = { [""] = new Manner { StallAfter = 1000 } } };
using var slow = new ResourceServer(folder, 7606) { Manners = { [""] = new Manner { Piece = 1 << 13, PauseMs = 20 } } };
slow.OfferUpdates(folder);
foreach (var server in new[] { resources, late, stalling })
    server.OfferUpdates(folder, late.Address, liar.Address, stalling.Address);
using var game = new GameServer(7601, 7602);
using var riddles = new RiddleServer(7607);
if (args.Length > 1)
    riddles.Offer(args[1]);

Console.WriteLine($"""
    Files of {Path.GetFullPath(folder)}: {resources.Address}
    Updates for clients: ./play --server {resources.Address}, or slowly, to watch them: {slow.Address}
    Mirrors that answer late, lie or stall: {late.Address}, {liar.Address}, {stalling.Address}
    Game server: 127.0.0.1:{game.Port}, and by WebSocket ws://127.0.0.1:{game.WebPort}
    The riddles as an app: ./play --scene riddles --server {riddles.Address}
    Ctrl+C ends them.
    """);
await Task.Delay(Timeout.Infinite);
