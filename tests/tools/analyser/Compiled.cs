using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Analyser.Tests;

/// <summary>Code that compiles, and what an analyser finds in it.</summary>
internal static class Compiled
{
    private static readonly List<PortableExecutableReference> references =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator).Select(path => MetadataReference.CreateFromFile(path))];

    public static async Task<IEnumerable<Diagnostic>> Analyse(DiagnosticAnalyzer analyser, string code)
    {
        var rules = analyser.SupportedDiagnostics.ToDictionary(rule => rule.Id, _ => ReportDiagnostic.Error); // those too that are on only in places
        var compilation = CSharpCompilation.Create(
            "Test",
            [CSharpSyntaxTree.ParseText(code, cancellationToken: TestContext.Current.CancellationToken)],
            references,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable, specificDiagnosticOptions: rules));
        Assert.DoesNotContain(compilation.GetDiagnostics(), found => found.Severity == DiagnosticSeverity.Error);
        return await compilation.WithAnalyzers([analyser]).GetAnalyzerDiagnosticsAsync();
    }
}
