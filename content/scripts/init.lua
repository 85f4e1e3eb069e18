-- The first script. Whatever global functions of these names there are when it ends, the client calls them from then on:
-- Update(step), LateUpdate(), FixedUpdate(step), UpdateOnDemand(real seconds), ClickBackBtn(is a double tap).

require "tiny_data_mid" -- the mini-games' texts

local Battles = require "battles"
local Games = require "games"
local Startup = require "startup"
local Screens = require "screens"

function ClickBackBtn() Screens.back() end

Client.War.Script.MainLoop.Instance:RegisterApplicationFocusHandler(function(focused)
    if not focused then
        Screens.rest()
    end
end)

Startup.run(function()
    Screens.open("lobby")
    if Asked and Asked.battle then -- on the command line
        Screens.open("battle", Battles.game, Battles.levelOf(Asked.battle))
    elseif Asked then
        Screens.open("playing", Games.find(Asked.game), Asked.level)
    end
end)
