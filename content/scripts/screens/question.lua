-- Asks before the client ends.
local Screen = require "screen"

local Question = Screen.class()

function Question:Show()
    self:OnTap("No", function() self:Close() end)
    self:OnTap("Yes", Client.Engine.Game.Quit)
    self:Select("No")
end

function Question:Translate() self:Fill { Title = "Quit", YesLabel = "Yes", NoLabel = "No" } end

return Question
