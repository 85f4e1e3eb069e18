using Peers;

using var game = new GameServer(7601, 7602);
Console.WriteLine($"Game server: 127.0.0.1:{game.Port}, ws://127.0.0.1:{game.WebPort}");
await Task.Delay(-1);
