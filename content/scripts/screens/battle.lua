-- A battle while it is played: its header, and the names of big skills.
local Assets = require "assets"
local Language = require "language"
local Report = require "report"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Tables = require "tables"
local Engine, War = Client.Engine, Client.War.Battle
local Tweens = Engine.Tweens

local Battle = Screen.class()
local BALANCE = 400 -- the length of the bar that weighs both sides' life
local RIBBON = 1.4 -- so long the name of a skill is seen

--- What the other screens want to know of a game.
local GAME = { card = { Levels = #Report.names, TitleIn = function(_, language) return Tables.get("texts").Battles[language] end } }

--- @param name one of Report.names
function Battle:Show(name)
    self.game = GAME
    for level, known in ipairs(Report.names) do
        self.level = known == name and level or self.level
    end
    assert(self.level, "there is no battle " .. name)
    Client.War.Base.Config.EnableMoveAttackBehaviour, Client.War.Base.Config.EnableDimEffect = true, true
    self:OnTap("Pause", function() self:Pause() end)
    self:OnTap("Skip", function() self:Skip() end)
    Sounds.playMusic("play")

    self.player = Engine.Scene.Create(Assets.get("battle/stage/battle.template")):Get(War.BattlePlayer)
    self:Listen()
    self:Begin()
    self:ShowRound(1)
end

function Battle:Begin()
    self.fighters, self.won = Report.feed(self.player, Report.names[self.level])
    self.player:Load()
end

function Battle:Listen()
    self.player:RegisterLoadingCompleteHandler(function() self.player:Play() end)
    self.player:RegisterBattleEventHandler(function(event) self:Hear(event) end)
    self.player:RegisterRoundEventHandler(function(round) self:ShowRound(round) end)
    self.player:RegisterOnHpChangedHandler(function(change, _, id) self:Weigh(self.fighters[id].isOwn, change) end)
    self.player:RegisterOnRoleDeadHandler(function(id) self:MarkFallen(id, true) end)
    self.player:RegisterRolePropChangedHandler(function(caster, skill) self:ShowSkill(caster, skill) end)
end

function Battle:Hear(event)
    if event == "BattleBegin" then
        Screens.clearBelow(self)
        self.life = { [true] = 0, [false] = 0 }
        for id, fighter in pairs(self.fighters) do
            self:Weigh(fighter.isOwn, fighter.full)
            self:MarkFallen(id, false)
        end
    elseif event == "BattleEnd" and self.isOpen then
        Screens.open("result", self, self.won)
    end
end

--- Shows who is winning, after a side's life has changed.
function Battle:Weigh(isOwn, change)
    self.life[isOwn] = math.max(0, self.life[isOwn] + change)
    local width = BALANCE * self.life[true] / math.max(1, self.life[true] + self.life[false])
    Tweens.Kill(self.parts.Own)
    Tweens.SizeTo(self.parts.Own, Client.System.Numerics.Vector2(width, self.parts.Own.SizeDelta.Y), 0.3)
    Tweens.Kill(self.parts.Knob)
    Tweens.MoveAnchorTo(self.parts.Knob, Client.System.Numerics.Vector2(width + 5, 0), 0.3)
end

--- A cracked panel stays where a card was.
function Battle:MarkFallen(id, isFallen)
    local role = self.player:GetRole(id, false)
    if role and role.node then
        role.node.Object:FindChild("Fallen").Active = isFallen
    end
end

function Battle:ShowRound(round)
    self.parts.Round.Content = Language.text("Round", round)
    Tweens.PunchScale(self.parts.Round.Transform, Client.System.Numerics.Vector3(0.25, 0.25, 0), 0.4, 3)
end

function Battle:ShowSkill(caster, place)
    local skill = Tables.get("skills")[math.floor(place)]
    local fighter = self.fighters[caster]
    if not fighter or not Report.isBig(skill) then
        return
    end
    local ribbon = self.parts[fighter.isOwn and "OwnSkill" or "FoeSkill"]
    ribbon:Get(Engine.Text, Engine.In.AllChildren).Content = skill[Language.current()]
    Tweens.Kill(ribbon.Transform)
    ribbon.Active = true
    ribbon.Transform.LocalScale = Client.System.Numerics.Vector3(0.3, 0.3, 1)
    Tweens.ScaleTo(ribbon.Transform, 1, 0.2):Ease(Engine.Ease.OutBack)
    Tweens.ScaleTo(ribbon.Transform, 0, 0.15):Delay(RIBBON):OnComplete(function() ribbon.Active = false end)
end

function Battle:Skip()
    for id, fighter in pairs(self.fighters) do
        local role = self.player:GetRole(id, false)
        if fighter.hp == 0 and role and not role:IsDead() then
            role:SetState(War.Role.State.Dead)
        end
    end
    self.player:SkipToPostlude()
end

function Battle:Back() self:Pause() end

function Battle:Pause()
    Engine.Time.Scale = 0
    Screens.open("menu", self)
end

function Battle:GoOn() Engine.Time.Scale = 1 end

function Battle:PlayAgain() self.player:Replay() end

function Battle:PlayNext()
    self.level = self.level + 1
    self.player:ClearBattle()
    self:Begin()
end

--- Back to the lobby.
function Battle:Leave()
    self.player:ClearBattle()
    self.player.Object:Destroy()
    self:Close()
end

return Battle
