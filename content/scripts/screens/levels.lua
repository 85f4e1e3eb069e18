-- The levels of a mini-game, to choose one.
local Assets = require "assets"
local Games = require "games"
local Language = require "language"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"

local Levels = Screen.class()
local COLUMNS, ROWS = 5, 4.5 -- as many as are seen at once; half a row tells that there are more
local WIDTH, HEIGHT = 115, 116 -- from one number to the next
local REST = 464 -- the height of all but the numbers

function Levels:Show(game)
    self.game = game
    self.next = Games.nextLevel(game)
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    self:OnTap("Close", function() self:Close() end, "close")

    local records = {}
    for level = 1, game.card.Levels do
        records[level] = { level = level }
    end
    self:Arrange(#records)
    self.parts.Numbers.onItemRender = function(item, _, record) self:Render(item, record.level) end
    self.parts.Numbers.data = records
end

--- Makes the dialog as large as so many numbers need.
function Levels:Arrange(count)
    local columns, rows = math.min(count, COLUMNS), math.min(math.ceil(count / COLUMNS), ROWS)
    local list, dialog = self.parts.List, self.parts.Dialog
    self.parts.Numbers.columns = columns
    list.SizeDelta = Client.System.Numerics.Vector2(columns * WIDTH + 15, list.SizeDelta.Y)
    dialog.SizeDelta = Client.System.Numerics.Vector2(dialog.SizeDelta.X, REST + rows * HEIGHT)
end

function Levels:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Done.Content = Language.text("Done", Games.countDone(self.game), self.game.card.Levels)
end

--- Shows the next level below the last row that is done.
function Levels:Start()
    if self.next > 2 * COLUMNS then
        self.parts.Numbers:ScrollTo(self.next - 1 - COLUMNS)
    end
end

function Levels:Render(item, level)
    item:Get("Number").Content = tostring(level)
    item:Get("Next").Active = level == self.next
    item:Get("Done").Active = Games.isDone(self.game, level)
    if level == self.next and not self.isChosen then
        self.isChosen = true
        Client.Engine.Pointers.Select(item.Object)
    end
    item.InvokeFunc = function()
        Sounds.play("press")
        Screens.open(self.game.screen or "playing", self.game, level)
    end
end

return Levels
