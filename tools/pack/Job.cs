using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Engine;

namespace Pack;

/// <summary>Makes all that comes of one source, or of one folder's pictures. It notes what it reads and writes.</summary>
internal sealed class Job(string name, IReadOnlyList<string> sources, Action<Job> convert, Folders folders)
{
    private static readonly JsonSerializerOptions lenient = new(JsonSerializerDefaults.Web)
    {
        IncludeFields = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new NumbersFormat(), new VectorFormat() },
    };

    private readonly ConcurrentDictionary<string, string> read = new(sources.ToDictionary(path => path, path => folders.StampOf(path)!));
    private readonly ConcurrentQueue<string> made = [];

    public string Name => name;

    public IReadOnlyList<string> Sources => sources;

    /// <summary>The only source, where there is but one.</summary>
    public string Source => sources[0];

    /// <summary>Of the source; with slashes, as all paths in content.</summary>
    public string Folder => Path.GetDirectoryName(Source)!.Replace('\\', '/');

    public ConcurrentQueue<string> Errors { get; } = [];

    /// <summary>What the next run has to know.</summary>
    public Note Note => new(name, IsBroken: !Errors.IsEmpty, new(read), [.. made]);

    public void Run() => Try(Source, () => convert(this));

    /// <summary>Reports what goes wrong with a source, so that the others can go on.</summary>
    public void Try(string source, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            var cause = error is AggregateException { InnerException: { } inner } ? inner : error;
            Errors.Enqueue(cause is SourceException ? cause.Message : $"{source}: {cause.Message}");
        }
    }

    public bool Has(string path) => (read[path] = folders.StampOf(path) ?? "") != "";

    public byte[] Read(string path)
    {
        read[path] = folders.StampOf(path) ?? "";
        return folders.Read(path);
    }

    public string ReadText(string path) => Encoding.UTF8.GetString(Read(path));

    /// <summary>Reads JSON with comments. Unknown members are errors: most often they are mistyped.</summary>
    public T ReadJson<T>(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(Read(path), lenient)!;
        }
        catch (JsonException error)
        {
            throw new SourceException(path, (int)(error.LineNumber ?? 0) + 1, Explain(error.Message.Split(" Path:")[0]));
        }
    }

    /// <summary>Names what was written, and not the class that it was to go into.</summary>
    private static string Explain(string problem)
    {
        if (Regex.Match(problem, "property '(.+)' could not be mapped .* type '(.+)'") is not { Success: true } unknown)
            return problem.Replace("System.Single", "a number").Replace("System.Int32", "a whole number").Replace("System.String", "a text");

        var (name, type) = (unknown.Groups[1].Value, typeof(Job).Assembly.GetType(unknown.Groups[2].Value));
        return $"there is no \"{name}\" here{Spelling.Guess(name, type?.GetMembers().Select(static member => JsonNamingPolicy.CamelCase.ConvertName(member.Name)) ?? [])}";
    }

    public void Write(string path, ReadOnlySpan<byte> bytes)
    {
        folders.Write(path, bytes, name);
        made.Enqueue(path);
    }

    public void Write(string path, JsonNode json) => Write(path, json.ToJsonString());

    public void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}

/// <summary>A source that can't be understood.</summary>
internal sealed class SourceException(string file, int line, string problem) : Exception($"{file}({line}): {problem}");
