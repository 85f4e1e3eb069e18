-- All mini-games, as cards.
local Games = require "games"
local Language = require "language"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Assets = require "assets"
local Engine = Client.Engine

local Lobby = Screen.class()
local CARD, GAP = 208, 16

--- As many columns as the screen has room for.
local function countColumns()
    local width = 1280 * Engine.Screen.Width / Engine.Screen.Height
    return math.max(3, math.floor((width - GAP) / (CARD + GAP) - 0.1))
end

function Lobby:Show()
    self:OnTap("Settings", function() Screens.open("menu") end)
    self.parts.Cards.onItemRender = function(item, _, game) self:Render(item, game) end
end

function Lobby:Translate()
    self:Fill { Title = "Games" }
    self:Arrange()
end

--- Also when the player comes back from a game.
function Lobby:OnEnable()
    Sounds.playMusic("lobby")
    self.parts.Cards:Refresh(0, -1)
end

function Lobby:Update()
    if countColumns() ~= self.parts.Cards.columns then
        self:Arrange()
    end
end

function Lobby:Back() Screens.open("question") end

function Lobby:Arrange()
    local cards, list = self.parts.Cards, self.parts.List
    cards.columns = countColumns()
    list.SizeDelta = Client.System.Numerics.Vector2(cards.columns * (CARD + GAP) + GAP, list.SizeDelta.Y)
    cards.data = Games.all
    cards:Refresh(-1, -1)
end

function Lobby:Render(item, game)
    item:Get("Title").Content = Games.title(game)
    item:Get("Done").Content = Language.text("Done", Games.countDone(game), game.card.Levels)
    item:Get("Picture").Sprite = Assets.get(game.card.Picture)
    item.InvokeFunc = function()
        Sounds.play("press")
        Screens.open("levels", game)
    end
end

return Lobby
