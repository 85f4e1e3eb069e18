/*
 * Compares borrowing objects from the pool and giving them back with copying a template and
 * destroying the copies. Prepare opens a bundle made in memory and waits until the pool delivers
 * from it; AreCheap then counts the managed memory of borrowing and times both ways in turn.
 * Borrow and Copy work in batches of ten, run one frame for each batch and hold their objects in
 * the same array, so the ratio compares like with like.
 */
using System.Diagnostics;
using System.Text;
using Engine;
using War.Base;

namespace Framework.Bench;

/// <summary>What a pooled object costs, beside one that is copied and destroyed.</summary>
internal static class Loans
{
    private const int Count = 10_000;
    private const int Rounds = 10;
    private const int InFrame = 10;
    private const double LeastRatio = 1.5;

    private static readonly SceneObject?[] lent = new SceneObject?[InFrame];
    /// <summary>
    /// Made once, one for each slot of the array, because a new delegate for each request would
    /// count as garbage of the pool.
    /// </summary>
    private static readonly Action<EngineObject?>[] takers = [.. Enumerable.Range(0, InFrame).Select(static i => (Action<EngineObject?>)(obj => lent[i] = (SceneObject?)obj))];

    public static bool AreCheap()
    {
        Game.Reset();
        var template = Prepare();
        // An unmeasured pass first, so that memory taken once, for lists that grow for example, is
        // not counted below.
        Borrow(Count);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Borrow(Count);
        var garbage = GC.GetAllocatedBytesForCurrentThread() - before;

        var (pooled, copied) = (new double[Rounds], new double[Rounds]);
        // Both ways are timed right after each other in each round, so that a slow spell of the
        // machine tends to hit both. The medians then drop single outliers.
        for (var i = 0; i < Rounds; i++)
            (pooled[i], copied[i]) = (Measure(Borrow), Measure(count => Copy(template, count)));
        var (our, their) = (pooled.Order().ElementAt(Rounds / 2), copied.Order().ElementAt(Rounds / 2));

        Console.WriteLine($"an object from a pool: {our:F1} µs and {(double)garbage / Count:F1} bytes, a copy: {their:F1} µs, ratio {their / our:F1} (promised: {LeastRatio}, without managed memory)");
        return garbage == 0 && their / our >= LeastRatio;
    }

    /// <summary>An effect of ten objects in a bundle.</summary>
    private static SceneObject Prepare()
    {
        var part = """{ "SpriteRenderer": {} }""";
        var writer = new BundleWriter();
        writer.Add("effect.template", Encoding.UTF8.GetBytes($$"""{ "children": [{{string.Join(',', Enumerable.Repeat(part, 9))}}] }"""));

        var bundles = Scene.Create("Bundles").Add<AssetBundleManager>();
        AssetBundleManager.AssetBundleManifestObject = new BundleManifest();
        AssetBundleManager.AddLoadedAssetBundle("effect", "", Bundle.Open(writer.ToBytes())!);
        SceneObjectPool.Initialize();
        // The object comes through the callback, perhaps some frames later, so this asks again and
        // runs a frame until the first slot is filled.
        while (lent[0] == null)
        {
            SceneObjectPool.GetAsync("effect", null, takers[0], autoRelease: false);
            Game.RunFrame(1 / 60f);
        }

        Game.RunFrame(1 / 60f);
        bundles.Enabled = false; // has work of its own now and then
        return (SceneObject)Bundle.All[0].Main!;
    }

    private static void Borrow(int count)
    {
        for (var i = 0; i < count; i += InFrame)
        {
            // All ten requests must be answered by the end of the next frame, since the loops
            // after it use whatever the slots hold.
            foreach (var taker in takers)
                SceneObjectPool.GetAsync("effect", null, taker, autoRelease: false);
            Game.RunFrame(1 / 60f);
            foreach (var obj in lent)
                obj!.Active = true;
            foreach (var obj in lent)
                SceneObjectPool.Release(obj);
        }
    }

    private static void Copy(SceneObject template, int count)
    {
        for (var i = 0; i < count; i += InFrame)
        {
            // Copying needs no frame, but borrowing pays for one in each batch, so this must too.
            Game.RunFrame(1 / 60f);
            for (var j = 0; j < InFrame; j++)
                lent[j] = Scene.Create(template);
            foreach (var obj in lent)
                obj!.DestroyNow();
        }
    }

    /// <summary>The microseconds for each object.</summary>
    private static double Measure(Action<int> work)
    {
        var start = Stopwatch.GetTimestamp();
        work(Count / Rounds);
        // One call handles 1,000 objects: 5,000 µs * 10 / 10,000 are 5 µs for each.
        return Stopwatch.GetElapsedTime(start).TotalMicroseconds * Rounds / Count;
    }
}
