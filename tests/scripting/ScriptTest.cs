namespace Scripting.Tests;

/// <summary>A test with a script state that knows the sample classes as "Sample".</summary>
public abstract class ScriptTest : IDisposable
{
    protected ScriptTest() => Scripts.Run("Sample = Client.Scripting.Tests.Sample; Thing = Sample.Thing");

    protected ScriptState Scripts { get; } = new();

    public virtual void Dispose()
    {
        Scripts.Dispose();
        GC.SuppressFinalize(this);
    }

    protected object? Get(string expression) => Scripts.Run("return " + expression, "test")[0];

    /// <summary>What a script sees of a value.</summary>
    protected string Text(string expression) => (string)Get($"tostring({expression})")!;

    /// <summary>The message with which a piece of script fails.</summary>
    protected string ErrorOf(string code) => Assert.Throws<ScriptException>(() => Scripts.Run(code, "test")).Message;
}
