-- The levels of a mini-game, to choose one.
local Assets = require "assets"
local Games = require "games"
local Language = require "language"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"

local Levels = Screen.class()

function Levels:Show(game)
    self.game = game
    self.next = Games.nextLevel(game)
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    self:OnTap("Close", function() self:Close() end, "close")

    local records = {}
    for level = 1, game.card.Levels do
        records[level] = { level = level }
    end
    self.parts.Numbers.onItemRender = function(item, _, record) self:Render(item, record.level) end
    self.parts.Numbers.data = records
end

function Levels:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Done.Content = Language.text("Done", Games.countDone(self.game), self.game.card.Levels)
end

function Levels:Start() self.parts.Numbers:ScrollTo(self.next - 1) end

function Levels:Render(item, level)
    item:Get("Number").Content = tostring(level)
    item:Get("Next").Active = level == self.next
    item:Get("Done").Active = Games.isDone(self.game, level)
    item.InvokeFunc = function()
        Sounds.play("press")
        Screens.open("playing", self.game, level)
    end
end

return Levels
