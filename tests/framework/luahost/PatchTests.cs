using War.Base;

namespace Framework.Tests;

public sealed class PatchTests : HostTest
{
    [Fact]
    public void A_script_replaces_a_method_and_gives_it_back()
    {
        Begin("""
            local StringEx = Client.War.Base.StringEx
            function Patch() function StringEx.ToInt(text) return #text end end
            function Restore() StringEx.ToInt = nil end
            """);
        Scripts.Run("Patch()");
        Assert.Equal(2, StringEx.ToInt("12"));
        Scripts.Run("Restore()");
        Assert.Equal(12, StringEx.ToInt("12"));
    }
}
