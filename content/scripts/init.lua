-- The first script. Whatever global functions of these names there are when it ends, the client calls them from then on:
-- Update(step), LateUpdate(), FixedUpdate(step), UpdateOnDemand(real seconds), ClickBackBtn(is a double tap).

require "tiny_data_mid" -- the mini-games' texts

local Startup = require "startup"
local Screens = require "screens"

function ClickBackBtn() Screens.back() end

Startup.run(function()
    Screens.open("lobby")
    local battle = Client.War.Base.Config.GetConfigValue("battle") -- asked for when the client was started
    if battle then
        Screens.open("battle", battle)
    end
end)
