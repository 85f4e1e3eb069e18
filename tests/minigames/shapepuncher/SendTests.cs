using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

public sealed class SendTests : GameTest
{
    [Fact]
    public void Each_listener_hears_a_message_once_and_may_leave_meanwhile()
    {
        var heard = new List<string>();

        void Leave(object[] objs)
        {
            heard.Add("first");
            Send.UnregisterMsg(SendType.EnemyDeath, Leave);
            Send.UnregisterMsg(SendType.EnemyDeath, Stay);
        }

        void Stay(object[] objs) => heard.Add("second");

        Send.RegisterMsg(SendType.EnemyDeath, Leave);
        Send.RegisterMsg(SendType.EnemyDeath, Stay);
        Send.RegisterMsg(SendType.EnemyDeath, Leave);
        Send.SendMsg(SendType.EnemyDeath);
        Send.SendMsg(SendType.EnemyDeath);
        Assert.Equal(["first", "second"], heard);
    }
}
