-- A mini-game while it is played: a cover until the level is there, then the header above it.
local Assets = require "assets"
local Games = require "games"
local Language = require "language"
local MiniGame = require "mini_game"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Engine = Client.Engine
local Tweens = Engine.Tweens
local STATE = Client.Vesk.GAME_STATE

local Playing = Screen.class()
local COVERING, FADE = 0.1, 0.2 -- the player waits for the first
local LOOK = 1.5 -- so long the player sees how the level ended, unless the game has waited for that

function Playing:Show(game, level)
    self.game, self.level = game, level
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    self:OnTap("Pause", function() self:Pause() end)
    self:OnTap("Again", function()
        if not self.isCovered and self.run:State() == STATE.PLAYING and not Client.Vesk.MiniGameBase.GameHeader.PressAgain() then
            self:PlayAgain()
        end
    end)
    self:Cover(function()
        Screens.clearBelow(self)
        Sounds.playMusic(game.card.Music)
        self:Fetch()
    end)
end

function Playing:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Level.Content = Language.text("Level", self.level)
    self.parts.Number.Content = self.parts.Level.Content
end

function Playing:Update()
    if self.batch then
        self:ShowFetched()
    end
    if self.isWaiting and self.run and self.run:State() ~= STATE.LOADING then
        self.isWaiting, self.isCovered = false, false
        self.parts.Cover.BlocksRaycasts = false -- what shines through can already be pressed
        Sounds.giveWay()
        Tweens.FadeTo(self.parts.Cover, 0, FADE):InRealTime():OnComplete(function() self.parts.Cover.Object.Active = false end)
    end
    if not self.isCovered and self.run.levelId ~= self.level then -- chosen in the game itself
        self.level = self.run.levelId
        self:Translate()
    end
end

function Playing:Back()
    if self.isWaiting then -- for too long
        self:Leave()
    else
        self:Pause()
    end
end

function Playing:Rest() self:Pause() end

function Playing:Pause()
    if self.isCovered or self.run:State() == STATE.FINISH then
        return
    end
    self.timeScale = Engine.Time.Scale
    self.run:Pause()
    Engine.Time.Scale = 0
    self.menu = Screens.open("menu", self)
end

function Playing:GoOn()
    Engine.Time.Scale = self.timeScale
    if self.run:State() == STATE.PAUSE then -- and not halted by itself
        self.run:Resume()
    end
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

--- Opens the game as soon as all of it is here: some of it may only be on the servers yet.
function Playing:Fetch()
    self.batch = Client.War.Base.BundleBatch.Begin("casualgame/" .. self.game.name .. "/")
    if not self.batch then
        self:Open()
    end
end

function Playing:ShowFetched()
    local part = self.batch.Received / math.max(self.batch.Total, 1)
    self.parts.Fetching.Object.Active = not self.batch.IsOver
    self.parts.Fetching.Value = part
    self.parts.Fetched.Content = Language.text("Fetching", math.floor(part * 100))
    if self.batch.IsOver then
        self.batch = nil
        self:Open()
    end
end

--- Back to the lobby.
function Playing:Leave()
    if self.batch then
        self.batch:Cancel()
        self.batch = nil
    end
    self:Cover(function()
        self.isWaiting = false
        self:CloseGame()
        self:Close()
    end)
end

function Playing:Open()
    local isOpen, run = pcall(MiniGame.open, self.game.card, self.level, function(won) self:Finish(won) end, function()
        if not self.isClosing then -- the game has ended by itself
            self:Leave()
        end
    end)
    if isOpen then
        self.run = run
    else
        Engine.Log.Error(tostring(run))
        self:Finish(false)
    end
end

function Playing:CloseGame()
    if self.run then
        self.isClosing = true
        self.run:Close()
        self.isClosing = false
    end
end

function Playing:Finish(won)
    if self.isWaiting and not won then -- nobody has lost a level that was never there
        self.isWaiting = false -- the cover stays
        Screens.open("result", self, false, true)
        return
    end
    if won then
        Games.setDone(self.game, self.level)
    end
    Tweens.CallLater((won or not self.game.card.ShowsLoss) and LOOK or 0, function()
        if self.isOpen and not self.isCovered and self.run:State() == STATE.FINISH then -- it may have started over, or be about to
            if self.menu and self.menu.isOpen then -- it was opened in the very frame in which the level ended
                self.menu:Back()
            end
            Screens.open("result", self, won)
        end
    end):InRealTime()
end

--- Hides the game, calls, and waits until there is a level to be seen.
function Playing:Cover(done)
    Engine.Input.CancelTouches()
    self.isCovered, self.isWaiting = true, false
    self.parts.Cover.Object.Active = true
    self.parts.Cover.BlocksRaycasts = true
    Tweens.Kill(self.parts.Cover)
    Tweens.FadeTo(self.parts.Cover, 1, COVERING):InRealTime():OnComplete(function()
        self.isWaiting = true
        done()
    end)
end

return Playing
