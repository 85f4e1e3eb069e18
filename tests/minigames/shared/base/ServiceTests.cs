using System.Text;
using Engine;
using Engine.Tests;
using Vesk.Lang;
using Vesk.MiniGameBase;
using Vesk.MiniGameBase.StaticPools;
using Timer = Vesk.MiniGameBase.Timer;

namespace MiniGames.Tests.Base;

public sealed class ServiceTests : EngineTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void Timers_call_in_their_order_and_as_often_as_asked()
    {
        var timer = Timer.Instance!;
        timer.Post2Scale(() => heard.Add("late"), 0.3f);
        timer.Post2Scale(() => heard.Add("early"), 0.1f);
        var thrice = timer.Post2Scale(() => throw new InvalidOperationException("a bad timer"), 0, repeat: 3);
        var cancelled = timer.Post2Scale(() => heard.Add("cancelled"), 0.1f);
        var endless = timer.Post2Really(() => heard.Add("real"), -1, repeat: -1);
        cancelled.Cancel();

        Play.RunFrames(3);
        Assert.Equal(["real", "real", "real"], heard);
        Assert.Equal(3, endless.Ticks);
        Play.RunFrames();
        Assert.True(thrice.IsRecycled);
        Assert.Equal(3, Play.Errors.Count);

        endless.Cancel();
        heard.Clear();
        Time.Scale = 0;
        Play.Run(seconds: 1);
        Assert.Empty(heard);
        Time.Scale = 1;
        Play.Run(seconds: 0.5f);
        Assert.Equal(["early", "late"], heard);
    }

    [Fact]
    public void A_heap_keeps_its_order_whatever_is_done_to_it()
    {
        var items = new float[] { 5, 3, 8, 1, 9, 2, 7 }.Select(score => new TimeItem { SortScore = score }).ToArray();
        var heap = new BinaryHeap<TimeItem>(items, BinaryHeapSortMode.kMin);
        heap.Insert(new TimeItem { SortScore = 4 });
        heap.RemoveAt(items[0].HeapIndex);
        items[2].SortScore = 0;
        items[2].RebuildHeap(heap);
        Assert.Equal(0, heap.Top()!.SortScore);

        heap.Sort(BinaryHeapSortMode.kMax);
        var scores = new List<float>();
        while (heap.HasValue())
            scores.Add(heap.Pop()!.SortScore);
        Assert.Equal([9, 7, 4, 3, 2, 1, 0], scores);
        Assert.Null(heap.Pop());
    }

    [Fact]
    public void Listeners_come_and_go_while_an_event_is_sent()
    {
        var events = EventMessager.Instance;
        OnEvent gone = (_, _) => heard.Add("gone");
        events.Register(7, (_, _) =>
        {
            heard.Add("first");
            events.UnRegister(7, gone);
            events.Register(7, Late);
        });
        events.Register(7, gone);

        Assert.True(events.Send(7, null));
        Assert.Equal(["first", "late"], heard);
        Assert.False(events.Register(7, Late));
        events.UnRegister(7);
        Assert.False(events.Send(7, null));

        void Late(int key, object? value) => heard.Add("late");
    }

    [Fact]
    public void Who_registers_anew_while_he_listens_holds_up_nobody()
    {
        var events = EventMessager.Instance;
        events.Register(7, ComeAnew);
        events.Register(7, (_, _) => heard.Add("other"));
        events.Send(7, null);
        Assert.Equal(["anew", "other", "anew"], heard);

        void ComeAnew(int key, object? value)
        {
            heard.Add("anew");
            Assert.True(heard.Count < 100);
            events.UnRegister(7, ComeAnew);
            events.Register(7, ComeAnew);
        }
    }

    [Fact]
    public void A_destroyed_component_hears_no_events()
    {
        var sink = Scene.Create("Sink").Add<Sink>();
        EventMessager.RegisterEvent(8, sink);
        EventMessager.SendEvent(8, "one");
        sink.Object.DestroyNow();
        EventMessager.SendEvent(8, "two");
        Assert.Equal(["one"], sink.Heard);
    }

    [Theory]
    [InlineData("Text")]
    [InlineData("TextMesh")]
    public void Texts_are_filled_by_key_whether_they_or_the_words_come_first(string kind)
    {
        var template = Template($$"""{ "namespace": "Vesk.Lang", "{{kind}}": {}, "LangText": { "key": "play" } }""");
        var words = LanguageMgr.Instance;
        words.Init();
        var early = Scene.Create(template);
        words.Parsing("key,English,French\r\nplay,Play,Jouer\r\nplay,Twice,Deux", "French");
        Assert.Equal(("Jouer", "Jouer"), (ContentOf(early), ContentOf(Scene.Create(template))));
        Assert.Empty(Play.Errors);

        static string ContentOf(SceneObject label) => label.Find<Text>() is var text && text != null ? text.Content : label.Get<TextMesh>().Content;
    }

    [Fact]
    public void A_record_is_safe_when_the_game_hears_so()
    {
        GameRecords.Set("25", "{ stars: 3 }", answer => heard.Add(answer + File.ReadAllText(Path.Combine(Folders.Persistent, "preferences.json"))));
        Assert.Matches("^0.*stars: 3", Assert.Single(heard).ReplaceLineEndings(""));
        GameRecords.Get("25", heard.Add);
        GameRecords.Get("26", heard.Add);
        Assert.Equal(["{ stars: 3 }", ""], heard[1..]);
    }

    [Fact]
    public void What_is_released_twice_has_one_owner()
    {
        var item = new TimeItem();
        item.Recycle();
        item.Recycle();
        Assert.NotSame(ObjectPool.Acquire<TimeItem>(), ObjectPool.Acquire<TimeItem>());

        var (first, second) = (ListPoolStatic<int>.Get(), ListPoolStatic<int>.Get());
        first.AddRange([1, 2, 3]);
        ListPoolStatic<int>.Recycle(first);
        ListPoolStatic<int>.Recycle(second);
        ListPoolStatic<int>.Recycle(first);
        Assert.Same(first, ListPoolStatic<int>.Get());
        Assert.Empty(first);
        Assert.Same(second, ListPoolStatic<int>.Get());
        Assert.NotSame(first, ListPoolStatic<int>.Get());

        var pool = new Vesk.MiniGameBase.StaticPools.ObjectPool<Pair>(static () => new Pair(), 2);
        pool.Recycle(null);
        Assert.Equal(2, pool.Count);
        pool.Alloc().a = 5;
        Assert.Equal(1, pool.Count);
    }

    [Fact]
    public void Tables_become_records()
    {
        const string table = """
            notes,,
            #id,max_speed,item_array,is_open
            1,2.5,"a,b",True
            2

            """;
        var rows = CsvUtil.LoadObjects<Row>(Encoding.UTF8.GetBytes(table), CsvUtil.CreateConfig(strict: false, 1, 2, 0));
        Assert.Equal([(2.5f, "a,b", true)], rows.Select(row => (row.m_maxSpeed, row.M_ItemText, row.IsOpen)));
    }

    [Fact]
    public void A_table_with_a_wrong_cell_tells_which()
    {
        var error = Assert.Throws<InvalidDataException>(static () => CsvUtil.LoadObjects<Row>(new StringReader("max_speed,is_open\n1,True\nfast,True"), CsvUtil.CreateConfig(true, 0, 1, 0)));
        Assert.StartsWith("A table's line \"fast,True\" has \"fast\" as \"m_maxSpeed\"", error.Message);
    }

    [Fact]
    public void Records_become_tables()
    {
        var text = new StringWriter { NewLine = "\n" };
        CsvUtil.SaveObjects([new Pair { a = 1, b = "x;y" }, new Pair { a = 2, b = "5\" wide" }, new Pair { a = 2.5f, b = null }], text);
        Assert.Equal("a,b\n1,\"x;y\"\n2,5\" wide\n2.5,", text.ToString());
    }

    public sealed class Sink : Component, IEventSink
    {
        public List<string> Heard { get; } = [];

        public void OnExcute(int code, object? context) => Heard.Add((string)context!);
    }

    private sealed class Row
    {
        public float m_maxSpeed;
        private readonly bool m_isOpen;

        public string M_ItemText { get; set; } = "";

        public bool IsOpen => m_isOpen;
    }

    private sealed class Pair
    {
        public float a;
        public string? b;
    }
}
