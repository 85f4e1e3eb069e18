-- The first script. Whatever global functions of these names there are when it ends, the client calls them from then on:
-- Update(step), LateUpdate(), FixedUpdate(step), UpdateOnDemand(real seconds), ClickBackBtn(is a double tap).

require "tiny_data_mid" -- the mini-games' texts

local Battles = require "battles"
local Games = require "games"
local Startup = require "startup"
local Screens = require "screens"
local Server = require "server"

function ClickBackBtn() Screens.back() end

Client.War.Script.MainLoop.Instance:RegisterApplicationFocusHandler(function(focused)
    if not focused then
        Screens.rest()
    end
end)

Startup.run(function()
    Screens.open("lobby")
    Server.start()
    if Asked and Asked.battle then -- on the command line
        local level = Battles.levelOf(Asked.battle)
        if level then
            Screens.open("battle", Battles.game, level)
        else
            Client.Engine.Log.Error(string.format("scripts/battles/battles.lua has no battle \"%s\". There are: %s", Asked.battle, table.concat(Battles.names, ", ")))
        end
    elseif Asked then
        local game = Games.find(Asked.game)
        if game and Asked.level <= game.card.Levels then
            Screens.open("playing", game, Asked.level)
        else
            Client.Engine.Log.Error(string.format("There is no game \"%s\" with a level %d.", Asked.game, Asked.level))
        end
    end
end)
