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

    [Fact]
    public void Some_can_be_forgotten_before()
    {
        Statics<Memory>.Now.Number = Statics<Record>.Now.Number = 5;
        Statics.Forget(static state => state == typeof(Memory));
        Assert.Equal((0, 5), (Statics<Memory>.Now.Number, Statics<Record>.Now.Number));

        Game.Reset();
        Assert.Equal(0, Statics<Record>.Now.Number);
    }

    private sealed class Memory
    {
        public int Number;
    }

    private sealed class Record
    {
        public int Number;
    }
}
