-- A mini-game while it is played: a cover until the level is there, then the pause button.
local Assets = require "assets"
local Games = require "games"
local Language = require "language"
local MiniGame = require "mini_game"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Engine = Client.Engine
local Tweens = Engine.Tweens

local Playing = Screen.class()
local FADE = 0.2
local LOOK = 0.8 -- so long the player sees how the level ended

function Playing:Show(game, level)
    self.game, self.level = game, level
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    self:OnTap("Pause", function() self:Pause() end)
    self:Cover(function()
        Screens.clearBelow(self)
        Sounds.playMusic("play")
        self:Open()
    end)
end

function Playing:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Level.Content = Language.text("Level", self.level)
end

function Playing:Update()
    if self.isCovered and self.run and self.run:State() ~= Client.Vesk.GAME_STATE.LOADING then
        self.isCovered = false
        Tweens.FadeTo(self.parts.Cover, 0, FADE):InRealTime():OnComplete(function() self.parts.Cover.Object.Active = false end)
    end
end

function Playing:Back() self:Pause() end

function Playing:Pause()
    if self.isCovered or self.isDecided then
        return
    end
    self.timeScale = Engine.Time.Scale
    self.run:Pause()
    Engine.Time.Scale = 0
    Screens.open("menu", self)
end

function Playing:GoOn()
    Engine.Time.Scale = self.timeScale
    self.run:Resume()
end

function Playing:PlayAgain() self:Cover(function() self.run:Reset() end) end

function Playing:PlayNext()
    self.level = self.level + 1
    self:Translate()
    self:Cover(function()
        self:CloseGame()
        self:Open()
    end)
end

--- Back to the lobby.
function Playing:Leave()
    self.hasLeft = true
    self:Cover(function()
        self:CloseGame()
        self:Close()
    end)
end

function Playing:Open()
    self.run = MiniGame.open(self.game.card, self.level, function(won) self:Finish(won) end, function()
        if not self.isClosing then -- the game has ended by itself
            self:Leave()
        end
    end)
end

function Playing:CloseGame()
    self.isClosing = true
    self.run:Close()
    self.isClosing = false
end

function Playing:Finish(won)
    self.isDecided = true
    if won then
        Games.setDone(self.game, self.level)
    end
    Tweens.CallLater(LOOK, function()
        if not self.hasLeft then
            Screens.open("result", self, won)
        end
    end):InRealTime()
end

--- Hides the game, and then calls.
function Playing:Cover(done)
    self.isCovered, self.isDecided = false, false
    self.parts.Cover.Object.Active = true
    Tweens.Kill(self.parts.Cover)
    Tweens.FadeTo(self.parts.Cover, 1, FADE):InRealTime():OnComplete(function()
        done()
        self.isCovered = true
    end)
end

return Playing
