-- The battles, then all mini-games by their kind, as cards.
local Games = require "games"
local Language = require "language"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Assets = require "assets"
local Engine = Client.Engine
local Vector2 = Client.System.Numerics.Vector2

local Lobby = Screen.class()
local KINDS = { "Aim", "Build", "Think", "Run", "Draw", "Untangle", "Rescue", "Grow" }
local CARD, GAP = 208, 16
local ROW, HEADING = 264, 96 -- their heights
local FIRST = 264 -- where the first heading begins
local ARROWS = { "Up", "Down", "Left", "Right" }
local FADE = 3 -- after so many seconds, only the lobby's music is heard

local function isKind(name)
    for _, kind in ipairs(KINDS) do
        if kind:lower() == name then
            return true
        end
    end
end

--- How wide the canvas is.
local function measure() return math.max(720, 1280 * Engine.Screen.Width / Engine.Screen.Height) end

--- Lets go of what games and battles have kept for the next time, and of their music.
local function tidy()
    local pools = Client.War.Base.SceneObjectPool
    pools.ClearAllCachePool()
    pools.Clear(false)
    pools.Destroy()
    pools.Initialize()
    Client.War.Base.AssetBundleManager.UnloadAllUnusedBundle(100)
    collectgarbage()
    Engine.Game.GiveMemoryBack()
end

function Lobby:Show()
    self:OnTap("Settings", function() Screens.open("menu") end)
    self.chosen = self.parts.Battles.Object
    self:OnTap("Battles", function() self:Choose(Games.battles, self.parts.Battles) end)
    self.cards = {}
    for _, game in ipairs(Games.all) do
        if game ~= Games.battles then
            self.cards[#self.cards + 1] = self:NewCard(game)
        end
    end
end

function Lobby:NewCard(game)
    if not isKind(game.card.Kind) then
        Engine.Log.Error(string.format("casualgame/%s/game.json: there is no Kind \"%s\". There are: %s", game.name, game.card.Kind, table.concat(KINDS, ", "):lower()))
    end
    local card = Engine.Scene.Create(Assets.get("ui/card.template"), self.parts.Content.Object):Get(Client.War.UI.ScrollItem)
    card:Get("Picture").Sprite = Assets.get(game.card.Picture)
    card.InvokeFunc = function()
        Sounds.play("press")
        self:Choose(game, card)
    end
    return { game = game, item = card }
end

function Lobby:Choose(game, card)
    self.chosen = card.Object
    Screens.open("levels", game)
end

function Lobby:Translate()
    self:Fill { Title = "Games" }
    self.parts.BattlesTitle.Content = Games.title(Games.battles)
    for _, kind in ipairs(KINDS) do
        self:Heading(kind):Get("Name").Content = Language.text(kind)
    end
    for _, card in ipairs(self.cards) do
        card.item:Get("Title").Content = Games.title(card.game)
    end
    self:Count()
    self:Arrange()
end

--- Also when the player comes back from a game.
function Lobby:OnEnable()
    Sounds.playMusic("lobby")
    self:Count()
    Engine.Tweens.CallLater(FADE, function()
        if not Engine.Scene.Find("/Playing") and not Engine.Scene.Find("/Battle") then -- the next one may be loading already
            tidy()
        end
    end)
end

function Lobby:Update()
    if measure() ~= self.room then
        self:Arrange()
    end
    if not Engine.Pointers.Selected and Screens.isOnTop(self) then
        self:Lead()
    end
end

--- The first arrow key goes to the game that was opened last.
function Lobby:Lead()
    for _, arrow in ipairs(ARROWS) do
        if Engine.Input.WasPressed(Engine.Key[arrow]) then
            Engine.Pointers.Select(self.chosen)
        end
    end
end

function Lobby:Back()
    if not Engine.Input.WasPressed(Engine.Key.Return) then -- which leads on, not back
        Screens.open("question")
    end
end

function Lobby:Heading(kind) return self.parts.Content.Object:FindChild(kind):Get(Client.War.UI.ScrollItem) end

--- How many levels are done.
function Lobby:Count()
    for _, card in ipairs(self.cards or {}) do
        card.item:Get("Done").Content = Language.text("Done", Games.countDone(card.game), card.game.card.Levels)
    end
end

--- Shows as many columns as there is room for, and the top of the screen as wide as they are.
function Lobby:Arrange()
    self.room = measure()
    local columns = math.max(3, math.floor((self.room - GAP) / (CARD + GAP) - 0.1))
    local width = columns * (CARD + GAP) + GAP
    local edge = (self.room - width) / 2 + GAP
    local title, settings = self.parts.Title.UiRect, self.parts.Settings.Transform
    title.AnchorOffset = Vector2(edge, title.AnchorOffset.Y)
    settings.AnchorOffset = Vector2(-edge - settings.SizeDelta.X / 2, settings.AnchorOffset.Y)
    local list, content = self.parts.List, self.parts.Content
    list.SizeDelta = Vector2(width, list.SizeDelta.Y)

    local y = FIRST
    for _, kind in ipairs(KINDS) do
        local place = 0
        for _, card in ipairs(self.cards) do
            if card.game.card.Kind == kind:lower() then
                local column, row = place % columns, place // columns
                card.item.uiRect.AnchorOffset = Vector2(GAP + CARD / 2 + column * (CARD + GAP), -(y + HEADING + (row + 0.5) * ROW - GAP / 2))
                place = place + 1
            end
        end

        local heading = self:Heading(kind)
        heading.Object.Active = place > 0
        heading.uiRect.AnchorOffset = Vector2(GAP, -(y + HEADING / 2))
        if place > 0 then
            y = y + HEADING + math.ceil(place / columns) * ROW
        end
    end
    content.SizeDelta = Vector2(width, y + GAP)
end

return Lobby
