-- A battle while it is played: its header, and the names of big skills.
local Assets = require "assets"
local Battles = require "battles"
local Games = require "games"
local Language = require "language"
local Report = require "report"
local Screen = require "screen"
local Screens = require "screens"
local Sounds = require "sounds"
local Tables = require "tables"
local Engine, War = Client.Engine, Client.War.Battle
local Tweens, AssetLoader = Engine.Tweens, Client.War.Base.AssetLoader

local Battle = Screen.class()
local STAGE = "battle/stage/battle.template"
local BALANCE = 400 -- the length of the bar that weighs both sides' life
local WEAPONS = { ["13"] = 13, ["14"] = 14 }
local GRADES = { [60110] = "★", [60042] = "★★", [60043] = "★★★", [60044] = "★★★★" }
local RIBBON = 1.4 -- so long the name of a skill is seen
local READING = 0.5 -- how fast the battle goes on meanwhile
local SLOW, SLOWLY = 0.25, 0.2 -- the last blow: its speed, and how long it lasts in the battle's own time

--- @param game Battles.game
function Battle:Show(game, level)
    self.game, self.level, self.round, self.homes, self.isReading = game, level, 1, {}, false
    Client.War.Base.Config.EnableMoveAttackBehaviour, Client.War.Base.Config.EnableDimEffect = true, true
    self.parts.Picture.Sprite = Assets.get(game.card.Picture)
    Sounds.playMusic("play")
    AssetLoader.LoadAssetAsync(STAGE, nil, function(template)
        if not template then
            return self:Close()
        end
        self:OnTap("Pause", function() self:Pause() end)
        self:OnTap("Skip", function() self:Skip() end)
        self.player = Engine.Scene.Create(template):Get(War.BattlePlayer)
        self:Listen()
        self:Begin()
    end)
end

function Battle:Translate()
    self.parts.Title.Content = Games.title(self.game)
    self.parts.Level.Content = Language.text("Level", self.level)
    self.parts.Round.Content = Language.text("Round", self.round)
    if self.player then
        Report.introduce(self.player, self.fighters)
    end
end

--- Loads the battle behind a cover.
function Battle:Begin()
    local cover = self.parts.Cover
    Tweens.Kill(cover)
    cover.Object.Active, cover.Alpha = true, 1
    self.fighters, self.won, self.absent = Report.feed(self.player, self.level)
    self.player:Load()
end

--- Puts the texts of a scene into the player's language. "{0}" is who is meant.
function Battle:TranslateScene(scene)
    for _, line in pairs(scene:FindAll(Client.War.UI.LocalizationText, Engine.In.AllChildren)) do
        local words, step = Tables.get("words")[line.TextKey][Language.current()], self.player:GetPlayingEpisode()
        line:Get(Engine.Text).Content = words:gsub("{0}", function() return Report.nameOf(self.fighters[step.caster].hero) end)
    end
end

--- All battles share the listeners.
local function forgetListeners()
    Client.War.Common.GameSchemeProxy.OnTranslateSceneObject = nil
    for _, event in ipairs { "OnLoadingCompleted", "OnBattleEvent", "OnRoundBegin", "OnBattleHpChange", "OnBattleLuaCallBack", "OnRoleDeadInfo", "OnBattleRolePropChanged" } do
        War.BattleEvent[event] = nil
    end
end

function Battle:Listen()
    Client.War.Common.GameSchemeProxy.OnTranslateSceneObject = function(scene) self:TranslateScene(scene) end
    Client.War.Base.UtilityTool.GetLanguage = function(key) return GRADES[key] end
    self.player:RegisterLoadingCompleteHandler(function()
        self.player.hub.input:RegisterOnClickHandler(function()
            Tweens.CallLater(0, function() self:KeepPace() end) -- others answer the tap
            return false
        end)
        self.player:Play()
    end)
    self.player:RegisterBattleEventHandler(function(event) self:Hear(event) end)
    self.player:RegisterRoundEventHandler(function(round) self:ShowRound(round) end)
    self.player:RegisterOnHpChangedHandler(function(change, _, id) self:Weigh(self.fighters[id].isOwn, change) end)
    self.player:RegisterOnLuaCallbackHandler(function(text) self:MoveWeapon(text:match("^(%a+)#(%d+)")) end)
    self.player:RegisterOnRoleDeadHandler(function(id) self:MarkFallen(id, true) end)
    self.player:RegisterRolePropChangedHandler(function(who, change)
        if change == Report.LAST_BLOW then
            self:SlowDown()
        else
            self:ShowSkill(who, change)
        end
    end)
end

function Battle:Hear(event)
    if event == "BattleBegin" then
        Screens.clearBelow(self)
        local cover = self.parts.Cover
        Tweens.FadeTo(cover, 0, 0.2):OnComplete(function() cover.Object.Active = false end)
        self:ShowRound(1)
        self.life = { [true] = 0, [false] = 0 }
        local boss = self.player.hub.Object:FindChild("CanvasHud/Boss/Layers/Name")
        self.parts.Balance.Active = not boss -- his own bar stands there
        if boss then
            boss:Get(Engine.Text).Content = Report.nameOf("creak")
        end
        for id, home in pairs(self.homes) do -- the last battle may have been broken off
            local place = self.player:GetWeapon(WEAPONS[id], false).node.Transform
            Tweens.Kill(place)
            place.LocalPosition = home
        end
        for id, fighter in pairs(self.fighters) do
            self:Weigh(fighter.isOwn, fighter.full)
            self:MarkFallen(id, false)
            if self.absent[id] then
                self.player:GetRole(id, false):NotifyDead()
            end
        end
    elseif event == "BattleError" then
        self:Leave()
    elseif event == "BattleEnd" and self.isOpen then
        if self.won then
            Games.setDone(self.game, self.level)
        end
        Screens.open("result", self, self.won)
    end
end

function Battle:SlowDown()
    Engine.Time.Scale = SLOW
    Tweens.CallLater(SLOWLY, function() Engine.Time.Scale = self.isReading and READING or 1 end)
end

--- While the player reads who somebody is, the battle takes its time.
function Battle:KeepPace()
    local isReading = self.player.hub ~= nil and self.player.hub.bubbleManager.introductionBubble ~= nil
    if isReading ~= self.isReading and Engine.Time.Scale > 0 then -- not during a pause
        self.isReading = isReading
        Engine.Time.Scale = isReading and READING or 1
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

--- Weapons roll to the middle, fire, and go home.
function Battle:MoveWeapon(word, id)
    local weapon = WEAPONS[id] and self.player:GetWeapon(WEAPONS[id], false)
    if not weapon or not weapon.node then
        return
    end
    local place = weapon.node.Transform
    if word == "roll" then
        self.homes[id] = self.homes[id] or place.LocalPosition
        Tweens.MoveLocalXTo(place, 0, 0.5):Ease(Engine.Ease.InOutQuad)
    elseif word == "fire" then
        Tweens.PunchPosition(place, Client.System.Numerics.Vector3(0, -0.3 * weapon.node.torward.Y, 0), 0.35, 2)
    elseif word == "home" then
        Tweens.MoveLocalTo(place, self.homes[id], 0.3):Ease(Engine.Ease.InOutQuad)
    end
end

--- A cracked panel stays where a card was. Large foes have none.
function Battle:MarkFallen(id, isFallen)
    self:KeepPace()
    local role = self.player:GetRole(id, false)
    if role and role.node and role.hudData.layerCount == 1 then
        role.node.Object:FindChild("Fallen").Active = isFallen
    end
end

function Battle:ShowRound(round)
    self:KeepPace()
    if self.player.hub then
        self.player.hub:Get(War.NodeSnapshotManager, Engine.In.AllChildren):Clear() -- who has changed flies as he is now
    end
    self.round = round
    self.parts.Round.Content = Language.text("Round", round)
    Tweens.PunchScale(self.parts.Round.Transform, Client.System.Numerics.Vector3(0.25, 0.25, 0), 0.4, 3)
end

function Battle:ShowSkill(caster, place)
    self:KeepPace()
    local skill = Tables.get("skills")[math.floor(place)]
    local fighter = self.fighters[caster]
    local ribbon = self.parts[fighter.isOwn and "OwnSkill" or "FoeSkill"]
    ribbon:Get(Engine.Text, Engine.In.AllChildren).Content = skill[Language.current()]
    Tweens.Kill(ribbon.Transform)
    ribbon.Active = true
    ribbon.Transform.LocalScale = Client.System.Numerics.Vector3(0.3, 0.3, 1)
    Tweens.ScaleTo(ribbon.Transform, 1, 0.2):Ease(Engine.Ease.OutBack)
    Tweens.ScaleTo(ribbon.Transform, 0, 0.15):Delay(RIBBON):OnComplete(function() ribbon.Active = false end)
end

--- Shows at once how it ends.
function Battle:Skip()
    self.life = { [true] = 0, [false] = 0 }
    for id, fighter in pairs(self.fighters) do
        local role = self.player:GetRole(id, false)
        if fighter.hp == 0 and role and not role:IsDead() then
            role:SetState(War.Role.State.Dead)
            self:MarkFallen(id, not fighter.isGone)
        end
        self:Weigh(fighter.isOwn, fighter.hp)
    end
    self.player:SkipToPostlude()
end

function Battle:Back()
    if self.player then
        self:Pause()
    end
end

function Battle:Rest()
    if not self.parts.Cover.Object.Active then
        self:Pause()
    end
end

function Battle:Pause()
    Engine.Time.Scale = 0
    Screens.open("menu", self)
end

function Battle:GoOn() Engine.Time.Scale = self.isReading and READING or 1 end

function Battle:PlayAgain() self.player:Replay() end

function Battle:PlayNext()
    self.level, self.round = self.level + 1, 1
    self.player:ClearBattle()
    self:Begin()
    self:Translate()
end

--- Back to the lobby.
function Battle:Leave()
    Engine.Time.Scale = 1
    forgetListeners()
    self.player:ClearBattle()
    self.player.Object:Destroy()
    self.player = nil -- the listeners know this screen, and would keep the whole battle in memory
    AssetLoader.UnloadAssetBundle(STAGE)
    self:Close()
end

return Battle
