using Peers;

namespace Framework.Tests;

public sealed class ScriptNetTests : HostTest
{
    [Fact]
    public void Scripts_speak_with_a_game_server()
    {
        using var server = new GameServer();
        Begin($$"""
            told, heard = {}, {}
            net = Client.Engine.Scene.Create("Net"):Add(Client.War.Script.Net)
            net:RegistMessageFunction(function(from, to, module, action, session, body)
                heard[#heard + 1] = table.concat({ from, to, module, action, session, body }, " ")
            end)
            net:Connect("127.0.0.1", {{server.Port}}, 1, function(code, reason)
                told[#told + 1] = code .. " " .. reason
                if code == 0 then
                    net:SendMessage(1, 2, 5, 400, nil)
                    net:SendMessage(1, 2, 1, 1, "Ann")
                    net:SendMessage(1, 2, 5, 400, "a\0b")
                end
            end)
            """);
        for (var frame = 0; (long)Get("#heard")! < 2 && frame < 100_000; frame++)
            Play.RunFrames();

        Assert.Equal("2.0 1.0 1.0 1.0 1.0 Welcome, Ann|2.0 1.0 5.0 400.0 0.0 a\0b", Get("table.concat(heard, '|')"));
        Assert.Equal("0.0 0.0", Get("table.concat(told, '|')"));
        Assert.Equal("_ThreadSend error: module 5, action 400 has no message", Assert.Single(Play.Errors));
    }

    [Theory]
    [InlineData("TCPSocketClient", "127.0.0.1")]
    [InlineData("WebSocketClient", "ws://127.0.0.1")]
    public void Scripts_listen_to_clients_of_their_own(string kind, string address)
    {
        using var server = new GameServer();
        Begin($$"""
            local Base = Client.War.Base
            heard = {}
            client = Base.{{kind}}()
            client:SetSink {
                OnConnect = function(_, id)
                    heard[1] = id
                    local node = Base.QueueNode(Base.NetData)()
                    node.item = Base.NetData()
                    node.item:BuildMessage(1, 2, 5, 400, "a\0b")
                    client:Send(node)
                end,
                OnFinishSendData = function() end,
                OnReceive = function(_, id, buffer, at, size) heard[2] = buffer:sub(at + 9, at + size) end,
            }
            client:SetSocketID(7)
            client:CreateConnection("{{address}}", {{(kind == "TCPSocketClient" ? server.Port : server.WebPort)}})
            function Update() client:Update() end
            """);
        for (var frame = 0; Get("heard[2]") == null && frame < 100_000; frame++)
            Play.RunFrames();

        Assert.Equal("7.0 a\0b", Get("table.concat(heard, ' ')"));
    }
}
