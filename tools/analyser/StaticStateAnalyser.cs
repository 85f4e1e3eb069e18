using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Analyser;

/// <summary>
/// What a static field holds never changes, or one game would find what another has left. So the field is readonly, and
/// neither a collection that can grow nor an object of this project that can change. Arrays count as tables that nobody
/// writes to. .editorconfig tells where this holds.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaticStateAnalyser : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor rule = new(
        "ENG002",
        "Static state that outlives the game",
        "\"{0}\" changes and outlives the game; keep it in a private class that is reached by Engine.Statics",
        "Engine",
        DiagnosticSeverity.Error,
        isEnabledByDefault: false);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.NamedType);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        foreach (var member in ((INamedTypeSymbol)context.Symbol).GetMembers())
        {
            var changes = member switch
            {
                IFieldSymbol { IsStatic: true, IsConst: false } field => !field.IsReadOnly || CanGrow(field.Type) || CanChange(field.Type, context.Compilation.Assembly),
                IEventSymbol { IsStatic: true } found => found.DeclaringSyntaxReferences[0].GetSyntax() is VariableDeclaratorSyntax, // it has a field
                _ => false,
            };
            if (!changes)
                continue;

            var shown = (member as IFieldSymbol)?.AssociatedSymbol ?? member; // a property, not the field behind it
            context.ReportDiagnostic(Diagnostic.Create(rule, shown.Locations[0], shown.Name));
        }
    }

    private static bool CanGrow(ITypeSymbol type) =>
        type is INamedTypeSymbol named
        && !named.Name.Contains("ReadOnly")
        && named.ContainingNamespace.Name is not ("Frozen" or "Immutable")
        && named.AllInterfaces.Add(named).Any(static known => known.Name == "ICollection");

    private static bool CanChange(ITypeSymbol type, IAssemblySymbol project)
    {
        if (type.TypeKind != TypeKind.Class || !SymbolEqualityComparer.Default.Equals(type.ContainingAssembly, project))
            return false;

        for (var known = type; known != null; known = known.BaseType)
            if (known.GetMembers().OfType<IFieldSymbol>().Any(static field => !field.IsStatic && (!field.IsReadOnly || CanGrow(field.Type))))
                return true;
        return false;
    }
}
