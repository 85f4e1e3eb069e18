using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public sealed class EventTests : EngineTest
{
    [Theory]
    [InlineData("{ level = 3, parts = { 'a', { deep = true } }, none = {} }", """{"level":3,"none":{},"parts":["a",{"deep":true}]}""")]
    [InlineData("{ speed = 1 / 0, mean = 0.5 }", """{"mean":0.5,"speed":"Infinity"}""")]
    [InlineData("{ who = Client.Engine.Scene.Create('Peg') }", """{"who":"/Peg"}""")]
    public void Scripts_count_whatever_they_have(string table, string expected)
    {
        var told = "";
        AssetBundleManager.trackEvent = (name, json) => told = name + json;
        using var state = new Scripting.ScriptState();
        state.Run($"manager = Client.War.Base.AssetBundleManager; values = {table}; manager.TrackEvent('ended', values)");
        Assert.StartsWith("ended{", told);

        var sorted = new SortedDictionary<string, System.Text.Json.JsonElement>(
            System.Text.Json.JsonSerializer.Deserialize<Dictionary<string, System.Text.Json.JsonElement>>((string)state.Run("return manager.ToJson(values, 0)")[0]!)!);
        Assert.Equal(expected, System.Text.Json.JsonSerializer.Serialize(sorted));
    }

    [Fact]
    public void A_table_in_itself_ends_somewhere()
    {
        using var state = new Scripting.ScriptState();
        Assert.Contains("…", (string)state.Run("t = {} t.t = t return Client.War.Base.AssetBundleManager.ToJson(t)")[0]!);
    }
}
