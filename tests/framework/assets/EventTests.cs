using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public sealed class EventTests : EngineTest
{
    [Theory]
    [InlineData("{ level = 3, parts = { 'a', { deep = true } }, none = {} }", """{"level":3,"none":{},"parts":["a",{"deep":true}]}""")]
    [InlineData("{ speed = 1 / 0, mean = 0.5 }", """{"mean":0.5,"speed":"Infinity"}""")]
    [InlineData("{ who = Client.Engine.Scene.Create('Peg') }", """{"who":"/Peg"}""")]
    [InlineData("(function() local peg = Client.GameLuaObjectData() peg.key = 'a' peg.sceneObject = Client.Engine.Scene.Create('Peg') return { peg = peg } end)()", """{"peg":{"key":"a","sceneObject":"/Peg"}}""")]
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
    public void Scripts_exchange_what_belongs_to_every_event()
    {
        var told = "";
        AssetBundleManager.trackEvent = (_, json) => told = json;
        using var state = new Scripting.ScriptState();
        state.Run("manager = Client.War.Base.AssetBundleManager; manager.userUniformProperties = { shop = 'north' }; manager.TrackEvent('ended', {})");
        Assert.Contains("\"shop\": \"north\"", told);

        state.Run("manager.userUniformProperties = nil; manager.TrackEvent('left', {})");
        Assert.DoesNotContain("shop", told);
    }

    [Fact]
    public void Scripts_calculate_with_what_they_read_and_write_it_again()
    {
        using var state = new Scripting.ScriptState();
        var results = state.Run("""
            local manager, read = Client.War.Base.AssetBundleManager, {}
            for i, reader in ipairs { manager.ToObj, function(...) return Client.War.Base.AssetsSync.Instance:ToObj(...) end } do
                read[i] = reader(Client.System.Object, '{"level":3,"parts":["a",{"deep":true}]}')
            end
            return read[1]["level"] + 1, read[2]["parts"][0] == "a", manager.ToJson(read[1], 0), manager.ToObj(Client.LuaValueInfo, '{"name":"b"}').name
            """);
        Assert.Equal([4L, true, """{"level":3,"parts":["a",{"deep":true}]}""", "b"], results);
    }

    [Fact]
    public void A_table_in_itself_ends_somewhere()
    {
        using var state = new Scripting.ScriptState();
        Assert.Contains("…", (string)state.Run("t = {} t.t = t return Client.War.Base.AssetBundleManager.ToJson(t)")[0]!);
    }
}
