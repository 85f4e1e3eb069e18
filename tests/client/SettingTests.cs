using War.Base;
using War.Common;

namespace Client.Tests;

public sealed class SettingTests
{
    [Fact]
    public void What_the_client_ships_can_be_read()
    {
        Assert.Equal("0", ResKey.Instance!.Get("worker"));
        Assert.StartsWith("ftp://", LogDebug.Instance.GetServerMarkConfigByKey("FTP_FOLDER"));
    }
}
