-- The game server, which the player turns on in the settings; it stays on for the next time. It greets who logs in, and sends back all
-- else: that is how its distance is measured, once a second. "dotnet run --project tools/peers" starts one.
local Language = require "language"
local Tables = require "tables"
local Engine, Script = Client.Engine, Client.War.Script
local Preferences = Engine.Preferences

local Server = {}
local LOBBY, LOG_IN, HELLO = 1, 1, 400 -- the module, and its actions
local PAUSE = 1

local net, clock, asked
local state, delay = "Server", nil

local function tell(newState, newDelay)
    state, delay = newState, newDelay
    if Server.changed then
        Server.changed()
    end
end

local function say(action, text) net:SendMessage(0, 0, LOBBY, action, text) end

local function measure()
    asked = Engine.Time.ExactRealNow
    say(HELLO, "")
    return -1 -- once
end

local function hear(_, _, _, action)
    if action == HELLO then
        tell("Online", math.floor((Engine.Time.ExactRealNow - asked) * 1000 + 0.5))
        clock:AddTimer(PAUSE, measure)
    else
        measure()
    end
end

local function disconnect()
    net:Disconnect()
    clock:Dispose()
    clock = nil
end

local function learn(result)
    if result == 0 then
        say(LOG_IN, "Player")
    else
        disconnect()
        tell "NoServer"
    end
end

function Server.isOn() return clock ~= nil end

--- What to show of it.
function Server.text() return Language.text(state, delay) end

local function connect()
    if not net then
        net = Engine.Scene.Create("Net"):Add(Script.Net)
        net:RegistMessageFunction(hear)
    end
    clock = Script.BaseObject()
    local server = Tables.get("servers").Home
    net:Connect(server.address, server.port, server.type, learn)
    tell "Connecting"
end

function Server.switch(on)
    Preferences.SetInt("Server", on and 1 or 0)
    Preferences.Save()
    if on then
        connect()
    else
        disconnect()
        tell "Server"
    end
end

--- Turns it on if the player has left it on.
function Server.start()
    if Preferences.GetInt("Server", 0) == 1 then
        connect()
    end
end

return Server
