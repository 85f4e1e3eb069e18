namespace Engine.Tests;

public sealed class StaticsTests : EngineTest
{
    [Fact]
    public void One_game_finds_nothing_of_another()
    {
        for (var game = 0; game < 2; game++)
        {
            var found = new Memory[100];
            Parallel.For(0, found.Length, i => found[i] = Statics<Memory>.Now);
            Assert.Equal(0, found[0].Number);
            Assert.All(found, memory => Assert.Same(found[0], memory));
            found[0].Number = 5;
            Assert.Equal(5, Statics<Memory>.Now.Number);
            Game.Reset();
        }
    }

    private sealed class Memory
    {
        public int Number;
    }
}
