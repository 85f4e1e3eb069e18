using System.Collections.Concurrent;

namespace Pack;

/// <summary>Turns folders of written content into one that the client reads, and redoes only what changed.</summary>
internal sealed class Packer(string result, params string[] sources)
{
    private readonly ConcurrentQueue<string> errors = [];
    private readonly Lock gate = new();

    /// <summary>Hears how many per cent of the jobs are done, one call after the other.</summary>
    public event Action<int>? Advanced;

    /// <summary>As "file(line): problem", or without the line.</summary>
    public IReadOnlyList<string> Errors => [.. errors.Distinct().Order()];

    /// <summary>The names of the jobs that had to be done.</summary>
    public IReadOnlyList<string> Done { get; private set; } = [];

    public void Run()
    {
        var folders = new Folders(result, sources);
        var before = Memory.Load(result);
        var jobs = Converters.Plan(folders);
        var changed = jobs.FindAll(job => before.Find(job.Name)?.IsFresh(job, folders) != true);
        var kept = jobs.Except(changed).Select(job => before.Find(job.Name)!).ToList();

        folders.Remove(before.Notes.Except(kept).SelectMany(note => note.Made));
        foreach (var note in kept)
            folders.Claim(note);
        var ready = 0;
        Parallel.ForEach(Partitioner.Create(changed, EnumerablePartitionerOptions.NoBuffering), job =>
        {
            Do(job);
            lock (gate)
                Advanced?.Invoke(++ready * 100 / changed.Count);
        });

        Done = changed.ConvertAll(job => job.Name);
        if (changed.Count > 0 || kept.Count < before.Notes.Count)
            folders.Commit(new Memory([.. kept, .. changed.Select(job => job.Note)]));
    }

    private void Do(Job job)
    {
        job.Run();
        foreach (var error in job.Errors)
            errors.Enqueue(error);
    }
}
