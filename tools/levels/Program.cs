using Levels;

// dotnet run --project tools/levels GAME [ARGUMENT ...]
var makers = typeof(LevelMaker).Assembly.GetTypes()
    .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(LevelMaker)))
    .Select(static type => (LevelMaker)Activator.CreateInstance(type)!)
    .OrderBy(static maker => maker.Game, StringComparer.Ordinal)
    .ToArray();

if (args.Length > 0 && makers.FirstOrDefault(maker => maker.Game == args[0]) is { } chosen)
{
    chosen.Make(args[1..]);
    return 0;
}

Console.Error.WriteLine("Makes levels of a game, and proves them. There are makers for: " + string.Join(' ', makers.Select(static maker => maker.Game)));
return 2;
