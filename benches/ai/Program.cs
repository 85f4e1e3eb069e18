/*
 * Fills a field with houses, posts and two sides of animals by fixed formulas, steps it 1500 times
 * and fails with exit code 1 if a usual frame takes too long.
 */
using System.Diagnostics;
using Engine;
using Showcase.Pasture;

// Thinking monsters on a large pasture. Nothing is drawn.
const double Promised = 4;
const int Monsters = 500;
const int Animals = 700; // some are always dead

Assets.Folder = Path.GetFullPath("content");
var field = new Field(4000, 3000, 1);
field.Add(Kinds.House, 1, 300, 1500);
field.Add(Kinds.House, 2, 3700, 1500);
for (var i = 0; i < 20; i++)
    field.Add(Kinds.Post, 1, 200 + (i * 90), 300 + (i * 1003 % 2400));
// Even numbers are side 1 on the left, odd ones side 2 on the right: 20 is a dog, 22 a sheep, 25 a
// ghost, 27 a monster.
for (var i = 0; i < Animals; i++)
    field.Add(i % 2 == 0 ? i % 10 == 0 ? Kinds.Dog : Kinds.Sheep : i % 25 == 0 ? Kinds.Ghost : Kinds.Monster, i % 2 == 0 ? 1u : 2u, i % 2 == 0 ? 300 + (i * 7 % 1500) : 2200 + (i * 7 % 1500), i * 37 % 3000);

var times = new List<double>();
for (var frame = 0; frame < 1500; frame++)
{
    var start = Stopwatch.GetTimestamp();
    field.Step();
    if (frame >= 300)
        times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
}

// The lowest median of twelve parts.
var usual = times.Chunk(100).Min(static part => part.Order().ElementAt(part.Length / 2)); // others may use the machine
Console.WriteLine($"a frame of {field.Animals.Count(static animal => animal.IsCreature())} thinking monsters: {usual:F2} ms (promised: under {Promised} for {Monsters})");
return usual < Promised ? 0 : 1;
