-- How a level ended, and what to do next.
local Assets = require "assets"
local Games = require "games"
local Language = require "language"
local Screen = require "screen"
local Sounds = require "sounds"
local Engine = Client.Engine
local Tweens = Engine.Tweens

local Result = Screen.class()
local FALL, SPEED = 2400, 190 -- how far the paper falls until it is gone, and how far in a second
local CALM, LONGEST = 0.35, 1.2 -- who still taps in the game chooses nothing here: first the finger must rest for so long, but nobody waits longer than that
local INK, WHITE = Engine.Color(0.15, 0.18, 0.37), Engine.Color(1, 1, 1)

--- @param isMissing whether there was no level at all
function Result:Show(playing, won, isMissing)
    self.playing, self.opened = playing, Engine.Time.RealNow
    self.calmUntil = self.opened + CALM
    local isLast = playing.level == playing.game.card.Levels
    self.title = isMissing and "Missing" or not won and "Lost" or isLast and "WonLast" or "Won"
    local main
    if not won and not isMissing and not playing.isDecided then
        self.label, main = "Again", playing.PlayAgain
    elseif isMissing or isLast then
        self.label, main = "AllDone", playing.Leave
    else
        self.label, main = "Next", playing.PlayNext
    end

    local figure, other = self.parts.Joy, self.parts.Sadness
    if not won then
        figure, other = other, figure
    end
    other.Object.Active = false
    figure.Object.Active = not isMissing
    self.parts.Rays.Active, self.parts.WonRibbon.Active, self.parts.LostRibbon.Active = won, won, not won
    self.parts.Picture.Sprite = Assets.get(playing.game.card.Picture)

    self.parts.Title.Color = won and INK or WHITE
    if isMissing or main == playing.PlayAgain then
        self.parts.Again.Object.Active = false
        self.parts.Main.Transform.OffsetMax = self.parts.Again.Transform.OffsetMax
    end

    self:OnTap("Home", function() self:Choose(playing.Leave) end)
    self:OnTap("Again", function() self:Choose(playing.PlayAgain) end)
    self:OnTap("Main", function() self:Choose(main) end)
    self:Select("Main")

    if not isMissing then
        Sounds.play(won and "level-won" or "level-lost")
    end
    Tweens.PunchScale(figure, Client.System.Numerics.Vector3(0.15, 0.15, 0), 0.6, 3):InRealTime()
    self.parts.Rain.Object.Active = won
    Tweens.MoveAnchorTo(self.parts.Rain, self.parts.Rain.AnchorOffset - Client.System.Numerics.Vector2(0, FALL), FALL / SPEED):Ease(Engine.Ease.Linear):InRealTime()
    Tweens.SpinLocalTo(self.parts.Rays.Transform, Client.System.Numerics.Vector3(0, 0, -360), 60):Loops(-1):InRealTime()
end

function Result:Translate()
    self:Fill { Title = self.title, MainLabel = self.label }
    self.parts.Game.Content = Games.title(self.playing.game)
    self.parts.Level.Content = Language.text("Level", self.playing.level)
end

function Result:Back() self:Choose(self.playing.Leave) end

function Result:Choose(action)
    local now = Engine.Time.RealNow
    if now < self.calmUntil then
        self.calmUntil = math.min(now + CALM, self.opened + LONGEST)
        return
    end
    self:Close()
    action(self.playing)
end

return Result
