using Engine;
using War.Base;

namespace Framework.Tests;

public class SceneObjectPoolTests : PoolTest
{
    [Fact]
    public void Each_request_gets_its_own_object_in_a_later_frame()
    {
        var order = new List<(int, EngineObject?)>();
        SceneObjectPool.GetAsync("peg", null, obj => order.Add((1, obj)), false);
        SceneObjectPool.GetAsync("peg", "", obj => order.Add((2, obj)), false);
        Assert.Equal(1, LoadsOf("peg"));
        Play.RunFrames(5);

        Assert.Equal([1, 2], order.Select(static answer => answer.Item1));
        var (first, second) = ((SceneObject)order[0].Item2!, (SceneObject)order[1].Item2!);
        Assert.NotSame(first, second);
        Assert.Equal("peg", SceneObjectPool.GetABNameViaObj(first));

        var hand = Scene.Create("Hand");
        first.SetParent(hand);
        SceneObjectPool.Release(first);
        var idle = Assert.Single(SceneObjectPool.GetPoolList());
        Assert.Equal(("Peg", 1, "peg"), (idle.orgObjName, idle.refrence, idle.assetbundleName));
        Assert.False(first.ActiveInScene);

        // An object is idle by now: the answer could come in the same frame, but doesn't.
        EngineObject? again = null;
        MainThread.Post(() => SceneObjectPool.GetAsync("peg", null, obj => again = obj, false));
        Play.RunFrames(1);
        Assert.Null(again);
        Play.RunFrames(1);
        Assert.Same(first, again);
        Assert.Equal((false, null), (first.Active, first.Parent));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Texts_pictures_and_sounds_are_lent_too()
    {
        var picture = new Texture(2, 1, [1, 2, 3, 4, 5, 6, 7, 8]);
        var files = new (string Name, byte[] Bytes, Func<EngineObject, object> Read)[]
        {
            ("a.txt", "hello"u8.ToArray(), static text => ((TextAsset)text).Text),
            ("b.png", picture.ToPng(), static found => ((Texture)found).Pixels[5]),
            ("c.wav", Wav(3), static sound => ((SoundClip)sound).Frames),
        };
        foreach (var (name, bytes, _) in files)
        {
            var writer = new BundleWriter();
            writer.Add(name, bytes);
            AssetBundleManager.AddLoadedAssetBundle(name, "", Bundle.Open(writer.ToBytes())!);
        }

        foreach (var ((name, _, read), expected) in files.Zip(new object[] { "hello", (byte)6, 3 }))
        {
            var lent = new List<EngineObject?>();
            SceneObjectPool.GetAsync(name, null, lent.Add, false);
            SceneObjectPool.GetAsync(name, null, lent.Add, false);
            Play.RunFrames(5);
            Assert.All(lent, asset => Assert.Equal(expected, read(asset!)));
            Assert.NotSame(lent[0], lent[1]);
            SceneObjectPool.Release(lent[0]);
        }

        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_is_released_twice_is_lent_once()
    {
        var peg = Lend()!;
        SceneObjectPool.Release(peg);
        SceneObjectPool.Release(peg);
        SceneObjectPool.Release(Scene.Create("Stranger"));
        SceneObjectPool.Release(null);
        Assert.Equal(["object pool not found, object name: Peg(Clone)! ", "object pool not found, object name: Stranger! ", "Release obj is null! "], TakeErrors());

        Assert.Same(peg, Lend());
        Assert.NotSame(peg, Lend());
    }

    [Fact]
    public void A_pool_ends_when_everything_has_come_back()
    {
        var (peg, lost) = (Lend()!, Lend()!);
        SceneObjectPool.Release(Lend());
        SceneObjectPool.Clear(false);
        Play.RunFrames(1);
        Assert.Empty(SceneObjectPool.GetPoolList());
        Assert.Equal(1, LoadsOf("peg"));

        lost.DestroyNow();
        Assert.Equal(["peg"], SceneObjectPool.CorruptedObjectPools());
        SceneObjectPool.Release(peg);
        SceneObjectPool.Clear(false);
        Assert.Equal(0, LoadsOf("peg"));
        Assert.Empty(SceneObjectPool.CorruptedObjectPools());
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_pool_that_was_ended_takes_nothing_back()
    {
        var peg = Lend()!;
        var answers = 0;
        SceneObjectPool.GetAsync("peg", null, _ => answers++, false);
        SceneObjectPool.Clear(true);
        var other = Lend()!;
        Assert.Equal((0, 1), (answers, LoadsOf("peg")));

        SceneObjectPool.Release(peg);
        Play.RunFrames(1);
        Assert.True(peg == null && other != null);
        Assert.Empty(SceneObjectPool.GetPoolList());
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_cannot_be_loaded_is_answered_with_none()
    {
        var answers = new List<EngineObject?>();
        SceneObjectPool.GetAsync("nowhere", null, answers.Add, false);
        SceneObjectPool.GetAsync("nowhere", null, answers.Add, false);
        Play.RunFrames(5);
        Assert.Equal([null, null], answers);
        Assert.Equal(2, TakeErrors().Count(static error => error == "ObjectPool Get null template-nowhere, load state: LOADFAILED"));

        // Nothing is on loan, so it can be cleared, and the next request tries again.
        SceneObjectPool.Clear(false);
        Assert.Equal(-1, LoadsOf("nowhere"));
    }

    [Fact]
    public void Whose_answer_fails_has_no_object()
    {
        SceneObject? seen = null;
        var answers = 0;
        SceneObjectPool.GetAsync("peg", null, obj =>
        {
            answers++;
            if (obj != null)
                seen = (SceneObject)obj;
            throw new InvalidOperationException("broken script");
        }, false);
        SceneObjectPool.GetAsync("peg", null, null, false);
        Play.RunFrames(5);

        Assert.Equal(2, answers);
        Assert.True(seen == null);
        Assert.Contains("broken script", TakeErrors()[0]);
        SceneObjectPool.Clear(false);
        Assert.Equal(0, LoadsOf("peg"));
    }

    [Fact]
    public void Scripts_borrow_and_give_back()
    {
        using var state = new Scripting.ScriptState();
        state.Run("""
            pool = Client.War.Base.SceneObjectPool
            pool.GetAsync("peg", nil, function(obj) peg = obj end, false)
            pool.GetAsync("peg", nil, function(obj) lost = obj end, false)
            """);
        Play.RunFrames(5);
        Assert.Equal("Peg(Clone)", state.Run("lost:DestroyNow() return peg.Name")[0]);

        state.Run("pool.Release(peg) pool.Release(lost) pool.Clear(false)");
        Assert.Equal(0, LoadsOf("peg"));
        Assert.Equal(["Release obj is null! "], TakeErrors());
    }

    [Fact]
    public void Who_is_gone_gets_nothing()
    {
        var customer = Scene.Create("Customer").Add<Customer>();
        SceneObjectPool.GetAsync("peg", null, customer.Take, false);
        SceneObjectPool.GetAsyncWithCache("card", "peg", null, customer.Take, false);
        customer.Object.DestroyNow();
        Play.RunFrames(5);

        Assert.Equal(0, customer.Taken);
        SceneObjectPool.Clear(false);
        Assert.Equal(0, LoadsOf("peg"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_template_that_was_destroyed_is_loaded_again()
    {
        var peg = Lend()!;
        SceneObjectPool.Release(Lend());
        Bundle.All[0].Main!.DestroyNow();

        var answers = new List<EngineObject?>();
        SceneObjectPool.GetAsync("peg", null, answers.Add, false);
        SceneObjectPool.GetAsync("peg", null, answers.Add, false);
        Play.RunFrames(6);
        Assert.Equal(2, answers.Distinct().Count(static obj => obj != null));
        Assert.Equal(["缓存池损坏 AssetBundleName: peg, AssetName: ", "缓存池损坏 AssetBundleName: peg, AssetName: "], TakeErrors());
        Assert.Equal(2, LoadsOf("peg"));

        SceneObjectPool.Release(peg);
        Play.RunFrames(1);
        Assert.True(peg == null);
    }

    [Fact]
    public void Objects_go_back_by_themselves_after_a_while()
    {
        AddBundle("spark", """{ "name": "Spark", "namespace": "War.Base", "AutoReleaseToPool": { "m_Delay": 1 } }""");
        var spark = Lend("spark")!;
        Play.Run(0.5f);
        SceneObjectPool.Release(spark);
        Assert.Same(spark, Lend("spark"));
        spark.Active = true;

        // The delay begins anew with each loan.
        Play.Run(0.8f);
        Assert.True(spark.ActiveInScene && spark.Get<AutoReleaseToPool>().m_isInDelayRelease);
        Play.Run(0.4f);
        Assert.False(spark.ActiveInScene || spark.Get<AutoReleaseToPool>().m_isInDelayRelease);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Ten_thousand_loans_make_no_garbage()
    {
        SceneObject? lent = null;
        Action<EngineObject?> take = obj => lent = (SceneObject?)obj;
        SceneObjectPool.Release(Lend());
        Loans(100);
        Scene.Get<AssetBundleManager>().Enabled = false; // looks after memory now and then

        Assert.Equal(0, PlayedGame.BytesOf(() => Loans(10_000)));

        void Loans(int count)
        {
            for (var i = 0; i < count; i++)
            {
                SceneObjectPool.GetAsync("peg", null, take, false);
                Play.RunFrames(1);
                SceneObjectPool.Release(lent);
            }
        }
    }

    private static byte[] Wav(short samples)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + (samples * 2));
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(44100);
        writer.Write(88200);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(samples * 2);
        writer.Write(new byte[samples * 2]);
        return file.ToArray();
    }

    private sealed class Customer : Component
    {
        public int Taken { get; private set; }

        public void Take(EngineObject? obj) => Taken++;
    }
}
